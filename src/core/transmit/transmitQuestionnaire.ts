import { QV } from '@/application';
import { Logger } from '../log/Logger';
import { isTrainer } from '../session/modes';
import { answersOf } from '../storage/forms';
import { Dashboard } from '../storage/models/Dashboard';
import type { Transmissions } from '../storage/models/Transmission';
import type { TransmissionRecord } from './types';
import { webService } from './WebService';

const logger = new Logger('transmitQuestionnaire');

/**
 * Sends a stored form with its answers. The queue's record goes first and only after the service has confirmed
 * the form, so that whatever interrupts this leaves either a form to send again or one that has arrived.
 */
export async function transmitQuestionnaire(this: Transmissions, item: TransmissionRecord): Promise<void> {
  const { dashboardId, sigId } = JSON.parse(item.params);
  const form = await new Dashboard({ id: dashboardId }).fetch();
  const answers = await answersOf(form);
  // A trainer's forms lead nowhere.
  if (!isTrainer()) {
    await webService().sendForm({
      formId: sigId || form.get('sig_id'),
      form: form.toJSON(),
      answers: answers.toJSON(),
    });
  }
  await this.destroy(item.id);
  try {
    await Promise.all([form, ...answers.models].map((record) => record.destroy()));
  } catch (failure) {
    logger.warn(`Form ${dashboardId} has arrived but is still stored`, failure);
  }
}

QV.Transmit.transmitQuestionnaire = transmitQuestionnaire;
