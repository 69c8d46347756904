import Backbone from 'backbone';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import '@/core/schedule';
import '@/core/storage/models';
import '.';

const logError = vi.spyOn(Logger.prototype, 'error').mockImplementation(() => {});
const functions = QV.Schedule.schedulingFunctions;
let schedule: Backbone.Model;

functions.later = (_schedule: unknown, _done: unknown, _view: unknown, _context: unknown, callback: any) =>
  setTimeout(() => callback(true), 5);
functions.silent = (...args: any[]) => args[4]();
functions.broken = async () => {
  throw new Error('no storage');
};

const ask = (scheduleParams: object, name = 'logicScheduling') => {
  schedule = new QV.Model.Schedule({ id: 'S', target: { id: 'D' }, scheduleParams });
  return new Promise((resolve) => {
    functions[name](schedule, new Backbone.Collection(), undefined, {}, resolve);
  });
};
const logged = () => logError.mock.calls.map(([message]) => message).join('\n');

beforeEach(() => {
  logError.mockClear();
});

describe('combining', () => {
  const yes = 'checkAlwaysAvailability';

  it.each([
    [['OR', yes, `!${yes}`], true],
    [[yes, `!${yes}`], false],
    [[yes, 'later', ['OR', 'neverAvailable', yes]], true],
    [['OR', yes, ['AND', 'nothing']], true],
  ])('%j gives %s', async (evaluate, expected) => {
    expect(await ask({ evaluate })).toBe(expected);
  });

  it.each([
    [undefined, 'evaluate array'],
    [[], '0 actionable elements'],
    [['OR', yes, ['AND']], '0 actionable elements'],
    [['OR', yes, 'nothing'], 'Error running scheduling function: nothing for schedule S'],
    [['OR', yes, 'broken'], 'Error running scheduling function: broken for schedule S'],
    [['OR', yes, { schedulingFunction: yes }], 'update attribute to "scheduleFunction"'],
    [['OR', yes, 5], 'could not find scheduleFunction in object: 5'],
  ])('%j makes the diary unavailable and says why', async (evaluate, message) => {
    expect(await ask({ evaluate })).toBe(false);
    expect(logged()).toContain(message);
  });
});

describe('the times of an element', () => {
  const using = (scheduleFunction: string, times: object) => ({
    scheduleFunction,
    scheduleParams: { logicUseAvailability: true, ...times },
  });
  const own = { startAvailability: '18:00', endAvailability: '23:58' };
  const times = () => {
    const { startAvailability, endAvailability } = schedule.get('scheduleParams');
    return [startAvailability, endAvailability];
  };

  it('replace those of the schedule, but not in the configuration', async () => {
    const configured = { ...own, evaluate: [using('later', { startAvailability: '19:00' })] };
    await ask(configured);
    expect(times()).toEqual(['19:00', undefined]);
    expect(configured).toMatchObject(own);
  });

  it('are those of the last to answer when several ask for it', async () => {
    const [late, early] = [{ startAvailability: '20:00' }, { startAvailability: '19:00' }];
    await ask({ ...own, evaluate: [using('later', late), using('checkAlwaysAvailability', early)] });
    expect(times()).toEqual(['20:00', undefined]);
    expect(logged()).toContain('Multiple calls to use startAvailablility and endAvailibility in S.');
  });
});

it.each([
  ['checkAlwaysAvailability', false],
  ['neverAvailable', true],
  ['silent', false],
  ['toString', false],
  [undefined, false],
])('the opposite of %s is %s', async (toNegate, expected) => {
  expect(await ask({ toNegate }, 'negateSchedule')).toBe(expected);
});
