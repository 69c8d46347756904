import type Backbone from 'backbone';
import { QV } from '@/application';
import { Logger } from '../log/Logger';
import { COOL } from '../registry';
import { CurrentSubject } from '../session/CurrentSubject';
import { LastDiaries } from '../storage/models/LastDiary';
import type { Subject } from '../storage/models/Subject';
import { Alarm } from './Alarm';
import { ScheduleManager } from './ScheduleManager';

const logger = new Logger('schedule');

/** The study's schedules in configured order. */
export function getScheduleModels(): Backbone.Model[] {
  return QV.StudyDesign.schedules.map((record) => new QV.Model.Schedule(record));
}

function changeTimesOf(schedule: Backbone.Model): string[] {
  const { startAvailability, endAvailability } = schedule.get('scheduleParams') ?? {};
  return [startAvailability, endAvailability].filter(Boolean);
}

/** Answers which diaries are due for whom. */
class ScheduleService {
  readonly manager = new ScheduleManager();
  /** Clock times "HH:MM" at which other diaries may become available, as of the last evaluation. */
  changeTimes: string[] = [];

  /** The subject whose phase counts: the same record that triggers hand to rules. */
  get subject(): Subject | undefined {
    return CurrentSubject.subject;
  }

  set subject(subject: Subject | undefined) {
    CurrentSubject.subject = subject;
  }

  /** The schedules whose diary can be opened now, in configured order. Keeps the alarms in step on the way. */
  async availableDiaries(): Promise<Backbone.Model[]> {
    // Another window may have synced since.
    await CurrentSubject.refresh().catch((error) => logger.error("The subject can't be read again", error));
    const completed = await LastDiaries.fetchCollection();
    const schedules = getScheduleModels();
    const available = await Promise.all(schedules.map((schedule) => this.isAvailable(schedule, completed)));
    // Only now, since a scheduling function may have worked out its own times.
    this.changeTimes = schedules.flatMap(changeTimesOf);
    return schedules.filter(
      (schedule, index) => available[index] && schedule.get('target').objectType === 'questionnaire',
    );
  }

  private isAvailable(schedule: Backbone.Model, completed: Backbone.Collection): Promise<boolean> {
    const { subject } = this;
    return new Promise<boolean>((resolve) => {
      const answer = (available: unknown) => resolve(Boolean(available));
      const phase = subject ? { phase: subject.get('phase') } : undefined;
      this.manager.evaluateSchedule(schedule, phase, completed, { subject }, answer);
    }).catch((error) => {
      logger.error(`Schedule "${schedule.id}" can't be evaluated`, error);
      return false;
    });
  }
}

export const schedule = new ScheduleService();

/** Sets the alarms of every schedule anew, whoever is signed in. */
export async function rescheduleAlarms(): Promise<void> {
  const completed = await LastDiaries.fetchCollection();
  const phase = schedule.subject?.get('phase');
  for (const model of getScheduleModels()) {
    if (!COOL.getClass('Utilities').checkSchedulePlatform(model)) continue;
    const alarm = new Alarm(model);
    if (schedule.manager.isScheduleInPhase(model, phase)) {
      alarm.evaluateAlarm(model, completed, QV.router?.view());
    } else alarm.cancelAlarm();
  }
}

QV.schedule = schedule;
Object.assign(QV.Helpers, { getScheduleModels, rescheduleAlarms });
