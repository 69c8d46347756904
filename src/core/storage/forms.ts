import type { ModelStorageBase } from './ModelStorageBase';
import { Answer, Answers } from './models/Answer';
import { Dashboard } from './models/Dashboard';
import { LastDiaries, LastDiary } from './models/LastDiary';
import { Transmission, Transmissions } from './models/Transmission';
import { User } from './models/User';
import { reserveIds, saveTogether } from './saveTogether';
import { collectionOf, DATA, type StoredClass, storeName, storeOf } from './stores';

export interface CompletedForm {
  dashboard: Dashboard;
  /** Those that are `localOnly` are left out. */
  answers: Answer[];
  /** Records that change with the form, such as the subject with a new phase. */
  changed?: ModelStorageBase[];
  /** It was left behind, so that a diary started after it stays the last one. */
  isLate?: boolean;
}

/** More forms than windows could have under way at a time. */
const KEPT_NAMES = 20;

const transmissions = new WeakMap<Dashboard, Transmission>();

/** What the queue needs to know to send a stored form. */
export const sendingOf = (dashboard: Dashboard) => ({
  method: 'transmitQuestionnaire',
  params: JSON.stringify({
    dashboardId: dashboard.id,
    sigId: dashboard.get('sig_id'),
    krpt: dashboard.get('krpt'),
  }),
});

/** The record that sends the form. A repeated save must find the first one again, or the form goes out twice. */
function transmissionOf(dashboard: Dashboard): Transmission {
  const transmission = transmissions.get(dashboard) ?? new Transmission();
  transmissions.set(dashboard, transmission);
  transmission.set({
    ...sendingOf(dashboard),
    created: transmission.get('created') ?? new Date().getTime(),
  });
  return transmission;
}

/** One record a questionnaire, so that the list which every schedule reads stays short. */
async function lastDiaryOf({ dashboard, isLate }: CompletedForm): Promise<LastDiary> {
  const { questionnaire_id, started, startedLocal, sig_id } = dashboard.attributes;
  const known = (await LastDiaries.fetchCollection()).where({ questionnaire_id }).at(-1);
  const lastDiary = known ?? new LastDiary({ questionnaire_id });
  const forms = [...(lastDiary.get('forms') ?? []), sig_id].slice(-KEPT_NAMES);
  const last = lastDiary.get('lastStartedDate');
  const staysLast = isLate && last && new Date(last) > new Date(started);
  lastDiary.set({ lastStartedDate: staysLast ? last : (startedLocal ?? started), forms });
  return lastDiary;
}

/** By this one can tell later whether a form was completed or a user changed meanwhile. */
export async function latestChanges(): Promise<string> {
  const forms = (await LastDiaries.fetchCollection()).pluck('forms');
  const users = await collectionOf(User).all();
  return JSON.stringify([forms, users.records.map(({ updated }) => updated)]);
}

/**
 * Stores a completed form with its answers, the record that sends it and the time of the diary: all of it, or
 * nothing. After a failure it may be called again with the same records. Gives the waiting transmission.
 */
export async function saveForm(form: CompletedForm): Promise<Transmission> {
  const { dashboard, answers, changed = [] } = form;
  const kept = answers.filter((answer) => !answer.get('localOnly'));
  await reserveIds([dashboard, ...kept]);
  for (const answer of kept) answer.set({ dashboardId: dashboard.id });
  dashboard.set({ answerIds: kept.map((answer) => answer.id) });
  const transmission = transmissionOf(dashboard);
  const lastDiary = await lastDiaryOf(form);
  await saveTogether([dashboard, ...kept, transmission, lastDiary, ...changed]);
  return transmission;
}

/** The stored answers of a form. Forms that were not stored by `saveForm` have to be searched for theirs. */
export async function answersOf(dashboard: Dashboard): Promise<Answers> {
  const ids: number[] | undefined = dashboard.get('answerIds');
  if (ids) return new Answers(await Promise.all(ids.map((id) => new Answer({ id }).fetch())));
  const { records } = await collectionOf(Answer).query({ dashboardId: dashboard.id });
  return new Answers(await Promise.all(records.map(({ id }) => new Answer({ id }).fetch())));
}

const entriesOf = (model: StoredClass, ids: number[]) =>
  ids.map((id) => ({ collection: storeName(model), id }));

/** Removes a form that has been sent, with its answers and the record that sent it: all of it, or nothing. */
export function removeForm(transmissionId: number, form: Dashboard, answerIds: number[]): Promise<void> {
  return storeOf(DATA).changeTogether([
    ...entriesOf(Transmission, [transmissionId]),
    ...entriesOf(Dashboard, [form.id as number]),
    ...entriesOf(Answer, answerIds),
  ]);
}

/**
 * Removes forms that were sent by an earlier version, which could be interrupted between its steps. Forms that came
 * with a sync have no list of their answers, and stay.
 */
export async function removeSentForms(): Promise<void> {
  // Read in this order, a form that is completed meanwhile loses nothing: what is found of it is found whole.
  const answers = await collectionOf(Answer).all();
  const forms = await collectionOf(Dashboard).all();
  const waiting = (await Transmissions.fetchCollection()).where({ method: 'transmitQuestionnaire' });
  const unsent = new Set(waiting.map((record) => JSON.parse(record.get('params')).dashboardId));
  const sent = forms.records.filter(({ id, answerIds }) => answerIds && !unsent.has(id));
  const kept = new Set(forms.records.filter((form) => !sent.includes(form)).map(({ id }) => Number(id)));
  const left = answers.records.filter(({ dashboardId }) => dashboardId && !kept.has(dashboardId));
  await storeOf(DATA).changeTogether([
    ...entriesOf(
      Dashboard,
      sent.map(({ id }) => id),
    ),
    ...entriesOf(
      Answer,
      left.map(({ id }) => id),
    ),
  ]);
}
