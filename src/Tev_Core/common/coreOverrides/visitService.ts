/*
 * Wraps `createEventAtEntryVariables` so that a completed visit form also triggers a rules event.
 * The original runs first, and its result is returned after the trigger settles, even if that
 * rejects.
 */
import { Logger } from '@/core/log/Logger';
import { Ruvex } from '@/core/rules';
import { type VisitEntry, VisitService } from '@/core/VisitService';
import { visitForms } from '../visitForms';

const logger = new Logger('VisitServiceOverrides');
/**
 * Taken before the assignment below, since the wrapper would otherwise call itself.
 */
const original = VisitService.createEventAtEntryVariables;

/** Visit forms are complete without a questionnaire view, so this tells the rules about it. */
VisitService.createEventAtEntryVariables = async function (entry: VisitEntry) {
  const result = await original.call(this, entry);
  const { questionnaireId: questionnaire, subject, dashboardId } = entry;
  if (!visitForms.includes(questionnaire)) return result;
  logger.info('Visit On Completed Trigger');
  await Ruvex.trigger(`Tev:P_VISIT_QUESTIONNAIRE:Completed/${questionnaire}`, {
    questionnaire,
    subject,
    dashboardId,
  }).catch((error) => logger.error(`Failed to trigger questionniare completed for ${questionnaire}`, error));
  return result;
};
