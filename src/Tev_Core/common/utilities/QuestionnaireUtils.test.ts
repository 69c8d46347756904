/*
 * Checks the helpers that reach the open questionnaire through the global `QV.Data.Questionnaire`,
 * along with its form record and its answers. Before each test a fresh view is assembled by hand
 * and put into that global, and afterwards the global is deleted, so no view carries over. Error
 * logging is silenced by a spy, and several tests read its calls, because some helpers swallow a
 * failure and leave nothing but the log entry to show for it.
 */
import Backbone from 'backbone';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { BaseQuestionnaireView } from '@/core/questionnaire/BaseQuestionnaireView';
import { Answers } from '@/core/storage/models/Answer';
import { Dashboard } from '@/core/storage/models/Dashboard';
import {
  addSysvar,
  buildOrbantaDateFormat,
  generateNextRecordID,
  getDashboardAttribute,
  getDashboardModel,
  getQuestionnaireID,
  getQuestionnaireView,
  getReportDate,
  setDashboardAttribute,
  setReportDate,
} from './QuestionnaireUtils';

const logError = vi.spyOn(Logger.prototype, 'error').mockImplementation(() => {});
let view: any;

beforeEach(() => {
  logError.mockClear();
  localStorage.clear();
  // Object.create gives the view the prototype that `instanceof` looks for without running the
  // constructor; beyond that it has just the fields set here.
  view = Object.assign(Object.create(BaseQuestionnaireView.prototype), {
    id: 'PRTDIARY',
    model: new Backbone.Model({ SU: 'PRT' }),
    subject: new Backbone.Model({ subject_number: '1001' }),
    data: {
      dashboard: new Dashboard({ id: 7, instance_ordinal: 2, started: '2020-01-01T10:00:00.000Z' }),
      answers: new Answers(),
    },
  });
  QV.StudyDesign = { studyVersion: '01.11' } as any;
  QV.Data.Questionnaire = view;
});
afterEach(() => {
  delete QV.Data.Questionnaire;
});

describe('the open questionnaire', () => {
  it('is found while it is being completed', () => {
    // Here the global is a wrapper and not a view; the view inside it must come back.
    QV.Data.Questionnaire = { questionnaire: view };
    expect(getQuestionnaireView()).toBe(view);
  });

  it('is reported missing, or as another view', () => {
    QV.Data.Questionnaire = new Backbone.View();
    expect(getQuestionnaireView).toThrow('QuestionnaireView is NOT an instance of BaseQuestionnaireView.');
    delete QV.Data.Questionnaire;
    // The refusal just above was logged too and would otherwise be counted below.
    logError.mockClear();
    expect(getQuestionnaireID()).toBeUndefined();
    // One missing view is logged three times: where it is found missing, where the property read
    // catches the error, and where the value turns out undefined.
    expect(logError.mock.calls.map(([message]) => message)).toEqual([
      'QuestionnaireView does NOT exist.',
      'Unable to retrieve "id" from QuestionnaireView. ',
      '"id" is undefined in QuestionnaireView. ',
    ]);
  });
});

describe('the form record', () => {
  it('is read and written', () => {
    setReportDate(new Date(2020, 2, 5, 23, 59));
    expect(view.data.dashboard.get('report_date')).toBe('2020-03-05');
    expect(getReportDate()).toEqual(new Date(2020, 2, 5));
  });

  it('complains about a missing field only when that is required', () => {
    expect(getDashboardAttribute('ink')).toBeUndefined();
    expect(logError).not.toHaveBeenCalled();
    expect(getDashboardAttribute('ink', true)).toBeUndefined();
    expect(logError).toHaveBeenCalledOnce();
  });

  it('is missing without an open form', () => {
    view.data.dashboard = undefined;
    expect(getDashboardModel).toThrow('Unable to get Dashboard Model!');
    expect(setDashboardAttribute('ink', '')).toBeUndefined();
  });

  it('gives way to a passing one while screenshots are taken', () => {
    localStorage.setItem('screenshot', 'true');
    const placeholder = getDashboardModel();
    expect(placeholder.attributes).toMatchObject({ user_id: '1', SU: 'PRT', instance_ordinal: 1 });
    // A new placeholder is built for every call, so nothing set on one is seen on the next.
    expect(getDashboardModel()).not.toBe(placeholder);
  });
});

it('numbers records from the start of the form', () => {
  const start = Date.UTC(2020, 0, 1, 10);
  // The first id is the start time itself. The prefix leaves the counter alone, so the third id is
  // 1001 followed by start + 2.
  expect([generateNextRecordID(), generateNextRecordID(), generateNextRecordID(true)]).toEqual([
    `${start}`,
    `${start + 1}`,
    `1001${start + 2}`,
  ]);
  // Without a subject the requested prefix is left out, yet the counter still moves on.
  view.subject = undefined;
  expect(generateNextRecordID(true)).toBe(`${start + 3}`);
});

it('writes the portal’s dates', () => {
  expect(buildOrbantaDateFormat(new Date(2020, 11, 9))).toBe('09 Dec 2020');
});

describe('a system variable', () => {
  it('is added to the form’s answers, 0 included', () => {
    // No view is passed below, so it comes from the router, wrapped once more.
    QV.router = { view: () => ({ questionnaire: view }) } as any;
    expect(addSysvar({ IG: 'PT', sysvar: 'AGE', response: 0 })).toBe(true);
    expect(view.data.answers.first().attributes).toEqual({
      response: '0',
      OQ_Alias: 'PT.AGE',
      questionnaire_id: 'PRTDIARY',
      question_id: 'SYSVAR',
      dashboardId: 7,
      instance_ordinal: 2,
    });
  });

  it('is refused with every problem named', () => {
    expect(() => addSysvar({ view, response: 'x' })).toThrow('Attempt failed to insert a sysvar.');
    // The thrown message is general; the single problems are found in the second argument of the
    // log call.
    expect(logError.mock.lastCall![1]).toEqual({ errorMessages: ['No IG supplied', 'No sysvar supplied'] });
    expect(view.data.answers).toHaveLength(0);
  });
});
