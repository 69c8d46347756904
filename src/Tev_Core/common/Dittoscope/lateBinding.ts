/*
 * Builds the configurations through which the late binding brings in the tool's rules, templates
 * and messages, one for each entry of `environments`. The common list also registers the
 * `allowTevAutomation` expression. The HH list adds its own rules and templates at a lower
 * salience and carries neither messages nor that registration.
 */
import type { LateBindingConfig } from '../classes/TevLateBindingManager';
import { registerExpressionAllowTevAutomation } from './gate';
import { automationMessages_Common } from './messages';
import { automationRules_Common, automationRules_HH } from './rules';
import { automationTemplates_Common, automationTemplates_HH } from './templates';

/** Where the tool is loaded at all; the gate then decides whether it comes up. */
const environments: Array<LateBindingConfig['env']> = [
  { id: 'dev', backend: 'tessivo' },
  { id: 'staging', backend: 'tessivo' },
  { backend: 'trainerMode' },
];

export const automationLateBinding_Common: LateBindingConfig[] = environments.map((env) => ({
  env,
  salience: 45,
  rules: automationRules_Common,
  templates: automationTemplates_Common,
  messages: automationMessages_Common,
  execute: registerExpressionAllowTevAutomation,
}));

export const automationLateBinding_HH: LateBindingConfig[] = environments.map((env) => ({
  env,
  salience: 35,
  rules: automationRules_HH,
  templates: automationTemplates_HH,
}));
