import './IndexedDB';
import './WebSQL';

export { DABL } from './DABL';
export type { Entry, IndexedDBStore, Removal } from './IndexedDB';
export { RecordSet } from './RecordSet';
export type * from './types';
