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

/** The buttons show a cross only, which a reader can't say. */
async function nameCloseButtons(): Promise<void> {
  const name = await getText('OK');
  for (const button of document.querySelectorAll('.notyf__dismiss-btn')) button.ariaLabel = name;
}

/** A short notice at the edge of the screen, which goes by itself or with a tap. */
export const Banner = {
  show({ text, type = 'error', stays = false, afterShow }: BannerOptions): void {
    notyf ??= new Notyf({
      dismissible: true,
      ripple: false,
      position: { x: 'center', y: 'bottom' },
      types: ['success', 'warning', 'error'].map((name) => ({ type: name, background: `var(--${name})` })),
    });
    this.closeAll();
    const seconds = type === 'success' ? 3 : 6;
    const notice = notyf.open({ type, message: escapeHtml(text), duration: stays ? 0 : seconds * 1000 });
    if (!stays) passing = notice;
    notice.on(NotyfEvent.Click, () => notyf?.dismiss(notice));
    void nameCloseButtons();
    afterShow?.();
  },

  /** Closes the notice that would go by itself anyhow. */
  closeAll(): void {
    if (passing) notyf?.dismiss(passing);
    passing = undefined;
  },
};
