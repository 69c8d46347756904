import { QV } from './application';

/** What holds where the study design says nothing. */
QV.CoreSettings = {
  maxUnlockAttempts: 3,
  /** minutes */
  unlockCodeLockoutTime: 5,
  defaultLanguage: 'en',
  defaultLocale: 'US',
  /** seconds */
  transmissionTimeout: 300,
  /** minutes without interaction */
  sessionTimeout: 30,
  sessionTimeoutAlert: 25,
  /** fraction of the device volume */
  sessionTimeoutAlertSoundVolume: 1,
  /** milliseconds */
  timeZoneChangeRestartCountdown: 15000,
};
