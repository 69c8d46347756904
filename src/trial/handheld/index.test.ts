/*
 * Pins what comes out when the defaults, the common study and the handheld study are merged, so
 * that a change in one group that alters the result shows here. The first group of tests reads the
 * merged design that is built on import, and its time zone test also installs that design and
 * fakes the zone of the device. The second looks at how the assets meet the core: rules, dynamic
 * texts and collections. The expected values are literal, so a deliberate change to the study has
 * to be made here too.
 */
import { describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import type { Rule } from '@/core/rules';
import '@/coreSettings';
import { RuleSet } from '@/core/rules/Ruvex';
import { storeTimeZone, timeZoneCode } from '@/core/session/timeZones';
import { dynamicText } from '@/core/text';
import { assets } from '.';

const design = assets.studyDesign;
const ids = (records: Array<{ id: string }>) => records.map(({ id }) => id);

describe('the merged study design', () => {
  it('takes wrapped values whole and joins plain lists', () => {
    // Had such a value been merged with an earlier one, leftover entries would stand beside these,
    // and toEqual would refuse them.
    expect(design.studyPhase).toEqual({ SCREENING: 100, TREATMENT: 300, TERMINATION: 999 });
    expect(design.studyProtocol).toEqual({ defaultProtocol: 1, protocolList: { 1: '5291-0006' } });
    expect(design.kelvane.loginRoles).toEqual(['admin', 'site']);
    // Joined lists keep repeated names: Chrome and Edge appear twice, as nothing is dropped or
    // replaced on the way.
    expect(design.supportedBrowsers.map(({ name }: any) => name)).toEqual([
      'Chrome',
      'Edge',
      'Chrome',
      'Edge',
    ]);
    expect(design.affidavits).toHaveLength(22);
    expect(design.securityQuestions.filter(({ display }) => display).map(({ key }) => key)).toEqual([
      0, 2, 4, 6, 8,
    ]);
  });

  it('lets the study decide over the defaults', () => {
    expect(design).toMatchObject({
      clientName: 'Velmarch',
      askSecurityQuestion: false,
      maxUnlockAttempts: 3,
      Tev_CoreVersion: '281.10.0',
      defaultPasswordFormat: { min: 4, max: 8, numeric: 4, allowRepeating: true },
    });
    // Each pattern has to accept four digits, and none may accept nine, which is one more than the
    // maximum of 8.
    expect(design.defaultPasswordFormat.custom!.every((pattern) => pattern.test('1234'))).toBe(true);
    expect(design.defaultPasswordFormat.custom!.some((pattern) => pattern.test('123456789'))).toBe(false);
    expect(ids(design.roles)).toEqual(['subject', 'site', 'admin']);
    expect(design.roles[0].defaultAffidavit).toBe('P_CheckBoxAffidavit');
  });

  it('lets the handheld study decide over both', () => {
    expect(design).toMatchObject({ studyVersion: '01.11', sessionTimeout: 60, questionnaireTimeout: 30 });
    expect(ids(design.toolboxConfig)).toEqual([
      'set-alarms',
      'change-password',
      'change-secret-question',
      'set-time-zone',
    ]);
    expect(design.toolboxConfig[0].toolboxRole).toContain('admin');
    // One list for each role, in the order subject, site, admin.
    expect(design.roles.map(({ addPermissionsList }) => addPermissionsList)).toEqual([
      ['ALL'],
      ['site'],
      ['site'],
    ]);
    expect(ids(design.questionnaires)).toEqual(expect.arrayContaining(['HHTrainingModule', 'PRTDIARY']));
  });

  it('knows the languages of each site', () => {
    expect(Object.keys(design.sitelanguagelist)).toHaveLength(50);
    expect(design.sitelanguagelist).toMatchObject({
      default: ['en-US'],
      DE: ['en-US', 'de-DE'],
      IN: ['en-US', 'ta-IN', 'pa-IN', 'kn-IN', 'hi-IN', 'gu-IN', 'bn-IN'],
    });
    const { languages } = design.languageConfig;
    // A language is offered to a country only if it is active and also names that country among
    // its display locales.
    const offered = (country: string) =>
      ids(languages.filter(({ active, displayLocales }) => active && displayLocales.includes(country)));
    expect(offered('BE')).toEqual(['nl-BE', 'fr-BE', 'de-BE']);
    expect(languages.filter(({ siteFacing }) => siteFacing).map(({ id }) => id)).toEqual(['en-US', 'ja-JP']);
    expect(languages.find(({ id }) => id === 'ru-MD')).toMatchObject({ mappedFrom: 'ru-RU', active: false });
    expect(languages.find(({ id }) => id === 'ko-KR')!.overrideDateConfigs!.dateFormat).toBe('%Y-%m-%d');
  });

  it('gives each time zone the code that the portal knows', () => {
    // If a zone were listed twice, the later code would silently win here, which is why repeats
    // are looked for separately below.
    const codes = (platform: 'web' | 'windows') =>
      Object.fromEntries(design[platform].timeZoneOptions.map(({ tzId, oqId }) => [tzId, oqId]));
    for (const { timeZoneOptions } of [design.android, design.windows]) {
      // A Set drops repeats, so equal sizes mean that no zone is listed twice.
      const zones = timeZoneOptions.map(({ tzId }) => tzId);
      expect(new Set(zones).size).toBe(zones.length);
    }
    // Old and new names of one zone are separate entries with codes of their own: Asia/Calcutta
    // has 92, Asia/Kolkata 138.
    expect(codes('web')).toMatchObject({
      'Pacific/Honolulu': 0,
      'Asia/Calcutta': 92,
      'Europe/Volgograd': 101,
      'Asia/Kolkata': 138,
      'US/Hawaii': 158,
    });
    expect(codes('windows')).toMatchObject({ 'AUS Eastern Standard Time': 67, 'UTC-02': 30 });
  });

  // Each row gives the zone of the device, the zone chosen at set-up and the expected code. The
  // choice doesn't win in each case: a device in New York set up in Montreal sends 22 instead of
  // 21, yet one in Tokyo set up in New York sends 60, not 21. A zone without a code gives
  // undefined.
  it.each([
    ['America/New_York', undefined, 21],
    ['America/Toronto', undefined, 22],
    ['America/Argentina/Buenos_Aires', undefined, 73],
    ['Europe/Kyiv', undefined, 84],
    ['Asia/Calcutta', undefined, 92],
    ['Asia/Kolkata', undefined, 138],
    ['Asia/Singapore', undefined, undefined],
    ['America/New_York', 'America/Montreal', 22],
    ['Asia/Tokyo', 'America/New_York', 60],
  ])('sends for a device in %s, set up in %s, the code %s', (device, chosen, code) => {
    QV.StudyDesign = design as any;
    const options = { timeZone: device } as Intl.ResolvedDateTimeFormatOptions;
    vi.spyOn(Intl.DateTimeFormat.prototype, 'resolvedOptions').mockReturnValue(options);
    // A zone stored by an earlier row would otherwise count for the rows that choose none.
    localStorage.clear();
    if (chosen) storeTimeZone(chosen);
    expect(timeZoneCode()).toBe(code);
    // The spy sits on a shared prototype, so later tests would go on seeing this row's zone.
    vi.restoreAllMocks();
  });

  it('offers one support option a country', () => {
    const { supportOptions, supportOptionsCountryMap } = design;
    const names = supportOptions.map(({ text }) => text);
    // Sorted on both sides, as only the contents have to agree. An option without a country fails,
    // and so does a country without an option.
    expect(Object.values(supportOptionsCountryMap).toSorted()).toEqual(names.toSorted());
    expect(supportOptions.find(({ text }) => text === supportOptionsCountryMap.CN)!.number).toEqual([
      'SUPPORT_NUMBER_CHINA_1',
      'SUPPORT_NUMBER_CHINA_2',
    ]);
  });

  it('leaves the local server without a back end of its own', () => {
    const { environments } = design;
    expect(ids(environments)).toEqual(['individual', 'dev', 'staging', 'ust', 'production']);
    // Only the first environment, 'individual', has an address without this name.
    expect(environments.map(({ url }) => url.includes('tessivo'))).toEqual([false, true, true, true, true]);
    expect(environments.filter(({ modes }) => modes.includes('depot')).map(({ id }) => id)).toEqual([
      'production',
    ]);
  });
});

describe('what the core takes in by itself', () => {
  it('replaces a rule of the same id', () => {
    const rules = new RuleSet();
    const coreRule: Rule = { id: 'LoadProtocolStrings', trigger: 'APPLICATION:Loaded' };
    rules.add(coreRule);
    assets.studyRules(rules);
    // Same id but another object: the study's rule has taken the place of the one that was added
    // first.
    expect(rules.find('LoadProtocolStrings')).not.toBe(coreRule);
    expect(design).not.toHaveProperty('rules');
  });

  it('has its dynamic texts before the core starts', async () => {
    // Nothing in this test hands the assets to the core, so importing them has to be enough.
    await expect(dynamicText.valueOf('imageFolder')).resolves.toBe('media/images/');
  });

  it('refuses the names that moved', async () => {
    await expect(QV.Utilities.getCollection('Users')).rejects.toBeUndefined();
  });
});
