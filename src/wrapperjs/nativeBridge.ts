type Callback<T = unknown> = (result: T) => void;

interface PreferenceRequest {
  file: string;
  key: string;
  value: string;
}

/**
 * The globals that the native shell and its plug-ins set, as far as the wrapper uses them. In a browser all of
 * them are absent; in the shell they exist once the device is ready.
 */
export interface NativeGlobals {
  cordova?: {
    platformId?: string;
    plugins?: { battery?: { getLevel(success: Callback<number>, failure: Callback): void } };
  };
  device?: { uuid: string; [field: string]: unknown };
  Keyboard?: { automaticScrollToTopOnHiding: boolean; shrinkView(shrink: boolean): void };
  Keychain?: {
    get(success: Callback<string | null>, failure: Callback, key: string, touchIdMessage: string): void;
    set(success: Callback, failure: Callback, key: string, value: string, useTouchId: boolean): void;
  };
  plugins?: {
    /** The older generation of the device identifier plug-in; `imei` is the newer one. */
    imeiplugin?: { getImei(success: Callback<string>): void };
    imei?: { get(success: Callback<string>, failure: Callback): void };
    sharedPreferences?: {
      put(request: PreferenceRequest, success: Callback, failure: Callback): void;
      get(request: PreferenceRequest, success: Callback, failure: Callback): void;
    };
  };
  /** The Windows platform runtime and its application object. */
  Windows?: {
    Networking: {
      Connectivity: {
        NetworkInformation: {
          getInternetConnectionProfile(): { getNetworkConnectivityLevel?(): unknown } | null;
        };
      };
    };
    Devices: { Power: { Battery: { aggregateBattery: { getReport(): BatteryReport | null } } } };
  };
  WinJS?: { Application?: { onbackclick?: () => boolean } };
  navigator: {
    connection: { type: string };
    splashscreen: { hide(): void };
    screenshot?: {
      save(
        done: (error: unknown, result?: unknown) => void,
        format: string,
        quality: number,
        name?: string,
      ): void;
    };
  };
}

interface BatteryReport {
  remainingCapacityInMilliwattHours: number;
  fullChargeCapacityInMilliwattHours: number;
}

export const native = globalThis as unknown as NativeGlobals;
