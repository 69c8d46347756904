import type Backbone from 'backbone';
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { AlarmManager } from '@/core/schedule/AlarmManager';
import type { AlarmParams } from '@/core/schedule/types';
import { getStrings } from '@/core/text';
import { getCollection } from '@/Tev_Core/common/utilities/CollectionModelUtils';
import { daysUntilDue, isDiaryDay } from '../schedules/diaryPeriod';

const logger = new Logger('Alarm Trigger');

/** Lets the evaluation of all schedules finish first. */
const DELAY = 500;

/** The alarm sounds this many seconds after its minute. */
const SECONDS = 3;

/** The day on which the diary is due next and the one after it, as far as its period reaches. */
function nextDueDays(diary: string, completedDiaries: Backbone.Collection, now: Date): Date[] {
  const next = daysUntilDue(diary, completedDiaries, now);
  if (next > 0) logger.info('Diary done today, pushing to tomorrow');
  return [next, next + 1]
    .filter((daysAhead) => isDiaryDay(completedDiaries, now, daysAhead))
    .map((daysAhead) => new Date(now.getFullYear(), now.getMonth(), now.getDate() + daysAhead));
}

/** The alarm and its reminders on one day. Invalid dates when the time can't be read. */
function alarmTimes(day: Date, time: string, { reminders = 0, reminderInterval = 0 }: AlarmParams): Date[] {
  const [hours, minutes] = time.split(':').map(Number);
  const start = new Date(day.getTime());
  start.setHours(hours, minutes, SECONDS, 0);
  return Array.from({ length: reminders + 1 }, (_, index) => {
    const reminder = new Date(start.getTime());
    reminder.setMinutes(reminder.getMinutes() + index * reminderInterval);
    return reminder;
  });
}

async function resetAlarms(
  schedule: Backbone.Model,
  alarmParams: AlarmParams,
  completedDiaries: Backbone.Collection,
  now: Date,
): Promise<void> {
  const { id, reminders = 0, repeat, title = 'APPLICATION_HEADER', message = 'NEXT_ACTION' } = alarmParams;
  const ids: number[] = QV.Wrapper.Utils.generateIds(id, reminders + 1);
  await Promise.all(ids.map((alarmId) => AlarmManager.cancelAlarm(alarmId)));

  const texts = await getStrings({ title, message });
  const chosen: Backbone.Collection = await getCollection('SubjectAlarms');
  const time = chosen.find((alarm) => alarm.get('id') === id)?.get('time') ?? alarmParams.time;

  const ahead = nextDueDays(schedule.get('target').id, completedDiaries, now)
    .map((day) => alarmTimes(day, time, alarmParams).filter((date) => date.getTime() > now.getTime()))
    .find((times) => times.length > 0);
  await Promise.all(
    (ahead ?? []).map((date, index) => {
      logger.info(`Setting a diary alarm at: ${date}`);
      return AlarmManager.addAlarm(
        ids[index],
        date,
        texts.title,
        texts.message,
        repeat,
        schedule.get('id'),
        QV.StudyDesign.alarmVolumeConfig,
      );
    }),
  );
}

/** Sets the reminders of a daily diary anew: today's that are still ahead, or else tomorrow's. */
function dailyDiaryAlarm(
  schedule: Backbone.Model,
  alarmParams: AlarmParams,
  completedQuestionnaires: Backbone.Collection,
): void {
  const now = new Date();
  setTimeout(() => {
    resetAlarms(schedule, alarmParams, completedQuestionnaires, now).catch((error) =>
      logger.error('The diary has no alarm', error),
    );
  }, DELAY);
}

QV.Schedule.alarmFunctions.dailyDiaryAlarm = dailyDiaryAlarm;
