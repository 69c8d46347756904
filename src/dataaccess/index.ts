import './IndexedDB';
import './WebSQL';

export { DABL } from './DABL';
export type { Entry, IndexedDBStore } from './IndexedDB';
export { RecordSet } from './RecordSet';
export type * from './types';
