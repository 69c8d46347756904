/*
 * Handles the ends of a loop: backing out of an instance, and leaving, timing out or completing
 * the whole questionnaire. Backing out concerns the one loop that the shared looping state names,
 * the others concern all loops of the questionnaire. On completion two rules run in turn: the
 * first writes the engines' data into the view, the second deletes the engines. Their salience
 * keeps this order, without which there would be nothing left to write.
 */
import { QV } from '@/application';
import type { BaseQuestionnaireView } from '@/core/questionnaire/BaseQuestionnaireView';
import type { Rule } from '@/core/rules';
import { BaseTevEngine } from '@/Tev_Core/common/engines/BaseTevEngine';
import type { LoopingStorageEngine } from '@/Tev_Core/common/engines/LoopingStorageEngine';
import { looping_config } from '../looping-configs/looping_config';
import { loops } from '../looping-configs/looping_study_configs';

/**
 * One trigger for each questionnaire, such as "QUESTIONNAIRE:Completed/HHTrainingModule", however
 * many loops it has.
 */
const getQuestionnairesTriggersForQuestionnairesWithLoopingEngine = (base: string): string[] =>
  loops.map(({ questionnaireID }) => `${base}${questionnaireID}`);

/**
 * A loop without a first screen is left out, or its trigger would end in "undefined". A result is
 * "QUESTIONNAIRE:Navigate/HHTrainingModule/HHTrainingModule_180_LOOP3".
 */
const getNavigateQuestionTriggersForBackOutOfLoop = (base: string): string[] =>
  loops.flatMap(({ questionnaireID, loopingIGsArr = [] }) =>
    loopingIGsArr
      .filter(({ firstAddScreen }) => firstAddScreen)
      .map(({ firstAddScreen }) => `${base}${questionnaireID}/${firstAddScreen}`),
  );

/**
 * Undefined for a questionnaire that isn't configured or has no loops; the callers below pass that
 * on or treat it as an empty list.
 */
const entriesOf = (id: string) => loops.find(({ questionnaireID }) => questionnaireID === id)?.loopingIGsArr;

const getLoopingIGsForQuestionnaire = (id: string): string[] | undefined =>
  entriesOf(id)?.map(({ loopingIG }) => loopingIG);

const getLoopingEngineNameForLoopingIG = (id: string, IG: string): string | undefined =>
  entriesOf(id)?.find(({ loopingIG }) => loopingIG === IG)?.loopingEngineName;

/**
 * The item group serves twice: it finds the configured engine name, and it is the key under which
 * the instance is registered.
 */
const engineOf = (id: string, IG: string): LoopingStorageEngine | null =>
  BaseTevEngine.getInstance(getLoopingEngineNameForLoopingIG(id, IG), IG);

/** Back from the first screen of an instance: a new one is dropped, an edited one is as it was. */
function leaveInstance(this: BaseQuestionnaireView, { direction }: { direction: string }): void {
  // The trigger fires in both directions, and on the way forward the instance has to stay.
  if (direction !== 'previous') return;
  const engine = engineOf(this._id, looping_config.UNIQUE_ID);
  // The same screen opens both new and existing instances, so only the shared flag tells which of
  // the two is being left.
  if (looping_config.IN_ADD_MODE) engine?.deleteLastLoopInstance();
  else engine?.revertUpdatedValuesInEditModeToPrevious();
}

function forgetLoops(this: BaseQuestionnaireView): void {
  // Deletes the engines of all loops in the questionnaire, not just the current one, so the next
  // start finds no instances from this one.
  for (const IG of getLoopingIGsForQuestionnaire(this._id) ?? []) BaseTevEngine.deleteInstance(IG);
}

function writeLoops(this: BaseQuestionnaireView): void {
  for (const IG of getLoopingIGsForQuestionnaire(this._id) ?? []) {
    // Each loop has its own engine. One that doesn't exist is passed over, and the remaining loops
    // are still written.
    const engine = engineOf(this._id, IG);
    engine?.removeNonLoopingDataFromBaseQuestionnaireView();
    engine?.addLoopingDataToBaseQuestionnaireView();
  }
}

/** A rule on what happens to a whole questionnaire that has loops. */
const questionnaireRule = (id: string, event: string, rule: Partial<Rule>): Rule => ({
  id,
  trigger: getQuestionnairesTriggersForQuestionnairesWithLoopingEngine(`QUESTIONNAIRE:${event}/`),
  salience: 1000,
  evaluate: '!isScreenshot',
  resolve: [{ action: forgetLoops }],
  ...rule,
});

const rules: Rule[] = [
  {
    id: 'firstScreenBackOutLoopingDeleteLoopingInstance',
    trigger: getNavigateQuestionTriggersForBackOutOfLoop('QUESTIONNAIRE:Navigate/'),
    salience: 1000,
    evaluate: '!isScreenshot',
    resolve: [{ action: leaveInstance }],
  },
  // Asks by itself and stops the core's rule, which would ask once more.
  questionnaireRule('questionnaireBackOutLoopingDeleteLoopingInstance', 'BackOut', {
    // Replaces the usual screenshot condition with the user's answer. Yes forgets the loops and
    // lets the questionnaire close; no prevents that and keeps the engines with their data.
    evaluate: () => QV.Actions.confirm({ key: 'BACK_OUT_CONFIRM' }),
    resolve: [{ action: forgetLoops }, { action: () => ({ preventDefault: false, stopRules: true }) }],
    reject: [{ action: () => ({ preventDefault: true, stopRules: true }) }],
  }),
  questionnaireRule('questionnaireTimeoutLoopingDeleteLoopingInstance', 'QuestionnaireTimeout', {}),
  questionnaireRule('sessionTimeoutLoopingDeleteLoopingInstance', 'SessionTimeout', {}),
  questionnaireRule('completedLoopingAddToBaseQuestionnaireView', 'Completed', {
    resolve: [{ action: writeLoops }],
  }),
  // After every other rule that may still want to know the loops.
  questionnaireRule('completedLoopingDeleteLoopingInstance', 'Completed', { salience: 0 }),
];

export default { rules };
