import { ObjectRef } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import { settings } from '@/settings';
import versions from '@/trial/common_study/versions.json';

export default {
  studyVersion: versions.HH_VERSION,
  studyDbVersion: 0,
  enablePartialSync: false,
  enableFullSync: true,
  /** minutes without interaction until the user is signed out */
  sessionTimeout: 60,
  /** minutes before the sign-out at which a warning shows; 0 for none */
  sessionTimeoutAlert: 0,
  /** minutes in which a diary must be finished */
  questionnaireTimeout: 30,
  alarmVolumeConfig: { alarmVolume: 100, vibrate: true, resetDelay: 2 },
  trainerSetupCode: settings.trainerSetupCode,
  trainerSiteUserPassword: settings.trainerSiteUserPassword,
  /** Pixel widths to which the screens are zoomed; unset for no zoom. */
  layout: { mivora: { zoomToPixelWidth: { landscape: undefined, portrait: undefined } } },
  enableByodDetection: true,
  /** Where the record-and-replay tool may run. */
  dittoscopeConfig: {
    enabledIn: { dev: true, staging: true, trainerMode: false },
    accessCode: settings.dittoscopeAccessCode,
    forceRecStartView: true,
  },
  siteRolloutConfig: {
    enable: false,
    syncProcedure: 'Tev_SiteRolloutSyncSQLV1',
    amendmentIDs: ObjectRef({}),
  },
} satisfies StudyDesignFragment;
