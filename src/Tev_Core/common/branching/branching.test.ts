/*
 * Runs the branch functions by name, as they are registered on QV.Branching, against a
 * questionnaire view that is built without its constructor. The view has four screens, all on the
 * stack, with 'D' as the one being left and 'B' as the usual target. Real query methods come from
 * the prototype, while display, reset and routing are mocks whose calls are checked. The groups go
 * from single comparisons through going back and leaving to combinations of functions.
 */
import Backbone from 'backbone';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { BaseQuestionnaireView } from '@/core/questionnaire/BaseQuestionnaireView';
import type { BranchRecord } from '@/core/questionnaire/types';
import '.';

let view: any;
let reset: any;

/**
 * The last argument can override the target or add fields such as clearBranchedResponses.
 */
const branchOf = (branchParams?: object, more?: object): BranchRecord => ({
  branchFrom: 'D',
  branchTo: 'B',
  branchParams,
  ...more,
});
const run = (name: string, branch: BranchRecord) => QV.Branching.branchFunctions[name](branch, view);
/**
 * The item is named after the question, so 'Q1' is also found as item 'Q1T' in group 'G'.
 */
const answer = (question_id: string, response: string, IGR = 0) =>
  view.answers.add({ question_id, response, IG: 'G', IT: `${question_id}T`, IGR });

beforeEach(() => {
  localStorage.clear();
  reset = vi.fn();
  // The prototype is what makes the instanceof check in navigateToScreen pass.
  view = Object.assign(Object.create(BaseQuestionnaireView.prototype), {
    data: {
      answers: new Backbone.Collection(),
      screens: ['A', 'B', 'C', 'D'].map((id) => ({ id, questions: [{ id: `${id}1` }, { id: `${id}2` }] })),
    },
    screenStack: ['A', 'B', 'C', 'D'],
    subject: new Backbone.Model({ phase: '300', age: 0, site: '12' }),
    resetAnswersSelected: reset,
    displayScreen: vi.fn(async (id: string) => id),
    // The current repeat is fixed at 1, so an answer stored with repeat 0 isn't found when a group
    // is given.
    getCurrentIGR: () => 1,
    backoutHandler: vi.fn(async () => {}),
  });
  QV.StudyDesign = { studyPhase: { SCREENING: 100, TREATMENT: 300, TERMINATION: 999 } } as any;
  QV.router = { view: () => view, flash: vi.fn(), navigate: vi.fn() } as any;
  QV.security = { stopQuestionnaireTimeOut: vi.fn() } as any;
});

describe('comparing', () => {
  // Equality is strict, so '1' and 1 differ. Order is numeric: '10' is at least '3', which a
  // comparison of texts would deny, 'abc' is not a number and fails, and '' counts as 0, so '-1'
  // is less. Where both operand and op are given, operand decides.
  it.each([
    ['1', { op: '==', value: '1' }, true],
    ['1', { op: '=', value: 1 }, false],
    ['1', { op: '!=', value: 1 }, true],
    ['3', { op: '>=', value: '3' }, true],
    ['10', { op: '>=', value: '3' }, true],
    ['abc', { op: '>=', value: '3' }, false],
    ['-1', { op: '<', value: '' }, true],
    ['1', { operand: '!=', op: '==', value: '1' }, false],
    ['1', { op: '~', value: '1' }, false],
    ['1', { op: '==' }, false],
    ['1', { value: '1' }, false],
  ])('answer %s with %j gives %s', async (response, params, expected) => {
    answer('Q1', response);
    expect(await run('compare', branchOf({ questionId: 'Q1', ...params }))).toBe(expected);
  });

  // The site would match '12', but questionId is named first and has no answer. Even '<>' is false
  // then, since nothing was found to compare.
  it('is false without an answer, and then asks no other source', async () => {
    const params = { questionId: 'Q1', PT: 'site', value: '12' };
    expect(await run('compare', branchOf({ ...params, op: '<>' }))).toBe(false);
    expect(await run('compare', branchOf({ ...params, op: '=' }))).toBe(false);
  });

  it('reads an item, the current repeat of a group, or the subject', async () => {
    answer('Q1', 'first', 0);
    answer('Q1', 'second', 1);
    const equals = (params: object) => run('equal', branchOf(params));
    expect(await equals({ IT: 'Q1T', value: 'first' })).toBe(true);
    // The group brings in the current repeat 1 and so 'second'; without it the first stored answer
    // is read.
    expect(await equals({ IT: 'Q1T', IG: 'G', value: 'second' })).toBe(true);
    expect(await equals({ questionId: 'Q1', IG: 'G', value: 'second' })).toBe(true);
    // The function equal overwrites the operand with '=', so the '!=' given here has no effect.
    expect(await equals({ PT: 'site', value: '12', operand: '!=' })).toBe(true);
    // An age of 0 is falsy and counts as not found, so the comparison ends before 0 meets 0.
    expect(await equals({ PT: 'age', value: 0 })).toBe(false);
  });

  it('rejects without parameters', async () => {
    await expect(run('compare', branchOf())).rejects.toThrow();
  });
});

