/*
 * Lists the rule sets bound by environment: the handheld's sync rules for the tessivo back end,
 * then those for automation.
 */
import type { LateBindingConfig } from '@/Tev_Core/common/classes/TevLateBindingManager';
import { automationLateBinding_HH } from '@/Tev_Core/common/Dittoscope';
import { Tev_SyncRulesTessivo_HH } from '../rules/syncRules';

const lateBinding: LateBindingConfig[] = [
  { env: { backend: 'tessivo' }, salience: 40, rules: Tev_SyncRulesTessivo_HH },
  ...automationLateBinding_HH,
];

export default { lateBinding };
