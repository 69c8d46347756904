/*
 * Answers the opposite of the scheduling function that scheduleParams.toNegate names, and
 * registers itself as negateSchedule so that configurations and logicScheduling can use it by
 * name. Both an unknown name and an answer of undefined are logged and give false.
 */
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { findSchedulingFunction, type SchedulingFunction } from './schedulingFunction';

const logger = new Logger('TevSchedule:negateSchedule');

/** The opposite of another scheduling function, which gets the same schedule. */
export const negateSchedule: SchedulingFunction = (schedule, completed, view, context, callback) => {
  const name = schedule.get('scheduleParams')?.toNegate;
  const isAvailable = findSchedulingFunction(name);
  if (!isAvailable) {
    logger.error(`toNegate does not name a scheduling function: ${name}`);
    callback(false);
    return;
  }
  isAvailable(schedule, completed, view, context, (answer) => {
    if (answer === undefined) logger.error(`No scheduling function called ${name} exists`);
    // Without the check for undefined, a function that gives no answer would make the schedule
    // available.
    callback(answer !== undefined && !answer);
  });
};

QV.Schedule.schedulingFunctions.negateSchedule = negateSchedule;