describe('branching back', () => {
  it('takes the target from the stack and clears the screen that is left', async () => {
    expect(await run('alwaysBranchBack', branchOf())).toBe(true);
    // 'B' is at index 1, and the stack is cut from there on.
    expect(view.screenStack).toEqual(['A']);
    expect(reset).toHaveBeenCalledWith(['D1', 'D2']);
  });

  it('keeps the answers when told so, and survives a target that was never shown', async () => {
    await run('alwaysBranchBack', branchOf({}, { clearBranchedResponses: false, branchTo: 'X' }));
    // 'X' has index -1, which is raised to 0, so the whole stack is cut.
    expect(view.screenStack).toEqual([]);
    expect(reset).not.toHaveBeenCalled();
  });

  it('goes one screen back like the back button', async () => {
    // The first pop drops 'D', the second gives 'C' as the target in place of 'A'.
    const branch = branchOf({ simulateBackButton: true }, { branchTo: 'A' });
    await run('alwaysBranchBack', branch);
    expect([branch.branchTo, view.screenStack]).toEqual(['C', ['A', 'B']]);
  });

  it('changes nothing when its comparison fails', async () => {
    answer('Q1', '1');
    // The failed comparison stops before alwaysBranchBack touches the stack or the answers.
    expect(await run('equalBranchBack', branchOf({ questionId: 'Q1', value: '2' }))).toBe(false);
    expect(view.screenStack).toHaveLength(4);
    expect(await run('equalBranchBack', branchOf({ questionId: 'Q1', value: '1' }))).toBe(true);
    expect(view.screenStack).toEqual(['A']);
  });
});

describe('leaving the diary', () => {
  it('goes to the dashboard with the subject', async () => {
    // The text 'true' is not the value true, so there is no prompt. Without a questionId the
    // condition is always met.
    expect(await run('exitDiary', branchOf({ promptBeforeExit: 'true' }))).toBe(true);
    expect(view.backoutHandler).not.toHaveBeenCalled();
    expect(localStorage.getItem('questionnaireToDashboard')).toBe('true');
    expect(QV.router.flash).toHaveBeenCalledWith({ subject: view.subject, visit: undefined });
    expect(QV.router.navigate).toHaveBeenCalledWith('dashboard', { trigger: true, replace: true });
  });

  it('asks first when told so, and only when its condition holds', async () => {
    answer('Q1', '1');
    const exit = (value: string) =>
      run('exitDiary', branchOf({ questionId: 'Q1', value, promptBeforeExit: true }));
    expect(await exit('2')).toBe(false);
    expect(view.backoutHandler).not.toHaveBeenCalled();
    // With a prompt the result is true as well, but going to the dashboard is left to
    // backoutHandler.
    expect(await exit('1')).toBe(true);
    expect(view.backoutHandler).toHaveBeenCalledOnce();
    expect(QV.router.navigate).not.toHaveBeenCalled();
  });
});

