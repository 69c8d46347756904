import { Notyf, NotyfEvent, type NotyfNotification } from 'notyf';
import { escapeHtml, getText } from '../text';
import type { NoticeType } from './types';

interface BannerOptions {
  /** Plain text; line breaks and tabs show. */
  text: string;
  type?: NoticeType;
  /** It waits until somebody has seen it and taps it away. */
  stays?: boolean;
  afterShow?(): void;
}

let notyf: Notyf | undefined;
let passing: NotyfNotification | undefined;
let lasting: NotyfNotification | undefined;
/** Somebody has used the app since the last notice came. */
let isUsed = false;

for (const type of ['pointerdown', 'keydown']) {
  const note = () => {
    isUsed = true;
  };
  document.addEventListener(type, note, { capture: true, passive: true });
}

/** The buttons show a cross only, which a reader can't say. */
async function nameCloseButtons(): Promise<void> {
  const name = await getText('OK');
  for (const button of document.querySelectorAll('.notyf__dismiss-btn')) button.ariaLabel = name;
}

function makeNotyf(): Notyf {
  const made = new Notyf({
    dismissible: true,
    ripple: false,
    position: { x: 'center', y: 'bottom' },
    types: ['success', 'warning', 'error'].map((name) => ({ type: name, background: `var(--${name})` })),
  });
  // Whoever goes from landmark to landmark finds the notices too.
  document.querySelector('.notyf')?.setAttribute('role', 'complementary');
  return made;
}

/** A short notice at the edge of the screen, which goes by itself or with a tap. */
export const Banner = {
  show({ text, type = 'error', stays = false, afterShow }: BannerOptions): void {
    notyf ??= makeNotyf();
    this.closeAll();
    // One is enough for whoever comes back after several days.
    if (stays && lasting) notyf.dismiss(lasting);
    const seconds = type === 'success' ? 3 : 6;
    const notice = notyf.open({ type, message: escapeHtml(text), duration: stays ? 0 : seconds * 1000 });
    if (stays) lasting = notice;
    else passing = notice;
    isUsed = false;
    notice.on(NotyfEvent.Click, () => notyf?.dismiss(notice));
    void nameCloseButtons();
    afterShow?.();
  },

  /** A notice goes with the screen on which it was read. One that came on the way to the next screen is to be read there. */
  leaveScreen(): void {
    if (isUsed) this.closeAll();
  },

  /** Closes the notice that would go by itself anyhow. */
  closeAll(): void {
    if (passing) notyf?.dismiss(passing);
    passing = undefined;
  },
};
