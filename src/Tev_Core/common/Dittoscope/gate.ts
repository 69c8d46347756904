/*
 * Decides from the study's configuration and the environment whether the tool may run, and offers
 * the answer to the rules as an expression. The answer is worked out on the first call and kept on
 * `Tev.Automation`, which must therefore exist by then.
 */
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { Ruvex } from '@/core/rules';
import { isTrainer } from '@/core/session/modes';
import { Tev } from '../Tev';

const logger = new Logger('Tev Automation');
const TRAINER = 'trainerMode';

/** Whatever the study's settings say, participants never meet the tool. */
const NEVER_IN = ['production', 'ust'];

function workOutAnswer(): boolean {
  const config = QV.StudyDesign.dittoscopeConfig;
  if (!config) {
    logger.warn('allowTevAutomationUtil: Missing QV.StudyDesign.dittoscopeConfig');
    return false;
  }
  // Trainer mode outranks the environment's id, and an environment without an id is treated as
  // trainer mode too, so `enabledIn.trainerMode` decides both cases.
  const environment = isTrainer() ? TRAINER : (QV.environment?.id ?? TRAINER);
  if (!config.enabledIn) {
    logger.error('allowTevAutomationUtil: Missing QV.StudyDesign.dittoscopeConfig.enabledIn');
    return false;
  }
  if (NEVER_IN.includes(environment)) return false;
  // The own-property check keeps an id that matches an inherited name, such as "constructor", from
  // counting as enabled.
  const isEnabled = Object.hasOwn(config.enabledIn, environment) && Boolean(config.enabledIn[environment]);
  if (isEnabled && environment === TRAINER) {
    logger.error(
      'allowTevAutomationUtil: This build must not be released to production because Dittoscope is enabled in Trainer mode.\n' +
        'Before releasing to production, make sure that QV.StudyDesign.dittoscopeConfig.enabledIn.trainerMode is set to false',
    );
  }
  return isEnabled;
}

/** Whether the tool may run here. The answer holds until the app starts again. */
export function allowTevAutomationUtil(): boolean {
  // A false answer is kept as well, since `??=` fills in just null or undefined. The messages
  // logged on the way are therefore not repeated at each call.
  Tev.Automation.cachedAllowTevAutomation ??= workOutAnswer();
  return Tev.Automation.cachedAllowTevAutomation;
}

export function registerExpressionAllowTevAutomation(): void {
  Ruvex.expression('allowTevAutomation', async () => allowTevAutomationUtil());
}
