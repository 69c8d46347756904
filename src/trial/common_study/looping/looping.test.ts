/*
 * Runs the training module's loop as a user would, from the review screen through adding, editing
 * and deleting to the stored answers. The real study assets are loaded once; before each test the
 * questionnaire is opened and moved on to LOOP2, the review screen. The helpers click and type in
 * the page, then wait for the screens to settle, and the tests compare the table's text or the
 * engine's count. Since the configuration and the engine are shared between tests, what a test
 * changes is put back afterwards.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { takeAssets } from '@/core/assets';
import { MessageRepo } from '@/core/messages';
import { openQuestionnaire, type QuestionnaireView } from '@/core/questionnaire';
import { COOL, mergeObjects } from '@/core/registry';
import '@/core/schedule';
import { CurrentContext } from '@/core/session';
import { dataAccess } from '@/core/storage';
import { Answers } from '@/core/storage/models/Answer';
import { strings } from '@/core/text';
import { PageView } from '@/core/views/PageView';
import '@/core/widgets';
import common from '@/Tev_Core/common';
import { BaseTevEngine } from '@/Tev_Core/common/engines/BaseTevEngine';
import type { LoopingStorageEngine } from '@/Tev_Core/common/engines/LoopingStorageEngine';
import commonStudy from '@/trial/common_study';
import { processTrialAssets } from '@/trial/common_study/processTrialAssets';
import diaries from '@/trial/handheld/diaries';
import texts from '@/trial/handheld/diaries/Lib_HHTrainingModule/nls/en-US/studyStrings.HHTrainingModule.en_US.json';
import type { ReviewRecord } from './looping-widgets/reviewRecord';

/** Stands in for the dashboard. */
class Home extends PageView {}
COOL.add('DashboardView', Home);
// Must run before the lookups below, which find the questions in the study design.
takeAssets(processTrialAssets(mergeObjects(common, commonStudy, diaries)) as any);

const LOOP = 'HH_Looping_1';
const name = (screen: string) => `HHTrainingModule_180_${screen}`;
const question = (screen: string) => QV.StudyDesign.questions.find(({ id }) => id === `${name(screen)}_q1`)!;
const reviewRecord = question('LOOP2').widget as ReviewRecord;
const { fields } = reviewRecord;
/**
 * Kept so that `afterEach` can put back the widgets that one test replaces.
 */
const widgets = [question('LOOP3').widget, question('LOOP4').widget];

/** Configures the loop's questions differently, and draws the review screen anew. */
async function changeFields(changes: Array<Partial<ReviewRecord['fields'][0]>>) {
  // Changes are matched to fields by position: an empty object leaves its field alone, and so does
  // a missing one.
  reviewRecord.fields = fields.map((field, position) => ({ ...field, ...changes[position] }));
  await view().displayScreen(name('LOOP2'));
}

/**
 * A function rather than a constant, because each test opens a questionnaire of its own.
 */
const view = (): QuestionnaireView => QV.Data.Questionnaire;
const engine = () => BaseTevEngine.getInstance<LoopingStorageEngine>('LoopingStorageEngine', LOOP)!;
const shown = () => view().currentScreenId.replace('HHTrainingModule_180_', '');
const element = <T extends HTMLElement = HTMLElement>(selector: string) =>
  document.querySelector<T>(selector)!;
const rows = () =>
  [...document.querySelectorAll('.genericDataRowClass')].map((row) =>
    [...row.children].map(({ textContent }) => textContent).join(' | '),
  );

