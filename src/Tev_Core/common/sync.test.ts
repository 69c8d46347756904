import { beforeEach, describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import '@/coreSettings';
import '@/Errors';
import { COOL } from '@/core/registry';
import { Ruvex } from '@/core/rules';
import { Answer, Answers, Transmission, Transmissions } from '@/core/storage/models';
import { WebService } from '@/core/transmit';
import './actions/customSyncDataRequest';
import './actions/saveSyncToCollections';
import './collections';
import { Amendments } from './collections/Amendments';
import { Amendment } from './models/Amendment';
import { extendTransmitTessivoTev } from './tessivo/extendTransmitTessivoTev';
import { extendWebServiceTessivoTev } from './tessivo/extendWebServiceTessivoTev';
import { Tev_SyncRulesTessivo_Common } from './tessivo/syncRules';

const due = () => localStorage.getItem('NeedToSync_getFullSyncData');
const amendment = (id: string) => `<Amendment KrDom="S1" ID="${id}" lookupID="L${id}"/>`;
const storedIds = async () => (await Amendments.fetchCollection()).pluck('ID');

const transmit = vi.spyOn(WebService.prototype, 'transmit');
const answerWith = (xml: string) => transmit.mockResolvedValue({ res: xml });
const sync = () => Ruvex.trigger('test:sync');

Ruvex.rules.add({
  id: 'test',
  trigger: 'test:sync',
  resolve: [
    { action: 'customSyncDataRequest', data: { webServiceFunction: 'getFullSyncData', activation: true } },
  ],
});
for (const rule of Tev_SyncRulesTessivo_Common) Ruvex.rules.add(rule);

COOL.add('WebService', WebService);
extendWebServiceTessivoTev();
extendTransmitTessivoTev();

beforeEach(async () => {
  localStorage.clear();
  transmit.mockReset();
  QV.environment = { id: 'dev', url: 'http://dev.tessivo.localhost' } as any;
  QV.StudyDesign = { siteRolloutConfig: { syncProcedure: 'P' } } as any;
  await Promise.all([new Amendments().clear(), new Transmissions().clear(), new Answers().clear()]);
});

describe('a custom sync', () => {
  it('asks for the subject and replaces what the answer names', async () => {
    await new Amendment({ KrDom: 'S1', ID: 'old', lookupID: '1' }).save();
    localStorage.setItem('krpt', 'K1');
    localStorage.setItem('NeedToSync_getFullSyncData', 'true');
    answerWith(`<r><Amendments>${amendment('1')}${amendment('2')}</Amendments><Nothing/></r>`);
    await sync();
    const [options, body] = transmit.mock.calls[0];
    expect(options).toEqual({
      type: 'POST',
      uri: 'http://dev.tessivo.localhost/OQAPI/GetDataClin',
      auth: null,
    });
    expect(body).toEqual({
      StoredProc: 'Tev_MVXFullSyncSQLV1',
      Params: ['K1', undefined, expect.any(String), -60_000 * new Date().getTimezoneOffset()],
    });
    expect(await storedIds()).toEqual(['1', '2']);
    expect((await Transmissions.fetchCollection()).length).toBe(0);
    expect(due()).toBeNull();
  });

  it('is due again when the service was away', async () => {
    transmit.mockRejectedValue(new Error('away'));
    await sync();
    expect(due()).toBe('true');
    expect((await Transmissions.fetchCollection()).length).toBe(0);
  });

  it.each([
    ['cannot be read', '<r><Amendments>'],
    [
      'brings a record that cannot be saved',
      `<r><Amendments>${amendment('1')}<Amendment ID="2"/></Amendments></r>`,
    ],
  ])('is due again when its answer %s', async (_case, xml) => {
    answerWith(xml);
    await sync();
    expect(due()).toBe('true');
    expect(await storedIds()).toEqual(xml.endsWith('</r>') ? ['1'] : []);
  });

  it('takes no form that has not been sent', async () => {
    const form = await new Transmission({ method: 'transmitQuestionnaire', params: '{}' }).save();
    await new Answer({ response: '5', dashboardId: 1 }).save();
    answerWith('<r><Transmissions/><Answers/><Amendments/></r>');
    await sync();
    expect((await Transmissions.fetchCollection()).pluck('id')).toEqual([form]);
    expect((await Answers.fetchCollection()).pluck('response')).toEqual(['5']);
    expect(due()).toBe('true');
  });
});

describe('the site of the device', () => {
  it('sends the latest update of its own amendments only', async () => {
    localStorage.setItem('Pellomar_site', '{"krdom":"S1"}');
    for (const [KrDom, updateDT] of [
      ['S1', '2024-01-02T00:00:00Z'],
      ['S2', '2024-03-02T00:00:00Z'],
      ['S1', '2024-02-02T00:00:00Z'],
      ['S1', '2024-02-02T00:00:00.000Z'],
    ]) {
      await new Amendment({ KrDom, ID: '1', lookupID: '1', updateDT }).save();
    }
    transmit.mockRejectedValue(new Error('away'));
    await expect(COOL.new('WebService').getSiteRolloutSyncData({})).resolves.toBeUndefined();
    const { Params } = transmit.mock.calls[0][1] as any;
    expect([Params[0], Params[1], Params[5]]).toEqual(['S1', '', '2024-02-02T00:00:00Z']);
  });

  it('has a country that only a real answer changes', async () => {
    answerWith('DE');
    await COOL.new('WebService').getCountryCode('S1');
    answerWith('');
    await expect(COOL.new('WebService').getCountryCode('S1')).rejects.toBe(
      'No country code could be found for the krdom: S1',
    );
    expect(localStorage.getItem('Tev_SiteLocale')).toBe('DE');
  });
});
