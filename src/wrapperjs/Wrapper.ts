import { QV } from '@/application';
import { native } from './nativeBridge';

const PLATFORMS = ['ios', 'android', 'windows'];

interface ExecHandlers {
  execWhenWrapped?: () => void;
  execWhenNotWrapped?: () => void;
}

let deviceIsReady = false;

const runsOn = (platform: string): boolean => QV.Wrapper.isWrapped && QV.Wrapper.platform === platform;

/** What the shell needs once its bridge works. Nobody waits for the serial number, which may never come. */
function startDevice(): void {
  deviceIsReady = true;
  QV.Wrapper.device = native.device;
  QV.Wrapper.Utils.deviceSerialNumber().set((serial: string | null) => {
    if (serial) localStorage.setItem('Pellomar_IMEI', serial);
  });
  document.addEventListener('backbutton', (event) => event.preventDefault());
  if (native.WinJS?.Application) native.WinJS.Application.onbackclick = () => true;
  if (QV.Wrapper.isIOS()) {
    native.Keyboard!.automaticScrollToTopOnHiding = true;
    native.Keyboard!.shrinkView(true);
    native.navigator.splashscreen.hide();
  }
}

/** Where the app learns whether it runs in the native shell, and on which platform. */
Object.assign(QV.Wrapper, {
  isWrapped: false,
  platform: undefined,
  device: undefined,

  detectWrapper(): void {
    const platform = localStorage.getItem('url_wrapped') || native.cordova?.platformId;
    if (platform && PLATFORMS.includes(platform)) QV.Wrapper.savePlatform(platform);
  },

  savePlatform(platform: string): void {
    QV.Wrapper.isWrapped = Boolean(platform);
    QV.Wrapper.platform = platform;
    localStorage.setItem('isWrapped', platform);
  },

  /** Takes up the stored platform and, in the native shell, settles once the device is ready. */
  async initialize(): Promise<void> {
    const platform = localStorage.getItem('isWrapped') ?? undefined;
    QV.Wrapper.platform = platform;
    QV.Wrapper.isWrapped = Boolean(platform);
    // A start that failed later on is tried again, and then the device is ready already.
    if (!platform || deviceIsReady) return;
    await new Promise<void>((resolve, reject) => {
      const start = (): void => {
        try {
          startDevice();
          resolve();
        } catch (error) {
          reject(error);
        }
      };
      document.addEventListener('deviceready', start, { once: true });
    });
  },

  exec({ execWhenWrapped, execWhenNotWrapped }: ExecHandlers): void {
    const chosen = QV.Wrapper.isWrapped ? execWhenWrapped : execWhenNotWrapped;
    if (typeof chosen !== 'function') return;
    if (QV.Wrapper.isWrapped && !deviceIsReady) {
      document.addEventListener('deviceready', () => chosen(), { once: true });
    } else {
      chosen();
    }
  },

  async execPromise(): Promise<boolean> {
    return new Promise((resolve) => {
      QV.Wrapper.exec({
        execWhenWrapped: () => resolve(true),
        execWhenNotWrapped: () => resolve(false),
      });
    });
  },

  isAndroid: () => runsOn('android'),
  isIOS: () => runsOn('ios'),
  isWindows: () => runsOn('windows'),
  isBrowser: () => !QV.Wrapper.isWrapped && !PLATFORMS.includes(QV.Wrapper.platform),

  /** A connectivity level on Windows, the name of a connection type on the others. */
  getConnectionType(): unknown {
    const logger = new QV.Class.Logger('Wrapper');
    const { platform } = QV.Wrapper;
    logger.operational('Get Network Connection Type...');
    if (platform === 'windows') {
      const profile =
        native.Windows!.Networking.Connectivity.NetworkInformation.getInternetConnectionProfile();
      return profile?.getNetworkConnectivityLevel?.() ?? null;
    }
    if (platform === 'android' || platform === 'ios') return native.navigator.connection.type;
    logger.error(`getConnectionType not supported on this this platform. platform: ${platform}`);
    throw new Error(`QV.Wrapper.getConnectionType is not supported on this platform: ${platform}`);
  },
});
