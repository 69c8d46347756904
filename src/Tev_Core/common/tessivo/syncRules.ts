import type { Rule } from '@/core/rules';

export const Tev_SyncRulesTessivo_Common: Rule[] = [
  {
    id: 'SyncDataReceived',
    trigger: ['CUSTOMDATASYNC:Received/getFullSyncData', 'CUSTOMDATASYNC:Received/getPartialSyncData'],
    evaluate: true,
    resolve: [{ action: 'saveSyncToCollections' }],
  },
];
