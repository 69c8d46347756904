/*
 * Turns the device to the orientation that the current screen or questionnaire asks for, or else
 * to the standard of the mode. It does nothing where the orientation can't be read or already
 * fits, and may show a dialog first.
 */
import { Logger } from '@/core/log/Logger';
import { MessageRepo } from '@/core/messages';
import { Ruvex } from '@/core/rules';
import { isKelvane } from '@/core/session/modes';

const logger = new Logger('actions/setScreenOrientation');

type Orientation = 'landscape' | 'portrait';

/** Browsers leave out what the device's plug-in adds. */
interface DeviceOrientation {
  type: string;
  lock(orientation: Orientation): Promise<void>;
}

interface Options {
  setDefault?: boolean;
  /** Keys of the dialogs to show before the screen turns. */
  popup?: { toLandscape: string; toPortrait: string };
}

/**
 * The screen's own setting wins over the one of the whole questionnaire.
 */
function configured({ model, data, screen }: any): Orientation | undefined {
  return data.screens[screen]?.orientation || model.get('orientation');
}

async function turnScreen(view: unknown, { setDefault, popup }: Options): Promise<void> {
  const standard = isKelvane() ? 'landscape' : 'portrait';
  // With setDefault true, the configuration is passed over.
  const wanted = (setDefault !== true && configured(view)) || standard;
  const device = globalThis.screen?.orientation as unknown as DeviceOrientation | undefined;
  // The type carries a suffix, so 'portrait-primary' already satisfies 'portrait' and neither
  // dialog nor lock follows.
  if (!device?.type || device.type.startsWith(wanted)) return;
  if (popup) {
    await MessageRepo.display(
      MessageRepo.Dialog[wanted === 'landscape' ? popup.toLandscape : popup.toPortrait],
    );
  }
  await device.lock(wanted);
}

// A plain function, since the view arrives as this. Failures are logged and the action still
// resolves.
Ruvex.action('setScreenOrientation', async function (options: Options = {}) {
  await turnScreen(this, options).catch((error) =>
    logger.error('error while setting screen orientation:', error),
  );
});
