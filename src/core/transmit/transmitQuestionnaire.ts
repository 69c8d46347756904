import { QV } from '@/application';
import { isTrainer } from '../session/modes';
import { answersOf, removeForm } from '../storage/forms';
import { Dashboard } from '../storage/models/Dashboard';
import type { Transmissions } from '../storage/models/Transmission';
import type { TransmissionRecord } from './types';
import { webService } from './WebService';

/**
 * Sends a stored form with its answers. All of them leave the device together, and only after the service has
 * confirmed the form. What interrupts this leaves a form to send again, which the service keeps once.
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
  await removeForm(item.id, form, answers.pluck('id'));
  this.remove(item.id as any);
}

QV.Transmit.transmitQuestionnaire = transmitQuestionnaire;
