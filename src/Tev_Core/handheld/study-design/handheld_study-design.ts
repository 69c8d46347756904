import type { StudyDesignFragment } from '@/core/StudyDesign';

/** What holds for a handheld study that says nothing else. */
export default {
  studyVersion: '00.01',
  studyDbVersion: 0,
  enablePartialSync: false,
  enableFullSync: true,
  /** minutes without interaction */
  sessionTimeout: 30,
  /** minutes to finish a diary; 0 for no limit */
  questionnaireTimeout: 0,
  alarmVolumeConfig: { alarmVolume: 100, vibrate: true, resetDelay: 2 },
  /** Measuring devices. The time-outs are in milliseconds. */
  VortiqConfig: {
    disableBluetooth: true,
    apiCallTimeout: 10_000,
    findDevicesTimeout: 60_000,
    getRecordsTimeout: 90_000,
    RX9Plus: {
      timeWindow: {
        windowNumber: 1,
        startHour: 0,
        startMinute: 0,
        endHour: 23,
        endMinute: 59,
        maxNumber: 15,
      },
    },
  },
  raterTrainingConfig: {
    mivora: {
      useRaterTraining: false,
      awsKey: '',
      awsSecretKey: '',
      awsRegion: '',
      awsBucket: '',
      fallBackBaseURL: '',
      rootDirectory: 'rater',
      pages: { default: 'index.html' },
      zipFile: true,
    },
  },
  indicators: [],
} satisfies StudyDesignFragment;
