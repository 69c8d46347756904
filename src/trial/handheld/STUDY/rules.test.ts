/*
 * Fires the triggers that the study's rules listen to and checks what is left behind: the
 * trainer's site user, the subject's phase, and whether the diary list was drawn again. The rules
 * are registered once for the whole run, while local flags and the study design are set anew
 * before each test. Modes such as trainer and screenshot are switched on by keys in localStorage.
 */
import Backbone from 'backbone';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { Ruvex } from '@/core/rules';
import { hashAnswer } from '@/core/session/digests';
import { checkPassword } from '@/core/session/passwords';
import '@/core/schedule';
import '@/core/storage/models';
import { dataAccess } from '@/core/storage/dataAccess';
import { Users } from '@/core/storage/models/User';
import studyRules from './handheld_study-rules';
import studySchedules from './handheld_study-schedules';

/**
 * Takes the place of the real action, so a phase change is only recorded and its parameters can be
 * read from the mock's calls.
 */
const changePhase = vi.fn();
Ruvex.action('changePhase', changePhase);
for (const rule of studyRules.rules) Ruvex.rules.add(rule as any);

beforeEach(async () => {
  await dataAccess.open();
  localStorage.clear();
  QV.StudyDesign = {
    ...studySchedules,
    studyPhase: { SCREENING: 100, TREATMENT: 300 },
    defaultLanguage: 'en',
    defaultLocale: 'US',
    trainerSiteUserPassword: '7395',
  } as any;
});

// The mock and the stored users outlive a single test, so calls and users left here would be
// counted by the next one.
afterEach(async () => {
  vi.unstubAllGlobals();
  changePhase.mockClear();
  await new Users().clear();
});

describe('trainer mode', () => {
  const install = async () => {
    await Ruvex.trigger('INSTALL:ModelsInstalled');
    return (await Users.fetchCollection()).models;
  };

  it('has a site user who can sign in', async () => {
    // Without the trainer flag the installation adds no user, which also shows that the store
    // starts empty.
    expect(await install()).toHaveLength(0);
    localStorage.setItem('trainer', 'true');
    localStorage.setItem('Pellomar_site', '{"krdom":"SITE-1"}');
    const [user] = await install();
    expect(user.attributes).toMatchObject({
      username: 'Trainer Site User',
      language: 'en-US',
      role: 'site',
      active: 1,
      syncValue: 'SITE-1',
      secretQuestion: '0',
      secretAnswer: hashAnswer('7395'),
      salt: expect.stringMatching(/^\d{12,36}$/),
    });
    expect([checkPassword('7395', user), checkPassword('7396', user)]).toEqual([true, false]);
  });

  it('makes a salt without a source of random bytes', async () => {
    localStorage.setItem('trainer', 'true');
    vi.stubGlobal('crypto', undefined);
    const { addTrainerSiteUser } = await import('./addTrainerSiteUser');
    const saved = vi.fn();
    const { User } = QV.Model;
    // Records what would be saved. The real model is put back before the expectation, so a failed
    // match can't leave this class to later tests.
    QV.Model.User = class {
      save = saved;
    };
    await addTrainerSiteUser();
    QV.Model.User = User;
    expect(saved.mock.calls[0][0].salt).toMatch(/^[A-Za-z0-9]{36}$/);
  });

  // Only phase 10 in trainer mode moves, to 100. Screenshot mode suppresses the move, and a
  // subject already in phase 300 stays there.
  it.each([
    [10, ['trainer'], 100],
    [10, [], 10],
    [10, ['trainer', 'screenshot'], 10],
    [300, ['trainer'], 300],
  ])('a subject in phase %i, with %j on, signs in to phase %i', async (phase, modes, expected) => {
    for (const mode of modes) localStorage.setItem(mode, 'true');
    const subject = new QV.Model.Subject({ phase });
    // Sets the attributes on the model without storing them, which is enough to read the phase
    // afterwards.
    subject.save = async (attributes: object) => subject.set(attributes);
    QV.schedule.subject = subject;
    await Ruvex.trigger('LOGIN:Rendered', { subject });
    expect(subject.get('phase')).toBe(expected);
  });
});

it('moves the subject to treatment after the training, but not for screenshots', async () => {
  await Ruvex.trigger('QUESTIONNAIRE:Completed/HHTrainingModule');
  expect(changePhase.mock.calls[0][0]).toMatchObject({ change: true, phase: 300 });
  localStorage.setItem('screenshot', 'true');
  await Ruvex.trigger('QUESTIONNAIRE:Completed/HHTrainingModule');
  // Still the one call from before the screenshot flag was set, so the second completion added
  // none.
  expect(changePhase).toHaveBeenCalledTimes(1);
});

// A list is drawn again when a diary stands before one that the schedules put earlier. UNKNOWN has
// no position among the schedules and is passed over, which leaves a single position and nothing
// to compare.
it.each([
  ['subject', ['PRTDIARY', 'HHTrainingModule'], 1],
  ['subject', ['HHTrainingModule', 'PRTDIARY'], 0],
  ['subject', ['HHTrainingModule', 'UNKNOWN'], 0],
  ['site', ['New_User'], 0],
  ['subject', [], 0],
])('the list of a %s with %j is drawn again %i times', async (role, listed, times) => {
  // The items need no closing tags, as the parser ends each one where the next begins, so they
  // become siblings in the list.
  document.body.innerHTML = `<ul id="questionnairesList">${listed.map((id) => `<li id="${id}">`).join('')}</ul>`;
  QV.security = { activeUser: new Backbone.Model({ role }) } as any;
  const render = vi.fn();
  QV.Data.Questionnaire = { render };
  await Ruvex.trigger('DASHBOARD:AddedToDashboard');
  expect(render).toHaveBeenCalledTimes(times);
});
