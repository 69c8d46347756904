/*
 * Replaces the core helper for moving to a screen by one that checks the view and the screen id
 * first. A good request puts the screen on the stack and displays it; a bad one is logged and
 * rejected with the stack untouched.
 */
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { BaseQuestionnaireView } from '@/core/questionnaire/BaseQuestionnaireView';
import { BranchHelpers } from '@/core/questionnaire/BranchHelpers';

const logger = new Logger('Tev_BranchHelpers');

/** Shows another screen of the open questionnaire. It starts after the handler that asks for it has returned. */
export async function navigateToScreen(screenId: string): Promise<unknown> {
  // Read before the wait, so the view that was open at the time of the call is the one that is
  // used.
  const view = QV.router.view();
  await null;
  const isQuestionnaire = view instanceof BaseQuestionnaireView;
  if (isQuestionnaire && view.data.screens.some(({ id }) => id === screenId)) {
    view.screenStack.push(screenId);
    return view.displayScreen(screenId);
  }
  // The log tells the two causes apart; the error thrown below is the same for both.
  logger.error(
    isQuestionnaire
      ? `navigateToScreen was handed the screenID ${screenId}, which does not exist in this questionnaire`
      : 'navigateToScreen was called in a view that is not extended from BaseQuestionnaireView.',
  );
  throw new Error(`attempt to navigate to screen ${screenId} failed`);
}

BranchHelpers.navigateToScreen = navigateToScreen;
