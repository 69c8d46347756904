import { Logger } from '@/core/log/Logger';
import type { AutomationController } from './AutomationController';

const logger = new Logger('AutomationController');

/** Through these hidden elements the test-automation tool MIRANTE drives recordings, on whatever screen. */
export function createMiranteTargets(tool: AutomationController): void {
  if (document.querySelector('#DITTOSCOPE_SHOW_CONTROLS')) {
    logger.error('MIRANTE targets already exist.');
    return;
  }

  /** An action that is refused, with an error in the log, while a recording or a playback runs. */
  const whileIdle = (refusal: string, action: () => unknown) => () => {
    if (tool.recordingScript) logger.error(refusal);
    else if (tool.playingScript) logger.error('Script playback is in progress.');
    else action();
  };

  const buttons: Record<string, () => unknown> = {
    SHOW_CONTROLS: () => tool.controlsView.isShown() || tool.toggleAutomationControls(),
    HIDE_CONTROLS: () => tool.controlsView.isShown() && tool.toggleAutomationControls(),
    START_RECORDING: whileIdle('Script recording is already started.', () => tool.startRecording()),
    STOP_RECORDING() {
      if (tool.recordingScript) tool.stopRecording(true);
      else logger.error('There is no recording in progress.');
    },
    DISCARD_RECORDING: whileIdle(
      'Script recording still in progress. Must stop recording before discarding.',
      () => tool.clearRecording(),
    ),
  };
  for (const [name, action] of Object.entries(buttons)) {
    const button = document.createElement('div');
    add(button, name);
    button.addEventListener('click', action);
  }

  const nameInput = Object.assign(document.createElement('input'), { type: 'text' });
  add(nameInput, 'SAVE_RECORDING');
  nameInput.addEventListener(
    'change',
    whileIdle('Script recording still in progress. Must stop recording before saving.', () => {
      // After a refused playback its script is still on the stack, and no recording.
      const [frame] = tool._scriptStack;
      const isRecording = tool.hrOutput && frame?.scriptName === '' && frame.script.length > 1;
      return isRecording && tool.saveScript(nameInput.value);
    }),
  );
}

function add(element: HTMLElement, name: string): void {
  element.id = `DITTOSCOPE_${name}`;
  element.hidden = true;
  document.body.append(element);
}