async function press(button: 'Add' | 'Edit' | 'Delete', screen: string) {
  element(`#${button}_Button`).click();
  // A click returns before the navigation is done, so this waits for the new screen's content,
  // then for its id.
  await vi.waitFor(() =>
    expect(element(`.screen.${name(screen)} input, .screen.${name(screen)} .question-text`)).toBeTruthy(),
  );
  await vi.waitFor(() => expect(shown()).toBe(screen));
  await settled();
}
/** Lets rules and drawings that nobody waits for come to their end. */
const settled = () => new Promise((resolve) => setTimeout(resolve, 5));
async function next() {
  await settled();
  await view().next();
  await settled();
}
async function back() {
  await view().back();
  await settled();
}
function enter(selector: string, text: string, event: string) {
  const input = element<HTMLInputElement>(selector);
  // Setting a value from code fires no event, so one is dispatched; it bubbles to reach handlers
  // bound further up.
  input.value = text;
  input.dispatchEvent(new Event(event, { bubbles: true }));
}
function enterDate(value: string) {
  const [date, time] = value.split('T');
  enter('.date-input', date, 'change');
  enter('.time-input', time, 'change');
}
/**
 * Positions count from 0: position 2 is the choice that the table shows as 300.
 */
const choose = (position: number) =>
  document.querySelectorAll<HTMLInputElement>('.screen input[type=radio]')[position].click();
/**
 * Finds a row by the end of its text, where the value stands, and taps the first match.
 */
const select = (value: string) =>
  [...document.querySelectorAll<HTMLElement>('.genericDataRowClass')]
    .find(({ textContent }) => textContent!.endsWith(value))!
    .click();

/**
 * Starts and ends on the review screen, so calls can follow one another; `value` is the position
 * of the choice.
 */
async function add(date: string, value: number) {
  await press('Add', 'LOOP3');
  enterDate(date);
  await next();
  choose(value);
  await next();
  expect(shown()).toBe('LOOP2');
}

beforeEach(async () => {
  // Months count from 0, so this is 10 March 2026, 15:00, later than the times the tests enter for
  // that day.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, 10, 15) });
  vi.spyOn(window, 'scrollTo').mockReturnValue(undefined);
  QV.Preferred = { language: 'en', locale: 'US' };
  strings.addLanguageResources(texts as any);
  strings.addLanguageResources({
    namespace: 'STUDY',
    language: 'en',
    locale: 'US',
    dateConfigs: { dateFormat: '%d %b %Y', timeOutput: '%k:%M' },
  });
  strings.addLanguageResources({
    namespace: 'CORE',
    language: 'en',
    locale: 'US',
    dates: { monthsOfYearShort: 'Jan Feb Mar Apr May Jun Jul Aug Sep Oct Nov Dec'.split(' ') },
  });
  await dataAccess.open();
  // Answers outlast a questionnaire in the storage, and the last test compares what is stored.
  await new Answers().clear();
  CurrentContext().role = 'subject';
  QV.schedule.subject = new QV.Model.Subject({ subject_id: '1', phase: 100 });
  // Cuts the module down to the six loop screens and the one that follows them.
  QV.StudyDesign.questionnaires
    .get('HHTrainingModule')!
    .set('screens', [1, 2, 3, 4, 5, 6].map((number) => name(`LOOP${number}`)).concat('HHTrainingModule_190'));
  await openQuestionnaire('HHTrainingModule');
  await next();
  expect(shown()).toBe('LOOP2');
});

afterEach(() => {
  if (view()) view().completing = false;
  view()?.remove?.();
  // The engine is found by the loop's id, so without this a test would start with the entries of
  // the one before.
  BaseTevEngine.deleteInstance(LOOP);
  reviewRecord.fields = fields;
  [question('LOOP3').widget, question('LOOP4').widget] = widgets;
  vi.restoreAllMocks();
  vi.useRealTimers();
});

