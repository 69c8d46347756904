import { beforeEach, describe, expect, it, vi } from 'vitest';

const lines: string[] = [];

/** A start of the app: the scripts run afresh, storage outlives them. */
async function start() {
  vi.resetModules();
  const { QV } = await import('@/application');
  const note = (line: string) => lines.push(line);
  QV.Class.Logger = class {
    operational = note;
    error = note;
  };
  await import('.');
  return QV.Wrapper;
}

const shell = globalThis as any;
const deviceReady = () => document.dispatchEvent(new Event('deviceready'));

beforeEach(() => {
  localStorage.clear();
  lines.length = 0;
  for (const name of ['cordova', 'device', 'Keychain', 'Keyboard', 'plugins', 'Windows', 'WinJS']) {
    delete shell[name];
  }
  for (const name of ['connection', 'splashscreen', 'screenshot']) delete shell.navigator[name];
});

describe('platform detection', () => {
  it.each([
    { url: null, bridge: 'android', saved: 'android' },
    { url: 'ios', bridge: 'android', saved: 'ios' },
    { url: '', bridge: 'windows', saved: 'windows' },
    { url: 'desktop', bridge: 'android', saved: null },
    { url: null, bridge: 'browser', saved: null },
    { url: null, bridge: undefined, saved: null },
  ])('address $url and bridge $bridge give $saved', async ({ url, bridge, saved }) => {
    if (url !== null) localStorage.setItem('url_wrapped', url);
    if (bridge) shell.cordova = { platformId: bridge };
    const wrapper = await start();
    wrapper.detectWrapper();
    expect(localStorage.getItem('isWrapped')).toBe(saved);
    expect([wrapper.isWrapped, wrapper.platform]).toEqual([saved !== null, saved ?? undefined]);
    expect(wrapper.isBrowser()).toBe(saved === null);
  });

  it('keeps the platform of an earlier start when nothing is detected', async () => {
    localStorage.setItem('isWrapped', 'android');
    const wrapper = await start();
    wrapper.detectWrapper();
    void wrapper.initialize();
    expect(wrapper.isAndroid()).toBe(true);
  });
});

describe('in a browser', () => {
  it('starts at once and reports missing features', async () => {
    const wrapper = await start();
    await wrapper.initialize();
    expect(await wrapper.execPromise()).toBe(false);
    const level = vi.fn();
    wrapper.Utils.getBatteryLevel(level);
    expect(level).toHaveBeenCalledExactlyOnceWith(null);
    expect(lines).toEqual(['Checking Battery Level....', 'Battery Level Not Available.']);
    const screenshot = vi.fn();
    wrapper.Utils.takeScreenshot(screenshot);
    expect(screenshot).toHaveBeenCalledWith('');
    expect(() => wrapper.getConnectionType()).toThrow(
      'QV.Wrapper.getConnectionType is not supported on this platform: undefined',
    );
  });

  it('hands on the error of a handler', async () => {
    const wrapper = await start();
    wrapper.exec = () => {
      throw new Error('broken');
    };
    await expect(wrapper.execPromise()).rejects.toThrow('broken');
  });
});

describe('in the native shell', () => {
  it('holds start and handlers back until the device is ready', async () => {
    localStorage.setItem('isWrapped', 'android');
    shell.device = { uuid: 'x', model: 'Phone' };
    shell.plugins = { imei: { get: (success: (serial: string) => void) => success('356938035643809') } };
    const wrapper = await start();
    const steps: string[] = [];
    const started = wrapper.initialize().then(() => steps.push('started'));
    wrapper.exec({ execWhenWrapped: () => steps.push('early'), execWhenNotWrapped: () => steps.push('no') });
    await Promise.resolve();
    expect(steps).toEqual([]);
    deviceReady();
    await started;
    wrapper.exec({ execWhenWrapped: () => steps.push('late') });
    expect(steps).toEqual(['early', 'started', 'late']);
    expect(wrapper.device.model).toBe('Phone');
    expect(localStorage.getItem('Pellomar_IMEI')).toBe('356938035643809');
    const back = new Event('backbutton', { cancelable: true });
    document.dispatchEvent(back);
    expect(back.defaultPrevented).toBe(true);
    await wrapper.initialize();
  });

  it('makes an iOS serial once and finds it in the keychain after storage was cleared', async () => {
    const keychain = new Map<string, string>();
    shell.Keychain = {
      get: (success: any, _failure: any, key: string) => success(keychain.get(key) ?? null),
      set: (success: any, _failure: any, key: string, value: string) => {
        keychain.set(key, value);
        success();
      },
    };
    shell.Keyboard = { shrinkView: vi.fn() };
    shell.navigator.splashscreen = { hide: vi.fn() };
    const serials = [];
    for (const uuid of ['68753A44-4D6F-1226-9C60-0050E4C00067', 'FFFFFFFF-4D6F-1226-9C60-0050E4C00067']) {
      localStorage.clear();
      localStorage.setItem('isWrapped', 'ios');
      shell.device = { uuid };
      const started = (await start()).initialize();
      deviceReady();
      await started;
      serials.push(localStorage.getItem('Pellomar_IMEI'));
    }
    expect(serials).toEqual(['68753A444D6F122', '68753A444D6F122']);
    expect(shell.Keyboard.automaticScrollToTopOnHiding).toBe(true);
    expect(shell.navigator.splashscreen.hide).toHaveBeenCalled();
  });

  it.each([
    {
      report: { remainingCapacityInMilliwattHours: 3000, fullChargeCapacityInMilliwattHours: 4000 },
      level: '75',
    },
    { report: null, level: null },
  ])('gives $level as the battery level of Windows', async ({ report, level }) => {
    localStorage.setItem('isWrapped', 'windows');
    shell.Windows = { Devices: { Power: { Battery: { aggregateBattery: { getReport: () => report } } } } };
    shell.WinJS = { Application: {} };
    const wrapper = await start();
    void wrapper.initialize();
    const callback = vi.fn();
    wrapper.Utils.getBatteryLevel(callback);
    expect(callback).not.toHaveBeenCalled();
    deviceReady();
    expect(callback).toHaveBeenCalledExactlyOnceWith(level);
    expect(shell.WinJS.Application.onbackclick()).toBe(true);
  });

  it('answers a preference through the callback, also when it fails', async () => {
    localStorage.setItem('isWrapped', 'android');
    const put = vi.fn((_request, _success, failure) => failure('full'));
    shell.plugins = { sharedPreferences: { put } };
    const wrapper = await start();
    void wrapper.initialize();
    const callback = vi.fn();
    wrapper.Utils.setPreference('', 'x', callback);
    wrapper.Utils.setPreference('volume', '3', callback);
    expect(callback).toHaveBeenCalledExactlyOnceWith('full');
    expect(put.mock.calls[0][0]).toEqual({ file: 'Mivora', key: 'volume', value: '3' });
  });
});
