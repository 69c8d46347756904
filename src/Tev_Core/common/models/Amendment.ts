import { QV } from '@/application';
import { ModelStorageBase } from '@/core/storage/ModelStorageBase';

/** An amendment of the study that is enabled at the device's site, as the back end reports it. */
export class Amendment extends ModelStorageBase {
  static override schema = {
    KrDom: { type: String, required: true, encrypt: true },
    ID: { type: String, required: true, encrypt: true },
    /** The site's own entry for the amendment. */
    lookupID: { type: String, required: true, encrypt: true },
    enableDT: { type: String, required: false, encrypt: true },
    updateDT: { type: String, required: false, encrypt: true },
    userLogin: { type: String, required: false, encrypt: true },
  };
}

QV.Model.Amendment = Amendment;
