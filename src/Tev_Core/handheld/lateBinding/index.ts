import type { LateBindingConfig } from '@/Tev_Core/common/classes/TevLateBindingManager';
import { Tev_SyncRulesTessivo_HH } from '../rules/syncRules';

const lateBinding: LateBindingConfig[] = [
  { env: { backend: 'tessivo' }, salience: 40, rules: Tev_SyncRulesTessivo_HH },
];

export default { lateBinding };