// The subject's phase is the text '300'. A name, a code and a code as text all lead to 300; 30 is
// no code of the study, and 'constructor' must not be found as an inherited property.
it.each([
  ['TREATMENT', true],
  ['300', true],
  [300, true],
  ['SCREENING', false],
  [30, false],
  ['RANDOMIZATION', false],
  ['constructor', false],
  [undefined, false],
])('phase %s is the current one: %s', async (phase, expected) => {
  expect(await run('isCurrentPhase', branchOf({ phase }))).toBe(expected);
});

describe('navigating to a screen', () => {
  const navigate = (id: string) => QV.Branching.Helpers.navigateToScreen(id);

  it('waits for the caller to return, then shows the screen', async () => {
    const shown = navigate('B');
    // Still four entries, because the push happens after the function's first await.
    expect(view.screenStack).toHaveLength(4);
    expect(await shown).toBe('B');
    expect(view.screenStack).toEqual(['A', 'B', 'C', 'D', 'B']);
  });

  it('is refused for an unknown screen and outside a questionnaire', async () => {
    await expect(navigate('X')).rejects.toThrow('attempt to navigate to screen X failed');
    expect(view.screenStack).toHaveLength(4);
    // A plain Backbone view stands for a page that is not a questionnaire.
    QV.router.view = () => new Backbone.View() as any;
    await expect(navigate('B')).rejects.toThrow('attempt to navigate to screen B failed');
  });
});

describe('combining', () => {
  // No test in this group answers Q1, so this element is false and its negation below is true.
  const isOne = { branchFunction: 'compare', branchParams: { questionId: 'Q1', op: '==', value: '1' } };
  const isNotOne = { ...isOne, branchFunction: '!compare' };
  const logic = (evaluate: unknown, more?: object) => run('logicBranching', branchOf({ evaluate, ...more }));

  // A list without a leading operator is combined with AND, as the second row shows. In the last
  // row the inner OR has false and true, which gives true to the outer AND.
  it.each([
    [['OR', 'always', isOne], true],
    [['always', isOne], false],
    [['!isWeb'], true],
    [[isNotOne], true],
    [['AND', 'always', ['OR', '!always', 'always']], true],
  ])('%j is %s', async (evaluate, expected) => {
    expect(await logic(evaluate)).toBe(expected);
  });

  // An empty list rejects at any depth. 'AND' in second place is taken for the name of a function,
  // and a bad element rejects even beside a true one in an OR.
  it.each([
    { evaluate: ['AND'] },
    { evaluate: ['always', []] },
    { evaluate: 'always' },
    { evaluate: ['always', 'AND'] },
    { evaluate: ['OR', 'always', '!nothing'] },
    { evaluate: ['OR', 'always', 5] },
  ])('$evaluate rejects', async ({ evaluate }) => {
    await expect(logic(evaluate)).rejects.toBeUndefined();
  });

  it('goes back with the branch’s own target when it holds', async () => {
    expect(await logic(['!always'], { branchBack: true })).toBe(false);
    expect(view.screenStack).toHaveLength(4);
    // The outer record's target 'B' is used, which leaves just 'A' on the stack.
    expect(await logic(['always'], { branchBack: true })).toBe(true);
    expect(view.screenStack).toEqual(['A']);
  });

  // The function equal writes an operand into its parameters. The expectation below fails if it
  // writes into the configured object instead of a copy.
  it('leaves the configuration as it is', async () => {
    const element = { branchFunction: 'equal', branchParams: { questionId: 'Q1', value: '1' } };
    const evaluate = ['AND', element];
    await logic(evaluate);
    expect(evaluate).toEqual([
      'AND',
      { branchFunction: 'equal', branchParams: { questionId: 'Q1', value: '1' } },
    ]);
  });
});
