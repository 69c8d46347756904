/*
 * Builds the view of a diary for the current subject, runs the rules for its opening, and only
 * then starts its timeout and displays it. A shared promise keeps openings from overlapping.
 */
import type Backbone from 'backbone';
import { QV } from '@/application';
import { Banner } from '../messages/Banner';
import { COOL } from '../registry';
import { fireTrigger } from '../rules';
import { CurrentSubject, isScreenshotMode } from '../session';
import { router } from '../views/router';
import type { QuestionnaireView } from './QuestionnaireView';
import './QuestionnaireView';

let opening: Promise<void> | undefined;

/** Opens a diary, for the subject of this device. Asked for again meanwhile, it opens once. */
export function openQuestionnaire(id: string, schedule?: Backbone.Model): Promise<void> {
  // Cleared after a failure too, so the next call opens afresh instead of getting the old
  // rejection.
  opening ??= open(id, schedule).finally(() => {
    opening = undefined;
  });
  return opening;
}

async function open(id: string, schedule?: Backbone.Model): Promise<void> {
  const subject = await CurrentSubject.getSubject();
  if (!subject && !isScreenshotMode())
    throw new Error('Without a participant the form would belong to nobody');
  const view: QuestionnaireView = COOL.new('QuestionnaireView', { id, schedule, subject });
  // Set before the trigger, so the view can already be found here while the rules run.
  QV.Data.Questionnaire = view;
  await fireTrigger(`QUESTIONNAIRE:Open/${id}`, {}, view);
  view.startTimeOut();
  Banner.closeLasting();
  await router.display(view);
}
