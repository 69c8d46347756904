/*
 * Cancels and deletes the repeating alarms, then has the app schedule its alarms again. One-time
 * alarms are left alone.
 */
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { AlarmManager } from '@/core/schedule/AlarmManager';

const logger = new Logger('TimeTravel');

async function cancelRepeatingAlarms(): Promise<void> {
  try {
    const alarms = await QV.Collection.ActiveAlarms.fetchCollection();
    // Goes through a copy, because destroying a model takes it out of its collection, and the loop
    // would then skip the one after it.
    for (const alarm of [...alarms.models]) {
      const repeat = alarm.get('repeat');
      if (!repeat || repeat === 'once') continue;
      await AlarmManager.cancelAlarm(alarm.get('id'));
      await new Promise((resolve, reject) => {
        alarm.destroy({ success: resolve, error: reject });
      });
    }
  } catch (error) {
    // The error ends here, so the rescheduling still runs after a failed cancellation.
    logger.error('Error rescheduling alarms', error);
  }
}

/** After a jump of the clock the device's alarms are set anew, in the native shell only. */
export function retimeAlarms(failure: string): void {
  const retime = async () => {
    try {
      await cancelRepeatingAlarms();
      await QV.Helpers.rescheduleAlarms();
    } catch (error) {
      logger.error(failure, error);
    }
  };
  QV.Wrapper.exec({ execWhenWrapped: () => void retime() });
}
