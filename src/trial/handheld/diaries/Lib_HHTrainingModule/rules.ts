/*
 * Ties the training module to events of the dashboard and the questionnaire. Opening the dashboard
 * sets the list of screens, even in screenshot mode; the other rules act only outside it. Opening
 * the module lowers the oneLoopingInstance flag, LOOP1 hands sample entries to the loop engine,
 * and LOOP2 raises the flag if the loop holds an entry. Leaving LOOP2 forwards depends on that
 * flag, and completion adds the training answer.
 */
import { QV } from '@/application';
import { MessageRepo } from '@/core/messages';
import { parseCommentedJson } from '@/core/parseCommentedJson';
import { CompletionView } from '@/core/questionnaire';
import type { Expression, Outcome, Rule } from '@/core/rules';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import { isScreenshotMode } from '@/Tev_Core/common/utilities/deviceStatusUtils';
import screenConfig from '../HandheldTrainingModule_Config/HandheldTrainingModuleReviewScreenConfig.json?raw';
import { getLoop } from './loop';
import { sampleEntries } from './sampleEntries';

type ScreenList = 'startMandatoryScreens' | 'screensToShow' | 'loopingScreens' | 'endMandatoryScreens';

const shown = parseCommentedJson<Record<ScreenList, string[]>>(screenConfig);

const always: Expression = (_input, resume) => resume(true);
const outsideScreenshots: Expression = (_input, resume) => resume(!isScreenshotMode());

/**
 * Wraps a plain function as a rule. What act returns is passed to done as the outcome, which is
 * how holdUntilEntryMade gets its preventDefault through.
 */
const rule = (
  id: string,
  trigger: string,
  act: (input: any) => unknown,
  evaluate = outsideScreenshots,
): Rule => ({ id, trigger, evaluate, resolve: [{ action: (input, done) => done(act(input)) }] });

/** Leaves of the module's screens those that this study shows. */
function configureScreens(): void {
  // The whole list is replaced, so opening the dashboard again gives the same screens instead of
  // adding them twice.
  QV.StudyDesign.questionnaires
    .get('HHTrainingModule')
    ?.set('screens', [
      ...shown.startMandatoryScreens,
      ...shown.screensToShow,
      ...shown.loopingScreens,
      ...shown.endMandatoryScreens,
    ]);
}

/** The review screen can be left forwards once it has held an entry. */
function holdUntilEntryMade({ direction }: { direction: string }): Outcome | undefined {
  // The flag is tested, not the present number of entries: once raised, it stays up until the
  // module is next opened, even if the loop has been emptied since.
  if (direction !== 'next' || QV.Data.Questionnaire.oneLoopingInstance) return undefined;
  // The dialog is not awaited, because the outcome must be returned at once; the empty catch keeps
  // a failed display from becoming an unhandled rejection.
  MessageRepo.display(MessageRepo.Dialog.NO_LOOP_ENTRY).catch(() => {});
  return { preventDefault: true, stopRules: true };
}

/** The one answer of the module that is kept: the subject has been trained. */
function confirmTraining(): void {
  const view = QV.router.view();
  // On another kind of view nothing is stored.
  if (!(view instanceof CompletionView)) return;
  view.questionnaire.addIT({
    question_id: 'TRNCNF1B',
    questionnaire_id: QV.Data.Questionnaire.data.dashboard.get('questionnaire_id'),
    response: '1',
    IG: 'HHTrainingModule',
    IGR: 0,
    IT: 'TRNCNF1B',
  });
}

export default {
  rules: [
    rule('Handheld_Training_Module_Screen_Config', 'DASHBOARD:Open', configureScreens, always),
    rule('HHTrainingModule_Open', 'QUESTIONNAIRE:Open/HHTrainingModule', () => {
      QV.Data.Questionnaire.oneLoopingInstance = false;
    }),
    rule(
      'HHTrainingModule_180_LOOP1_DISPLAYED_RULE',
      'QUESTIONNAIRE:Displayed/HHTrainingModule/HHTrainingModule_180_LOOP1',
      () => getLoop().setHistoricalData(sampleEntries()),
    ),
    rule(
      'HHTrainingModule_180_LOOP2_DISPLAYED_RULE',
      'QUESTIONNAIRE:Displayed/HHTrainingModule/HHTrainingModule_180_LOOP2',
      () => {
        if (getLoop().loopingValuesObj.length > 0) QV.Data.Questionnaire.oneLoopingInstance = true;
      },
    ),
    rule(
      'HHTrainingModule_180_LOOP2_NAV_NEXT',
      'QUESTIONNAIRE:Navigate/HHTrainingModule/HHTrainingModule_180_LOOP2',
      holdUntilEntryMade,
    ),
    rule('HHTrainingModule_Completed', 'QUESTIONNAIRE:Completed/HHTrainingModule', confirmTraining),
  ],
} satisfies StudyDesignFragment;
