import { Logger } from '@/core/log/Logger';
import type { Rule } from '@/core/rules';
import { Tev } from '../Tev';
import { AutomationController } from './AutomationController';
import { StateManager } from './storage/StateManager';

const logger = new Logger('automationRules_Common');

/** The mark that obfuscation leaves on class names, by which the tool tells views apart. */
const OBFUSCATED = '_0x';

async function startTool(): Promise<void> {
  if (AutomationController.name.includes(OBFUSCATED)) {
    logger.error('Dittoscope is currently unsupported in obfuscated builds.');
    Tev.Automation.cachedAllowTevAutomation = false;
    return;
  }
  if (Tev.Automation.isInitialised) return;
  const controller = new AutomationController();
  Tev.Automation = controller;
  await controller.init();
}

/** The tool comes up with the first sign-in screen and stays until the app ends. */
export const automationRules_Common: Rule[] = [
  {
    id: 'tevAutomationSetup',
    trigger: 'LOGIN:Rendered',
    evaluate: ['AND', 'allowTevAutomation', '!isScreenshot'],
    resolve: [{ action: startTool }],
  },
];

/** Testers can always go back to the moment at which the device was activated. */
export const automationRules_HH: Rule[] = [
  {
    id: 'AutomationPostActivationAutoSaveState',
    trigger: 'INSTALL:ModelsInstalled',
    evaluate: 'allowTevAutomation',
    resolve: [{ action: () => new StateManager().Backup(StateManager.autosaveStateName) }],
  },
];
