import type { ModelStorageBase } from './ModelStorageBase';
import { Answer, Answers } from './models/Answer';
import type { Dashboard } from './models/Dashboard';
import { LastDiaries, LastDiary } from './models/LastDiary';
import { Transmission } from './models/Transmission';
import { reserveIds, saveTogether } from './saveTogether';
import { collectionOf } from './stores';

export interface CompletedForm {
  dashboard: Dashboard;
  /** Those that are `localOnly` are left out. */
  answers: Answer[];
  /** Records that change with the form, such as the subject with a new phase. */
  changed?: ModelStorageBase[];
}

const transmissions = new WeakMap<Dashboard, Transmission>();

/** The record that sends the form. A repeated save must find the first one again, or the form goes out twice. */
function transmissionOf(dashboard: Dashboard): Transmission {
  const transmission = transmissions.get(dashboard) ?? new Transmission();
  transmissions.set(dashboard, transmission);
  transmission.set({
    method: 'transmitQuestionnaire',
    params: JSON.stringify({
      dashboardId: dashboard.id,
      sigId: dashboard.get('sig_id'),
      krpt: dashboard.get('krpt'),
    }),
    created: transmission.get('created') ?? new Date().getTime(),
  });
  return transmission;
}

/** One record a questionnaire, so that the list which every schedule reads stays short. */
async function lastDiaryOf(dashboard: Dashboard): Promise<LastDiary> {
  const questionnaire_id = dashboard.get('questionnaire_id');
  const known = (await LastDiaries.fetchCollection()).where({ questionnaire_id }).at(-1);
  const lastDiary = known ?? new LastDiary({ questionnaire_id });
  lastDiary.set({ lastStartedDate: dashboard.get('started') });
  return lastDiary;
}

/**
 * Stores a completed form with its answers, the record that sends it and the time of the diary: all of it, or
 * nothing. After a failure it may be called again with the same records. Gives the waiting transmission.
 */
export async function saveForm({ dashboard, answers, changed = [] }: CompletedForm): Promise<Transmission> {
  const kept = answers.filter((answer) => !answer.get('localOnly'));
  await reserveIds([dashboard, ...kept]);
  for (const answer of kept) answer.set({ dashboardId: dashboard.id });
  dashboard.set({ answerIds: kept.map((answer) => answer.id) });
  const transmission = transmissionOf(dashboard);
  const lastDiary = await lastDiaryOf(dashboard);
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
