import { Logger } from '../log/Logger';
import { Ruvex } from '../rules';
import { CurrentSubject } from '../session';
import { type CompletedForm, saveForm } from '../storage/forms';
import { Answer } from '../storage/models/Answer';
import { Dashboard } from '../storage/models/Dashboard';
import { LastDiaries } from '../storage/models/LastDiary';
import { fromStored } from '../storage/recordCoding';
import { inPhase } from './changePhase';

const logger = new Logger('UnsavedForms');
const PREFIX = 'Pellomar_unsavedForm_';

type StoredFields = Record<string, unknown>;

interface FormCopy {
  dashboard: StoredFields;
  answers: StoredFields[];
  changesPhase: boolean;
}

const keyOf = ({ dashboard }: CompletedForm): string => PREFIX + dashboard.get('sig_id');

/** Windows take turns, or one that starts would store the form that another is just storing. */
const inTurn = (step: () => Promise<void>): Promise<void> =>
  navigator.locks ? navigator.locks.request('unsavedForms', step) : step();

/**
 * Stores a completed form. Until the database has it, a copy lies in key-value storage, which is written at once:
 * the form is found there when the page is closed too early.
 */
export async function saveSafely(form: CompletedForm): Promise<void> {
  keepCopy(form);
  await inTurn(() => save(form));
}

function keepCopy(form: CompletedForm): void {
  const { dashboard, answers, changed = [] } = form;
  const kept = answers.filter((answer) => !answer.get('localOnly'));
  const copy: FormCopy = {
    dashboard: dashboard.toStored(),
    answers: kept.map((answer) => answer.toStored()),
    changesPhase: changed.length > 0,
  };
  try {
    localStorage.setItem(keyOf(form), JSON.stringify(copy));
  } catch (error) {
    logger.warn('There is no room for a copy of the form', error);
  }
}

/** A window that was opened meanwhile may have found the copy and stored it. */
async function save(form: CompletedForm): Promise<void> {
  if (!(await isSaved(form.dashboard))) await saveForm(form);
  localStorage.removeItem(keyOf(form));
}

/** Stores the forms that a closed page has left behind. One that can't be stored yet waits for the next start. */
const saveLeftForms = (): Promise<void> => inTurn(saveAllLeft);

async function saveAllLeft(): Promise<void> {
  for (const key of Object.keys(localStorage).filter((name) => name.startsWith(PREFIX))) {
    try {
      const copy: FormCopy = JSON.parse(localStorage.getItem(key) as string);
      const form = new Dashboard(read(Dashboard, copy.dashboard));
      if (!(await isSaved(form))) await saveLeft(form, copy);
      localStorage.removeItem(key);
    } catch (error) {
      logger.error(`A form left behind is not stored yet: ${key}`, error);
    }
  }
}

const read = (Model: typeof Dashboard | typeof Answer, record: StoredFields): StoredFields =>
  fromStored(Model.schema, record);

/** A form leaves its name with the time of its diary, which stays when the form has been sent. */
async function isSaved(form: Dashboard): Promise<boolean> {
  const last = await LastDiaries.fetchCollection();
  return last.some((diary) => diary.get('forms')?.includes(form.get('sig_id')));
}

async function saveLeft(dashboard: Dashboard, { answers, changesPhase }: FormCopy): Promise<void> {
  const subject = changesPhase ? await CurrentSubject.getSubject() : undefined;
  const { phase, phaseStartDateTZOffset } = dashboard.attributes;
  await saveForm({
    dashboard,
    answers: answers.map((answer) => new Answer(read(Answer, answer))),
    changed: subject ? [inPhase(subject, { phase, phaseStartDateTZOffset })] : [],
    isLate: true,
  });
  subject?.set({ phase, phaseStartDateTZOffset });
  logger.operational(`The form "${dashboard.get('questionnaire_id')}" was left behind and is stored now`);
}

Ruvex.rules.add({
  id: 'SaveLeftForms',
  trigger: 'APPLICATION:Loaded',
  salience: 1000,
  resolve: [{ action: saveLeftForms }],
});
