import { afterEach, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { security } from '../session';
import { Users } from '../storage/models/User';
import type { PageView } from './PageView';
import { router, type ScreenName } from './router';
import { prepareStudy } from './testing';
import '.';

const alarmParams = {
  id: 1,
  time: '08:00',
  subjectConfig: {
    minAlarmTime: '06:00',
    maxAlarmTime: '10:00',
    alarmRangeInterval: 15,
    alarmOffSubject: true,
  },
};

afterEach(() => {
  security.logout();
  vi.restoreAllMocks();
});

/** The selectors whose changes a view's event map takes. */
const bound = (view: PageView): string[] =>
  Object.keys((view as any).events)
    .filter((key) => /^(input|change) /.test(key))
    .map((key) => key.replace(/^\w+ /, ''));

it.each<[ScreenName, number]>([
  ['login', 3],
  ['change_password', 3],
  ['change_secret_question', 3],
  ['forgot_password', 1],
  ['set_alarms', 2],
  ['set_time_zone', 1],
])('whoever watches the event maps sees each field of %s', async (screen, count) => {
  await prepareStudy();
  QV.StudyDesign.schedules = [
    { id: 'S', target: { objectType: 'questionnaire', id: 'A' }, alarmParams },
  ] as any;
  const user = (await Users.fetchCollection()).at(0)!;
  await security.login(user, '1357');
  await router.flash({ user }).navigate(screen);
  const view = router.view()!;
  const fields = view.$('input, select').toArray();
  expect(fields).toHaveLength(count);
  expect(fields.filter((field) => !bound(view).some((selector) => field.matches(selector)))).toEqual([]);
  expect(fields.every(({ id }) => id)).toBe(true);
});
