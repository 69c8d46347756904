/*
 * On received site rollout data, saves it and then adds the pending DUAs, if
 * receivedUpdatedAmendments holds and tevIsWeb doesn't.
 */
import type { StudyDesignFragment } from '@/core/StudyDesign';

export default {
  rules: [
    {
      id: 'SiteRolloutSyncDataReceived',
      trigger: 'CUSTOMDATASYNC:Received/getSiteRolloutSyncData',
      evaluate: ['AND', 'receivedUpdatedAmendments', '!tevIsWeb'],
      resolve: [{ action: 'saveSyncToCollections' }, { action: 'AddPendingDUAAllPatients' }],
    },
  ],
} satisfies StudyDesignFragment;
