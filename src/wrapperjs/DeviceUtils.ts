import { QV } from '@/application';
import { native } from './nativeBridge';

type Callback<T = unknown> = (result: T) => void;

const PREFERENCE_FILE = 'Mivora';
const IOS_SERIAL_KEY = 'eCoaUUID';
const IMEI_LENGTH = 15;

const ignore = (): void => {};

function log(message: string): void {
  new QV.Class.Logger('Wrapper').operational(message);
}

function androidSerial(callback: Callback<string | null>): void {
  const { imeiplugin, imei } = native.plugins ?? {};
  if (imeiplugin) imeiplugin.getImei(callback);
  else if (imei) imei.get(callback, ignore);
  else callback(null);
}

/** The device's vendor id changes when the app is installed again, the keychain stays: its serial comes first. */
function iosSerial(callback: Callback<string | null>): void {
  if (localStorage.getItem('Pellomar_IMEI') !== null) return;
  const keychain = native.Keychain!;
  const take = (stored: string | null): void => {
    if (stored) {
      callback(stored);
      return;
    }
    const serial = native.device!.uuid.replace(/[-/]/g, '').slice(0, IMEI_LENGTH);
    keychain.set(() => callback(serial), ignore, IOS_SERIAL_KEY, serial, false);
  };
  keychain.get(take, ignore, IOS_SERIAL_KEY, 'TouchID Message');
}

function produceSerial(callback: Callback<string | null> = ignore): void {
  if (QV.Wrapper.isAndroid()) androidSerial(callback);
  else if (QV.Wrapper.isIOS()) iosSerial(callback);
}

function windowsBatteryLevel(): string | null {
  const report = native.Windows!.Devices.Power.Battery.aggregateBattery.getReport();
  if (!report) return null;
  const { remainingCapacityInMilliwattHours: left, fullChargeCapacityInMilliwattHours: full } = report;
  return String(Math.round((left / full) * 100));
}

/** Device functions that hide the platforms' differences. A missing feature is null or empty text. */
Object.assign(QV.Wrapper.Utils, {
  deviceSerialNumber: () => ({ set: produceSerial, get: produceSerial }),

  setPreference(option: string, value: string, callback: Callback = ignore): void {
    if (QV.Wrapper.platform !== 'android' || option === '') return;
    log(`Setting Android shared preference: ${option}:${value}`);
    native.plugins!.sharedPreferences!.put({ file: PREFERENCE_FILE, key: option, value }, callback, callback);
  },

  getPreference(option: string, callback: Callback = ignore): void {
    if (QV.Wrapper.platform !== 'android') return;
    const request = { file: PREFERENCE_FILE, key: option, value: '' };
    native.plugins!.sharedPreferences!.get(request, callback, callback);
  },

  /** Without a name the plug-in gives the picture one. */
  takeScreenshot(callback: Callback = ignore, name?: string): void {
    log('Taking screenshot....');
    const { screenshot } = native.navigator;
    if (!screenshot) callback('');
    else screenshot.save((error, result) => callback(error ? '' : result), 'png', 100, name);
  },

  getBatteryLevel(callback: Callback<string | null> = ignore): void {
    log('Checking Battery Level....');
    const answer = (level: string | null): void => {
      if (level === null) log('Battery Level Not Available.');
      callback(level);
    };
    const ask = (): void => {
      if (QV.Wrapper.isWindows()) {
        answer(windowsBatteryLevel());
        return;
      }
      const battery = native.cordova?.plugins?.battery;
      if (!battery) answer(null);
      else
        battery.getLevel(
          (level) => answer(String(level)),
          () => answer(null),
        );
    };
    QV.Wrapper.exec({ execWhenWrapped: ask, execWhenNotWrapped: () => answer(null) });
  },
});
