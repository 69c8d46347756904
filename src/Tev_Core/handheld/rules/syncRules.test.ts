/*
 * Runs the handheld's sync and country rules against a web service whose `transmit` is a mock. The
 * rules are added once for the whole run, while storage, queue, study design and service are set
 * anew before each test. Each test fires the triggers the app would fire and then looks at the
 * procedures asked for or the country stored. The tessivo extensions are applied within the tests,
 * since one test needs the service without them.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import '@/coreSettings';
import '@/Errors';
import { COOL } from '@/core/registry';
import { Ruvex } from '@/core/rules';
import { Transmission, Transmissions, User } from '@/core/storage/models';
import { WebService } from '@/core/transmit';
import '@/Tev_Core/common/actions';
import '@/Tev_Core/common/expressions';
import { extendTransmitTessivoTev } from '@/Tev_Core/common/tessivo/extendTransmitTessivoTev';
import { extendWebServiceTessivoTev } from '@/Tev_Core/common/tessivo/extendWebServiceTessivoTev';
import { Tev_SyncRulesTessivo_Common } from '@/Tev_Core/common/tessivo/syncRules';
import countryCode from './getCountryCode';
import { Tev_SyncRulesTessivo_HH } from './syncRules';

const transmit = vi.spyOn(WebService.prototype, 'transmit');
/**
 * The name of the stored procedure in the request body tells which sync was asked for.
 */
const procedures = () => transmit.mock.calls.map(([, body]) => (body as any).StoredProc);

for (const rule of [...Tev_SyncRulesTessivo_Common, ...Tev_SyncRulesTessivo_HH, ...countryCode.rules]) {
  Ruvex.rules.add(rule);
}
for (const name of ['isOnline', 'isStudyOnline']) Ruvex.expression(name, async () => true);
for (const name of ['displayMessage', 'removeMessage', 'transmitAll', 'transmitLogs']) {
  Ruvex.action(name, () => {});
}

beforeEach(async () => {
  localStorage.clear();
  // The reset also drops answers that a test queued but did not use up.
  transmit.mockReset().mockResolvedValue({ res: '<r/>' });
  QV.environment = { url: 'http://dev.tessivo.localhost' } as any;
  QV.StudyDesign = { enableFullSync: true, enablePartialSync: false } as any;
  // Puts the plain service back, which the test of a back end without countries relies on.
  COOL.add('WebService', WebService);
  await new Transmissions().clear();
});

describe('the full sync', () => {
  beforeEach(() => {
    extendWebServiceTessivoTev();
    extendTransmitTessivoTev();
  });

  it('that failed at activation is made up for when the dashboard opens', async () => {
    transmit.mockRejectedValueOnce(new Error('away'));
    await Ruvex.trigger('INSTALL:ModelsInstalled');
    await Ruvex.trigger('DASHBOARD:Open');
    await Ruvex.trigger('DASHBOARD:Open');
    // One request is the failed one at activation, the other that of the first dashboard; the
    // second dashboard finds nothing due.
    expect(procedures()).toEqual(['Tev_MVXFullSyncSQLV1', 'Tev_MVXFullSyncSQLV1']);
  });

  it('covers no diary that was opened while the service was asked, and stays due', async () => {
    localStorage.setItem('NeedToSync_getFullSyncData', 'true');
    // An element outside the document stands for a dashboard that has been left, so `isStillShown`
    // fails and the mark stays.
    const dashboard = { el: document.createElement('div') };
    await Ruvex.trigger('DASHBOARD:Open', {}, dashboard);
    expect(procedures()).toEqual([]);
    document.body.append(dashboard.el);
    await Ruvex.trigger('DASHBOARD:Open', {}, dashboard);
    expect(procedures()).toEqual(['Tev_MVXFullSyncSQLV1']);
  });

  it('waits until the queued reports are sent', async () => {
    const report = new Transmission({ method: 'transmitQuestionnaire' });
    await report.save();
    // With a report in the queue, the sync is only marked as due; it is made up for when the queue
    // is empty.
    await Ruvex.trigger('TOOLBOX:Transmit');
    await Ruvex.trigger('DASHBOARD:Open');
    expect(procedures()).toEqual([]);
    await report.destroy();
    await Ruvex.trigger('DASHBOARD:Open');
    expect(procedures()).toEqual(['Tev_MVXFullSyncSQLV1']);
  });
});

describe('the country of the site', () => {
  it('stays as it is where the back end knows no countries', async () => {
    localStorage.setItem('krpt', 'K1');
    localStorage.setItem('Tev_SiteLocale', 'DE');
    await Ruvex.trigger('NAVIGATE:application/login');
    expect(localStorage.getItem('Tev_SiteLocale')).toBe('DE');
    expect(transmit).not.toHaveBeenCalled();
  });

  it('holds nobody up at sign-in when the service is slow', async () => {
    vi.useFakeTimers();
    extendWebServiceTessivoTev();
    localStorage.setItem('krpt', 'K1');
    transmit.mockReturnValue(new Promise(() => {}));
    const navigation = Ruvex.trigger('NAVIGATE:application/login');
    // No country is stored, so sign-in waits for the service, but for no more than these three
    // seconds.
    await vi.advanceTimersByTimeAsync(3000);
    vi.useRealTimers();
    await navigation;
    // The request for the site never answers, so the one for the country does not follow.
    expect(transmit).toHaveBeenCalledOnce();
  });

  it('is asked for behind the screen where one is known', async () => {
    extendWebServiceTessivoTev();
    localStorage.setItem('krpt', 'K1');
    localStorage.setItem('Tev_SiteLocale', 'DE');
    let answer!: (value: any) => void;
    transmit.mockResolvedValueOnce({ res: { krdom: 'SITE' } });
    // The second request, for the country, stays open until the test answers it. Navigation has to
    // end before that, as a country is already stored.
    transmit.mockReturnValueOnce(
      new Promise((resolve) => {
        answer = resolve;
      }),
    );
    await Ruvex.trigger('NAVIGATE:application/login');
    await vi.waitFor(() => expect(answer).toBeDefined());
    answer({ res: 'AT' });
    await vi.waitFor(() => expect(localStorage.getItem('Tev_SiteLocale')).toBe('AT'));
  });

  it("is that of the subject's language for a trainer", async () => {
    localStorage.setItem('trainer', 'false');
    await new User({ username: 'Patient', role: 'subject', language: 'de-AT' }).save();
    await Ruvex.trigger('NAVIGATE:application/login');
    // The region of the language de-AT becomes the country.
    expect(localStorage.getItem('Tev_SiteLocale')).toBe('AT');
  });
});
