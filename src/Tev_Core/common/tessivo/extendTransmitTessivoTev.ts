import { QV } from '@/application';
import { COOL } from '@/core/registry';
import { customSyncData } from './customSyncData';

/** Lets the queue send custom syncs. */
export function extendTransmitTessivoTev(): void {
  QV.Transmit = { ...QV.Transmit, customSyncData };
  COOL.service('Transmit', QV.Transmit);
}
