import './schedulingFunctions';

export { Alarm } from './Alarm';
export { AlarmManager } from './AlarmManager';
export { nextAvailabilityChange } from './clockTimes';
export { ScheduleManager } from './ScheduleManager';
export { getScheduleModels, rescheduleAlarms, schedule } from './schedule';
export { callAt } from './timer';
export type * from './types';
