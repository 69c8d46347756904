import type { Rule } from '@/core/rules';
import { syncProcedures } from './syncProcedures';

export const Tev_SyncRulesTessivo_Common: Rule[] = [
  {
    id: 'SyncDataReceived',
    trigger: Object.keys(syncProcedures).map((operation) => `CUSTOMDATASYNC:Received/${operation}`),
    evaluate: true,
    resolve: [{ action: 'saveSyncToCollections' }],
  },
];