describe('the loop of the training module', () => {
  it('sorts a new entry among the samples, which cannot be chosen', async () => {
    // Two samples are there before anything is added.
    expect(rows()).toEqual(['10 Mar 2026 11:00 | 100', '09 Mar 2026 11:00 | 200']);
    await add('2026-03-10T08:30', 2);
    // The latest comes first, so 8:30 falls between 11:00 of the same day and the day before.
    expect(rows()).toEqual(['10 Mar 2026 11:00 | 100', '10 Mar 2026 8:30 | 300', '09 Mar 2026 11:00 | 200']);
    // A tap on a sample selects nothing, so Edit stays disabled.
    select('200');
    expect(element<HTMLButtonElement>('#Edit_Button').disabled).toBe(true);
    select('300');
    expect(element<HTMLButtonElement>('#Edit_Button').disabled).toBe(false);
  });

  it('adds one entry however fast the button is tapped, and none when the user steps back', async () => {
    // Not awaited, so the click inside `press` arrives while the first navigation is still under
    // way.
    element('#Add_Button').click();
    await press('Add', 'LOOP3');
    expect(engine().getNumLoopingItems()).toBe(1);
    enterDate('2026-03-10T08:30');
    await next();
    choose(0);
    // One step back keeps the time entered. The second leaves the entry and drops it, so just the
    // two samples remain.
    await back();
    expect(element<HTMLInputElement>('.time-input').value).toBe('08:30');
    await back();
    expect([shown(), rows().length]).toEqual(['LOOP2', 2]);
    await press('Add', 'LOOP3');
    // The dropped entry's time must not turn up in the next one.
    expect(element<HTMLInputElement>('.time-input').value).toBe('');
    expect(element<HTMLButtonElement>('#nextItem').disabled).toBe(true);
  });

  it('changes an entry, or leaves it as it was when the user steps back', async () => {
    await add('2026-03-10T08:30', 2);
    await add('2026-03-10T09:00', 3);
    // The first round steps back from the date screen, the second from the value screen by way of
    // the date screen; both must leave 8:30 and 300 in place.
    for (const steps of [1, 2]) {
      select('300');
      await press('Edit', 'LOOP3');
      expect(element<HTMLInputElement>('.time-input').value).toBe('08:30');
      enterDate('2026-03-10T07:00');
      if (steps === 2) {
        await next();
        choose(0);
        await back();
      }
      await back();
      expect(rows()).toContain('10 Mar 2026 8:30 | 300');
    }
    select('300');
    await press('Edit', 'LOOP3');
    enterDate('2026-03-10T07:00');
    await next();
    // The choice made when the entry was added is checked again, so the abandoned change to
    // position 0 has left no trace.
    expect(element<HTMLInputElement>('.screen input:checked').value).toBe('2');
    choose(0);
    await next();
    expect(rows()).toEqual([
      '10 Mar 2026 11:00 | 100',
      '10 Mar 2026 9:00 | 400',
      '10 Mar 2026 7:00 | 100',
      '09 Mar 2026 11:00 | 200',
    ]);
  });

  it('deletes an entry only when that is confirmed, and asks anew for each', async () => {
    await add('2026-03-10T08:30', 2);
    await add('2026-03-10T09:00', 3);
    select('300');
    await press('Delete', 'LOOP5');
    // The `s` flag lets the dot match line breaks between the date and the value.
    expect(element('.question-text').textContent).toMatch(/10 Mar 2026 8:30.*300/s);
    // Position 1 declines, so two samples and two entries remain.
    choose(1);
    await next();
    expect(rows()).toHaveLength(4);
    select('400');
    await press('Delete', 'LOOP5');
    // Declining for the 300 entry must not answer the question for the 400 entry.
    expect(element('.screen input:checked')).toBeNull();
    // Confirming and then stepping back deletes nothing; the deletion happens on going forward.
    choose(0);
    await back();
    expect(rows()).toHaveLength(4);
    select('400');
    await press('Delete', 'LOOP5');
    // Nothing is chosen this time: the confirmation given before stepping back still stands for
    // this entry, so it goes.
    await next();
    expect(rows()).toHaveLength(3);
    select('300');
    await press('Delete', 'LOOP5');
    // The answer declined earlier for the 300 entry is still its own, even after another entry was
    // deleted.
    expect(element<HTMLInputElement>('.screen input:checked').value).toBe('1');
  });

  it('takes five entries and no more', async () => {
    for (const hour of [1, 2, 3, 4, 5]) await add(`2026-03-10T0${hour}:00`, 0);
    // The sixth attempt leads to LOOP6 instead of a new entry, and the table keeps two samples and
    // five entries.
    await press('Add', 'LOOP6');
    await next();
    expect([shown(), rows().length]).toEqual(['LOOP2', 7]);
  });

  it('holds the user until there is an entry, and says so where there are no samples either', async () => {
    // The message is mocked to see that it is asked for; the dialog itself is opened further down.
    const tell = vi.spyOn(MessageRepo, 'display').mockResolvedValue(undefined);
    await next();
    expect(tell).toHaveBeenCalledWith(MessageRepo.Dialog.NO_LOOP_ENTRY);
    expect(shown()).toBe('LOOP2');
    // Not awaited yet, because the promise is awaited after the click on the dialog's button.
    const told = MessageRepo.Dialog.NO_LOOP_ENTRY!();
    await vi.waitFor(() => expect(document.querySelectorAll('#modal button')).toHaveLength(1));
    element('#modal #ok').click();
    await told;
    // With no samples and no entries the count is 0, which is when the review screen shows its
    // text for an empty loop.
    engine().setHistoricalData([]);
    await view().displayScreen(name('LOOP2'));
    expect(element('.loopingDataRowTextEntry').textContent).toBe('No Entries');
    await add('2026-03-10T08:30', 2);
    await next();
    expect(shown()).toBe('HHTrainingModule_190');
  });

  it('opens a time for editing, and shows typed text as it was typed', async () => {
    question('LOOP3').widget = { id: 'TIME', type: 'TimePicker' };
    question('LOOP4').widget = { id: 'TEXT', type: 'FreeTextBox' };
    await changeFields([{ dataType: 'time' }, { dataType: 'value' }]);
    await press('Add', 'LOOP3');
    enter('.time-input', '12:30', 'change');
    await next();
    // The text looks like markup; reading it back unchanged from `textContent` shows that it was
    // escaped in the cell.
    enter('.screen textarea', 'a <b> c', 'input');
    await next();
    expect(rows()).toContain('12:30 | a <b> c');
    select('a <b> c');
    await press('Edit', 'LOOP3');
    expect(element<HTMLInputElement>('.time-input').value).toBe('12:30');
    expect(() => engine().updateStorageObjectOnDisplayed(`${name('LOOP3')}_q1`)).not.toThrow();
  });
});

