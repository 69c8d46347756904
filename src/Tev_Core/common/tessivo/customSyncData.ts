import { inTurn } from '@/core/inTurn';
import { Logger } from '@/core/log/Logger';
import { COOL } from '@/core/registry';
import { Ruvex } from '@/core/rules';
import { latestChanges } from '@/core/storage';
import type { TransmissionRecord } from '@/core/transmit/types';
import { deferredSync } from '../deferredSync';
import { syncProcedures } from './syncProcedures';

const logger = new Logger('customSyncData');

/** Sends a queued sync request; its record goes once the rules have taken in the answer. */
export async function customSyncData(
  this: { destroy(id: number): Promise<unknown> },
  { id, params }: TransmissionRecord,
): Promise<void> {
  const request = JSON.parse(params);
  const { webServiceFunction } = request;
  // Only these are repeated by the dashboard when they are marked as due.
  const isRepeated = webServiceFunction in syncProcedures;
  const before = await latestChanges();
  let input: string | undefined;
  try {
    input = (await COOL.new('WebService')[webServiceFunction](request))?.res;
  } catch (error) {
    // Without this mark nothing would remember that the data never came.
    if (isRepeated) deferredSync.set(webServiceFunction);
    await this.destroy(id);
    throw error;
  }
  const takeIn = async (): Promise<void> => {
    // The answer knows nothing of what was entered while it was on its way, and would undo it.
    if (isRepeated && (await latestChanges()) !== before) deferredSync.set(webServiceFunction);
    else await Ruvex.trigger(`CUSTOMDATASYNC:Received/${webServiceFunction}`, { input, webServiceFunction });
  };
  try {
    if (input) await inTurn(takeIn);
    await this.destroy(id);
  } catch (error) {
    logger.error('Error destroying transmission', ...(error ? [error] : []));
    throw error;
  }
}
