export interface SubjectAlarmLimits {
  /** "HH:MM" */
  minAlarmTime: string;
  maxAlarmTime: string;
  /** minutes between two offered times */
  alarmRangeInterval: number;
  alarmOffSubject: boolean;
}

export interface AlarmParams {
  id: number;
  /** "HH:MM", or a range of such times. */
  time: string | { startTimeRange: string; endTimeRange: string };
  repeat?: string;
  reminders?: number;
  /** minutes */
  reminderInterval?: number;
  title?: string;
  message?: string;
  subjectConfig?: SubjectAlarmLimits;
  [parameter: string]: unknown;
}

export interface ScheduleRecord {
  id: string;
  target: { objectType: 'questionnaire' | 'autodial' | (string & {}); id?: string };
  /** Names in the study's phases; absent means every phase. */
  phase?: string[];
  /** Absent means "subject". */
  scheduleRoles?: string[];
  /** A name in `QV.Schedule.schedulingFunctions`. */
  scheduleFunction: string;
  scheduleParams?: any;
  /** A name in `QV.Schedule.alarmFunctions`. */
  alarmFunction?: string;
  alarmParams?: AlarmParams;
  [option: string]: unknown;
}
