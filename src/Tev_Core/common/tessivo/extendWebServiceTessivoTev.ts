import { QV } from '@/application';
import '@/core/dates';
import { Logger } from '@/core/log/Logger';
import { type AnyClass, COOL } from '@/core/registry';
import { CurrentSubject } from '@/core/session/CurrentSubject';
import { isKelvane, isMivora } from '@/core/session/modes';
import { storedSite } from '@/core/session/storedSite';
import { deferredSync } from '../deferredSync';
import { getCollection } from '../utilities/CollectionModelUtils';
import { isTrainer } from '../utilities/deviceStatusUtils';
import { syncProcedures } from './syncProcedures';

const SYNC_PATH = '/OQAPI/GetDataClin';
const COUNTRY_PATH = '/OQAPI/getDataClin';

interface SyncParams {
  auth?: string | null;
  krpt?: string;
  [parameter: string]: unknown;
}

interface Answer {
  res: string;
}

function timeParams(): [stamp: string, offset: number] {
  const now = new Date();
  return [now.ISOStamp(), now.getOffset()];
}

/** Where a device belongs: the key of its site, and its own id. */
interface Place {
  krDom?: string;
  deviceId?: string | null;
}

async function placeOfTablet(): Promise<Place> {
  const sites = await getCollection('Sites');
  return { krDom: sites.at(0)?.get('site_id'), deviceId: localStorage.getItem('Pellomar_deviceId') };
}

async function placeOfHandheld(): Promise<Place> {
  const subject = await CurrentSubject.getSubject();
  return { krDom: storedSite().krdom, deviceId: subject?.get('device_id') };
}

/** The latest update of a site's amendments; of equal ones the first. */
async function lastUpdate(krDom: string): Promise<string | undefined> {
  const amendments = await getCollection('Amendments');
  const updates: string[] = amendments
    .filter((amendment: any) => amendment.get('KrDom') === krDom)
    .map((amendment: any) => amendment.get('updateDT'))
    .filter(Boolean);
  return updates.reduce<string | undefined>(
    (latest, update) => (latest && !(new Date(update) > new Date(latest)) ? latest : update),
    undefined,
  );
}

/** Adds the study's own requests to whatever class is the web service now. */
export function extendWebServiceTessivoTev(): void {
  class TevWebServiceTessivo extends COOL.getClass<AnyClass>('WebService') {
    /** Asks the back end for the country of a site, and keeps it for the language selection. */
    async getCountryCode(siteDom: string): Promise<string> {
      const options = { type: 'POST', uri: this.buildUri(COUNTRY_PATH) };
      const { res }: Answer = await this.transmit(options, {
        StoredProc: 'RZ_GetCountryCodeByKrDom',
        Params: [siteDom],
      });
      if (!res) throw `No country code could be found for the krdom: ${siteDom}`;
      localStorage.setItem('Tev_SiteLocale', res);
      return res;
    }

    async getHandheldSyncData(procedureName: string, params: SyncParams): Promise<Answer> {
      const subject = await CurrentSubject.getSubject();
      return this.runProcedure(params, procedureName, [
        params.krpt || localStorage.getItem('krpt'),
        subject?.get('device_id'),
        ...timeParams(),
      ]);
    }

    async getTabletSyncData(procedureName: string, params: SyncParams): Promise<Answer> {
      const { krDom, deviceId } = await placeOfTablet();
      if (!krDom) {
        new Logger('getTabletSyncData').error(
          'Unable to determine site id from Sites collection, rejecting promise',
        );
        return Promise.reject();
      }
      return this.runProcedure(params, procedureName, [krDom, deviceId, ...timeParams()]);
    }

    getFullSyncData(params: SyncParams): Promise<Answer | ''> {
      return this.sync('getFullSyncData', params);
    }

    getPartialSyncData(params: SyncParams): Promise<Answer | ''> {
      return this.sync('getPartialSyncData', params);
    }

    /** A failed call gives nothing, like an empty answer. */
    async getSiteRolloutSyncData(params: SyncParams): Promise<Answer | undefined> {
      const logger = new Logger('getSiteRolloutSyncData');
      const { krDom, deviceId } = await (isKelvane() ? placeOfTablet() : placeOfHandheld());
      if (!krDom) {
        logger.error('Failed to lookup krDom.');
        return Promise.reject();
      }
      // When not all of the last answer could be stored, the back end must not take it for known.
      const updated = deferredSync.isSet('getSiteRolloutSyncData') ? undefined : await lastUpdate(krDom);
      const { syncProcedure } = QV.StudyDesign.siteRolloutConfig;
      const forceUpdate = undefined;
      try {
        return await this.runProcedure(params, syncProcedure, [
          krDom,
          deviceId || '',
          forceUpdate,
          ...timeParams(),
          updated,
        ]);
      } catch (error) {
        logger.error('Failed to transmit getSiteRolloutSyncData', error);
        return undefined;
      }
    }

    private async sync(operation: string, params: SyncParams): Promise<Answer | ''> {
      const { kind, handheld, tablet } = syncProcedures[operation];
      if (isTrainer()) return '';
      if (isKelvane()) return this.getTabletSyncData(tablet, params);
      if (isMivora()) return this.getHandheldSyncData(handheld, params);
      new Logger(operation).error(`Device does not support Tev ${kind} sync, rejecting promise`);
      return Promise.reject();
    }

    private runProcedure(params: SyncParams, StoredProc: string, Params: unknown[]): Promise<Answer> {
      const options = { type: 'POST', uri: this.buildUri(SYNC_PATH), auth: params.auth ?? null };
      return this.transmit(options, { StoredProc, Params });
    }
  }

  COOL.add('WebService', TevWebServiceTessivo);
}