describe('the end of a questionnaire with a loop', () => {
  it('keeps the entries when the user stays, and forgets them when she leaves', async () => {
    await add('2026-03-10T08:30', 2);
    // A rejected confirmation stands for a user who stays, a resolved one for a user who leaves.
    const ask = vi.fn(() => Promise.reject());
    QV.Actions.confirm = ask;
    await view().cancel();
    expect(engine().getNumLoopingItems()).toBe(1);
    ask.mockResolvedValue(undefined as never);
    await view().cancel();
    expect(ask).toHaveBeenCalledTimes(2);
    expect(engine().getNumLoopingItems()).toBe(0);
  });

  it.each(['endQuestionnaire', 'endSession'] as const)(
    'forgets the entries on a time-out: %s',
    async (end) => {
      await add('2026-03-10T08:30', 2);
      await QV.security[end]();
      expect(engine().getNumLoopingItems()).toBe(0);
    },
  );

  it('stores each entry as a repeat of its own, without what is local', async () => {
    // Makes the second field no longer local, so its answers are stored while those of the first
    // are left out.
    await changeFields([{}, { localOnly: false }]);
    await add('2026-03-10T08:30', 2);
    await add('2026-03-10T09:00', 3);
    await next();
    await next();
    element('.screen.AFFIDAVIT input').click();
    await view().next();
    // The dashboard appears once the questionnaire is over, so the stored answers are read after
    // that.
    await vi.waitFor(() => expect(QV.router.view()).toBeInstanceOf(Home));
    const stored = (await Answers.fetchCollection()).map((answer) => [
      answer.get('OQ_Alias'),
      answer.get('response'),
    ]);
    const loop = stored.filter(([alias]) => alias.startsWith(LOOP));
    // The number in the alias counts the entries from 1 in the order they were added. Positions 2
    // and 3 are stored as '3' and '4'.
    expect(loop).toEqual([
      [`${LOOP}.1.${name('LOOP4')}_q1`, '3'],
      [`${LOOP}.2.${name('LOOP4')}_q1`, '4'],
    ]);
    expect(engine().getNumLoopingItems()).toBe(0);
  });
});
