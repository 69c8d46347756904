import { ModelStorageBase } from '@/core/storage/ModelStorageBase';

/** The base of every model that a study stores: the encryption policy is enforced where all derive from it. */
export class Tev_BaseModel extends ModelStorageBase {}
