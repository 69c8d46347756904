/*
 * Exercises schedule evaluation in the extended manager and then in the core manager, whose
 * prototype is patched by the `defeatSchedules` import. The `evaluate` helper builds a schedule,
 * runs one manager and returns the availability that the callback received. Alarm methods are
 * silent spies, so the tests can tell an evaluated alarm from a cancelled or untouched one. Role,
 * view, phases and local storage are shared globals, which is why each test starts from a reset.
 */
import Backbone from 'backbone';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { Alarm } from '@/core/schedule/Alarm';
import { ScheduleManager } from '@/core/schedule/ScheduleManager';
import { CurrentContext } from '@/core/session/Context';
import '@/core/Utilities';
import '../coreOverrides/defeatSchedules';
import { Tev } from '../Tev';
import { Tev_ScheduleManager } from './Tev_ScheduleManager';

const evaluateAlarm = vi.spyOn(Alarm.prototype, 'evaluateAlarm').mockImplementation(() => {});
const cancelAlarm = vi.spyOn(Alarm.prototype, 'cancelAlarm').mockImplementation(() => {});
/**
 * The fifth argument is the callback, which this answers at once with true.
 */
const due = vi.fn((...args: any[]) => args[4](true));
const indicator = (more = {}) => ({ target: { objectType: 'indicator', id: 'I', ...more } });

function evaluate(attributes: object, phase?: number, manager: ScheduleManager = new Tev_ScheduleManager()) {
  const record = { id: 'S', target: { objectType: 'questionnaire', id: 'D' }, scheduleFunction: 'due' };
  const schedule = new Backbone.Model({ ...record, phase: ['TREATMENT'], ...attributes });
  const callback = vi.fn();
  // Leaving out the phase gives no phase information at all, so the phase check is skipped.
  const phaseInfo = phase === undefined ? undefined : { phase };
  manager.evaluateSchedule(schedule, phaseInfo, new Backbone.Collection(), {}, callback);
  expect(callback).toHaveBeenCalledOnce();
  return callback.mock.lastCall![0];
}

function show(id: string) {
  const view = { id };
  // Both places are set because screenshot mode reads the controller's view and the normal path
  // calls `router.view()`.
  QV.router = { view: () => view, controllers: { application: { view } } } as any;
}

beforeEach(() => {
  vi.clearAllMocks();
  localStorage.clear();
  QV.StudyDesign = { studyPhase: { SCREENING: 100, TREATMENT: 300 } } as any;
  QV.Schedule.schedulingFunctions.due = due;
  CurrentContext().role = 'subject';
  show('dashboard');
});

describe('the extended schedule manager', () => {
  it('asks the scheduling function in the right phase, or without one', () => {
    expect([evaluate({}, 300), evaluate({})]).toEqual([true, true]);
    expect(evaluateAlarm).toHaveBeenCalledTimes(2);
  });

  it('cancels the alarm out of phase, and leaves it alone for another role', () => {
    // 100 is SCREENING, while the schedule allows only TREATMENT, which is 300.
    expect(evaluate({}, 100)).toBe(false);
    expect(cancelAlarm).toHaveBeenCalledOnce();
    CurrentContext().role = 'site';
    expect(evaluate({}, 100)).toBe(false);
    // Still one call: the role is refused before the phase is looked at.
    expect(cancelAlarm).toHaveBeenCalledOnce();
    expect(evaluateAlarm).not.toHaveBeenCalled();
  });

  it('hides an indicator where it does not belong, yet keeps its alarm', () => {
    expect(evaluate(indicator({ showOnDashboard: false }))).toBe(false);
    expect(evaluateAlarm).toHaveBeenCalledOnce();
    expect(due).not.toHaveBeenCalled();
  });

  it('lists everything for screenshots, except unknown functions and hidden indicators', () => {
    localStorage.setItem('screenshot', 'true');
    expect(evaluate({}, 100)).toBe(true);
    expect(evaluate(indicator())).toBe(true);
    expect(evaluate({ scheduleFunction: 'nothing' })).toBe(false);
    show('login-view');
    expect(evaluate(indicator())).toBe(false);
    expect(evaluateAlarm).not.toHaveBeenCalled();
  });
});

describe('the defeat switch', () => {
  const core = new ScheduleManager();

  it('is off at first and opens every diary when a debugger sets it', () => {
    expect(evaluate({}, 100, core)).toBe(false);
    Tev.defeatSchedules = true;
    // Role and phase would both refuse this diary, so true can come only from the switch.
    CurrentContext().role = 'site';
    expect(evaluate({}, 100, core)).toBe(true);
    expect(evaluate({ scheduleFunction: 'neverAvailable' }, 100, core)).toBe(false);
    // `beforeEach` doesn't reset this flag.
    Tev.defeatSchedules = false;
  });
});
