/*
 * Builds the rules that pass answers, displays and departures on a loop's screens to the loop's
 * storage engine. The triggers are computed once, on import, from the configured loops. The
 * actions look up their screen when they run, and only in the loop that the shared looping state
 * names at that moment. For a screen outside that loop, or a loop without an engine, they do
 * nothing. None of the rules applies while screenshots are taken.
 */
import type Backbone from 'backbone';
import type { BaseQuestionnaireView } from '@/core/questionnaire/BaseQuestionnaireView';
import type { Rule } from '@/core/rules';
import { BaseTevEngine } from '@/Tev_Core/common/engines/BaseTevEngine';
import type { LoopingStorageEngine } from '@/Tev_Core/common/engines/LoopingStorageEngine';
import { looping_config } from '../looping-configs/looping_config';
import { type LoopingScreen, loops } from '../looping-configs/looping_study_configs';

interface Navigation {
  direction: 'next' | 'previous';
  screenId: string;
}

/**
 * One flat list of loops, each with the id of its questionnaire, which the triggers need. A
 * questionnaire without loops adds nothing.
 */
const entries = loops.flatMap(({ questionnaireID, loopingIGsArr = [] }) =>
  loopingIGsArr.map((entry) => ({ questionnaireID, ...entry })),
);

/** One trigger for each screen of each loop, named after the given field of the screen. */
const screenTriggers = (base: string, field: keyof LoopingScreen): string[] =>
  entries.flatMap(({ questionnaireID, loopingScreens = [] }) =>
    loopingScreens
      .filter((screen) => screen[field])
      .map((screen) => `${base}${questionnaireID}/${screen[field]}`),
  );

/**
 * For the base "QUESTIONNAIRE:Answered/" one result is
 * "QUESTIONNAIRE:Answered/HHTrainingModule/HHTrainingModule_180_LOOP3_q1".
 */
const getLoopingQuestionConfigBasedTriggers = (base: string) => screenTriggers(base, 'questionID');
/**
 * The same with the screen's id at the end, so without "_q1". Displays and navigation are
 * announced by screen, answers by question.
 */
const getLoopingScreenConfigBasedTriggers = (base: string) => screenTriggers(base, 'screenID');

/**
 * Only the screens that confirm a deletion, such as "HHTrainingModule/HHTrainingModule_180_LOOP5"
 * after the base.
 */
const getLoopingDeleteScreenTriggers = (base: string): string[] =>
  entries
    .filter(({ deleteConfig }) => deleteConfig?.deleteScreenID)
    .map(({ questionnaireID, deleteConfig }) => `${base}${questionnaireID}/${deleteConfig!.deleteScreenID}`);

/** No study rule can take the place of a rule whose id nobody knows. */
const getUniqueRuleID = (id: string): string => `${id}${Math.random()}`;

/** What is configured for a screen of the current loop, with the loop's engine; nothing for other screens. */
function findScreen(field: 'questionID' | 'screenID', id: string) {
  // Read anew at each call, because the state is shared and changes while the user moves between
  // loops.
  const { UNIQUE_ID } = looping_config;
  const entry = entries.find(({ loopingIG }) => loopingIG === UNIQUE_ID);
  const screen = entry?.loopingScreens?.find((candidate) => candidate[field] === id);
  // The engine is registered under the item group. It is looked up only once the screen is found,
  // so an id from another loop never reaches an engine.
  const engine =
    screen && BaseTevEngine.getInstance<LoopingStorageEngine>(entry?.loopingEngineName, UNIQUE_ID);
  return engine && { ...screen, engine, deleteConfig: entry?.deleteConfig };
}

const getScreenMetaDataFromQuestionID = (questionID: string) => findScreen('questionID', questionID);
const getScreenMetaDataFromScreenID = (screenID: string) => findScreen('screenID', screenID);

/**
 * An answer collection that is empty stores undefined for the question.
 */
function keepAnswer({ answer, question }: { answer: Backbone.Collection; question: string }): void {
  const found = getScreenMetaDataFromQuestionID(question);
  found?.engine.updateStorageObjectOnAnswered(question, answer.first()?.get('response'));
}

/**
 * Runs with the questionnaire view as its this, so it can't become an arrow function. A new
 * instance starts with a cleared screen; when one is edited or deleted, the engine handles the
 * display with the data it has.
 */
function fillScreen(this: BaseQuestionnaireView): void {
  const found = getScreenMetaDataFromScreenID(this.currentScreenId);
  if (!found) return;
  const { engine, questionID } = found;
  engine.setStatusOfQuestionID(questionID, looping_config.STATUS_AFTER_DISPLAYED);
  if (looping_config.IN_ADD_MODE) engine.clearScreen(questionID);
  else engine.updateStorageObjectOnDisplayed(questionID);
}

/**
 * Undoes the status set on display, whichever way the user leaves. Its rule has a higher salience
 * than the one that deletes, so on the confirming screen the status is reset while the instance
 * still exists.
 */
function leaveScreen(this: BaseQuestionnaireView): void {
  const found = getScreenMetaDataFromScreenID(this.currentScreenId);
  found?.engine.setStatusOfQuestionID(found.questionID, looping_config.STATUS_BEFORE_DISPLAYED);
}

/**
 * Going back from the confirming screen deletes nothing, whatever was answered there.
 */
function deleteIfConfirmed({ direction, screenId }: Navigation): void {
  const found = direction === 'next' && getScreenMetaDataFromScreenID(screenId);
  if (!found) return;
  const { engine, questionIT, deleteConfig } = found;
  const view = engine.getQuestionnaireView();
  // The confirmation is read from the view, where it stands under repeat 0, and not from the
  // engine.
  const response = view.queryAnswersByIGITAndIGR(looping_config.UNIQUE_ID, questionIT, 0)[0]?.get('response');
  // Without the first check a missing answer would equal a missing deleteVal and delete the
  // instance. In the configured loops only "1" confirms.
  if (response && response === deleteConfig?.deleteVal) engine.deleteCurrentLoopingInstance();
}

/** Keep the engine of a loop in step with the user's way through the loop's screens. */
const rules: Rule[] = [
  {
    id: getUniqueRuleID('changeQuestionnaireViewOnAnswered'),
    trigger: getLoopingQuestionConfigBasedTriggers('QUESTIONNAIRE:Answered/'),
    salience: 1000,
    evaluate: '!isScreenshot',
    resolve: [{ action: keepAnswer }],
  },
  {
    id: getUniqueRuleID('changeStatusOFLoopingQuestionIDToAfterDisplayedOnDisplayed'),
    trigger: getLoopingScreenConfigBasedTriggers('QUESTIONNAIRE:Displayed/'),
    salience: 1000,
    evaluate: '!isScreenshot',
    resolve: [{ action: fillScreen }],
  },
  {
    id: getUniqueRuleID('changeStatusOFLoopingQuestionIDToBeforeDisplayedOnNavigate'),
    trigger: getLoopingScreenConfigBasedTriggers('QUESTIONNAIRE:Navigate/'),
    salience: 9999,
    evaluate: '!isScreenshot',
    resolve: [{ action: leaveScreen }],
  },
  {
    id: getUniqueRuleID('deleteScreenOnNext'),
    trigger: getLoopingDeleteScreenTriggers('QUESTIONNAIRE:Navigate/'),
    salience: 1000,
    evaluate: '!isScreenshot',
    resolve: [{ action: deleteIfConfirmed }],
  },
];

export default { rules };
