import { BaseTevEngine } from '@/Tev_Core/common/engines/BaseTevEngine';
import type { LoopingStorageEngine } from '@/Tev_Core/common/engines/LoopingStorageEngine';

/** The item group of the practice loop, by which its engine is found. */
const LOOP = 'HH_Looping_1';

/** The engine that holds the practice loop's entries, made when there is none yet. */
export const getLoop = (): LoopingStorageEngine =>
  BaseTevEngine.getInstance<LoopingStorageEngine>('LoopingStorageEngine', LOOP)!;

export const forgetLoop = (): boolean => BaseTevEngine.deleteInstance(LOOP);
