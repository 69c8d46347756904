import type { StudyDesignFragment } from '@/core/StudyDesign';

/** What is due for whom, and when it rings. The dashboard lists the diaries in this order. */
export default {
  schedules: [
    {
      id: 'AutoDial',
      target: { objectType: 'autodial' },
      scheduleFunction: 'checkAlwaysAvailability',
      alarmFunction: 'addAlwaysApplicationLauncher',
      alarmParams: {
        id: 1,
        time: { startTimeRange: '04:00', endTimeRange: '05:00' },
        repeat: 'daily',
      },
    },
    {
      id: 'AddNewUser_Schedule',
      target: { objectType: 'questionnaire', id: 'New_User' },
      scheduleFunction: 'checkAlwaysAvailability',
      scheduleRoles: ['admin', 'site'],
    },
    {
      id: 'HHTrainingModule_Schedule',
      target: { objectType: 'questionnaire', id: 'HHTrainingModule' },
      phase: ['SCREENING'],
      scheduleFunction: 'checkCompletedOnce',
      scheduleRoles: ['subject'],
    },
    {
      id: 'PRTDIARY_Schedule',
      target: { objectType: 'questionnaire', id: 'PRTDIARY' },
      phase: ['TREATMENT'],
      scheduleFunction: 'checkDailyDiary',
      scheduleRoles: ['subject'],
      scheduleParams: { startAvailability: '00:00', endAvailability: '24:00' },
      alarmFunction: 'dailyDiaryAlarm',
      alarmParams: {
        id: 2,
        time: '08:00',
        repeat: 'daily',
        reminders: 3,
        reminderInterval: 15,
        subjectConfig: {
          minAlarmTime: '00:01',
          maxAlarmTime: '23:00',
          alarmRangeInterval: 1,
          alarmOffSubject: false,
        },
      },
    },
  ],
} satisfies StudyDesignFragment;
