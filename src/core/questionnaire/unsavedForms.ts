import { QV } from '@/application';
import { inTurn } from '../inTurn';
import { Logger } from '../log/Logger';
import { Ruvex } from '../rules';
import { CurrentSubject } from '../session';
import { saveForm } from '../storage/forms';
import { Answer } from '../storage/models/Answer';
import { Dashboard } from '../storage/models/Dashboard';
import { LastDiaries } from '../storage/models/LastDiary';
import type { Subject } from '../storage/models/Subject';
import { fromStored } from '../storage/recordCoding';
import { LONGEST_WAIT, withinTime } from '../withinTime';
import { inPhase } from './changePhase';

const logger = new Logger('UnsavedForms');
const PREFIX = 'Pellomar_unsavedForm_';

/** seconds for which a start waits for its turn: a window that hangs while it stores must not keep it for longer */
const LONGEST_STORING = 5;

type StoredFields = Record<string, unknown>;

/** A form that the user has confirmed. */
export interface SignedForm {
  dashboard: Dashboard;
  answers: Answer[];
  /** The subject's phase becomes that of the form. */
  changesPhase: boolean;
}

interface FormCopy {
  dashboard: StoredFields;
  answers: StoredFields[];
  changesPhase: boolean;
}

const keyOf = ({ dashboard }: SignedForm): string => PREFIX + dashboard.get('sig_id');

/**
 * Stores a completed form. Until the database has it, a copy lies in key-value storage, which is written at once:
 * the form is found there when the page is closed too early. Rejects also when the database is held up: it may still
 * store the form then, and a further try finds that.
 */
export async function saveSafely(form: SignedForm): Promise<void> {
  keepCopy(form);
  await withinTime(
    LONGEST_WAIT,
    inTurn(() => save(form)),
  );
}

function keepCopy(form: SignedForm): void {
  const { dashboard, answers, changesPhase } = form;
  const kept = answers.filter((answer) => !answer.get('localOnly'));
  const copy: FormCopy = {
    dashboard: dashboard.toStored(),
    answers: kept.map((answer) => answer.toStored()),
    changesPhase,
  };
  try {
    localStorage.setItem(keyOf(form), JSON.stringify(copy));
  } catch (error) {
    logger.warn('There is no room for a copy of the form', error);
  }
}

/** A window that was opened meanwhile may have found the copy and stored it. */
async function save(form: SignedForm): Promise<void> {
  if (!(await isSaved(form.dashboard))) await store(form);
  localStorage.removeItem(keyOf(form));
}

const leftForms = (): string[] => Object.keys(localStorage).filter((name) => name.startsWith(PREFIX));

/** Stores the forms that a closed page has left behind. One that can't be stored yet waits for the next start. */
async function saveLeftForms(): Promise<void> {
  for (const key of leftForms()) {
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
  const models = answers.map((answer) => new Answer(read(Answer, answer)));
  await store({ dashboard, answers: models, changesPhase }, true);
  logger.operational(`The form "${dashboard.get('questionnaire_id')}" was left behind and is stored now`);
}

async function store({ dashboard, answers, changesPhase }: SignedForm, isLate = false): Promise<void> {
  const { phase, phaseStartDateTZOffset } = dashboard.attributes;
  const subject = changesPhase ? await subjectToMove() : undefined;
  const changed = subject ? [inPhase(subject, { phase, phaseStartDateTZOffset })] : [];
  await saveForm({ dashboard, answers, changed, isLate });
  subject?.set({ phase, phaseStartDateTZOffset });
}

/** The subject as a sync may have stored it since the form was opened. Whom the back end has ended stays so. */
async function subjectToMove(): Promise<Subject | undefined> {
  await CurrentSubject.refresh().catch((error) => logger.error("The subject can't be read again", error));
  const subject = await CurrentSubject.getSubject();
  return subject?.get('phase') === QV.StudyDesign.terminationPhase ? undefined : subject;
}

Ruvex.rules.add({
  id: 'SaveLeftForms',
  trigger: 'APPLICATION:Loaded',
  salience: 1000,
  // Without them stored, their diaries would be offered again.
  evaluate: () => leftForms().length > 0,
  resolve: [{ action: () => withinTime(LONGEST_STORING, inTurn(saveLeftForms)) }],
});
