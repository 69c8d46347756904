/*
 * Checks form screens by opening them through the router in a prepared study, with a user signed
 * in. One test compares the fields on a screen with the selectors in its view's event map; the
 * other submits the same bad input twice and compares the elements that tell the error. The
 * sign-out after each test keeps a session from reaching the next.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { security } from '../session';
import { Users } from '../storage/models/User';
import type { FormPageView } from './FormPageView';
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
  // Without the count, a screen that drew no fields would pass the two checks below.
  expect(fields).toHaveLength(count);
  expect(fields.filter((field) => !bound(view).some((selector) => field.matches(selector)))).toEqual([]);
  // `onFieldInput` clears an error by the id of the changed field, so a field needs one.
  expect(fields.every(({ id }) => id)).toBe(true);
});

it.each([
  ['a broken rule', 'Rex', '#answer-hint'],
  ['a wrong password', 'Rexy', '#password-error'],
])('%s is told anew at each try, in an element that readers have not met', async (_what, answer, place) => {
  await prepareStudy();
  QV.StudyDesign.answerFormat = '^.{4,}$';
  await security.login((await Users.fetchCollection()).at(0)!, '1357');
  await router.navigate('change_secret_question');
  const view = router.view() as FormPageView;
  // Each case has one fault: '0' is a wrong password beside the valid 'Rexy', while 'Rex', with
  // three characters, misses the four of the format behind the right '1357'.
  view.$('#password').val(place === '#password-error' ? '0' : '1357');
  view.$('#answer').val(answer);
  const told: Element[] = [];
  for (let tries = 0; tries < 2; tries++) {
    await view.onSubmit();
    told.push(view.$(`${place}.field-error[role=alert]:not(:empty)`)[0]);
  }
  expect(told[0]).toBeTruthy();
  expect(told[1]).toBeTruthy();
  expect(told[1]).not.toBe(told[0]);
});
