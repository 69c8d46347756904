import { Notyf } from 'notyf';
import { escapeHtml, getText } from '../text';
import type { NoticeType } from './types';

interface BannerOptions {
  /** Plain text; line breaks and tabs show. */
  text: string;
  type?: NoticeType;
  afterShow?(): void;
}

let notyf: Notyf | undefined;

/** The buttons show a cross only, which a reader can't say. */
async function nameCloseButtons(): Promise<void> {
  const name = await getText('OK');
  for (const button of document.querySelectorAll('.notyf__dismiss-btn')) button.ariaLabel = name;
}

/** A short notice at the edge of the screen, which goes by itself. */
export const Banner = {
  show({ text, type = 'error', afterShow }: BannerOptions): void {
    notyf ??= new Notyf({
      dismissible: true,
      ripple: false,
      position: { x: 'center', y: 'bottom' },
      types: ['success', 'warning', 'error'].map((name) => ({ type: name, background: `var(--${name})` })),
    });
    notyf.dismissAll();
    notyf.open({ type, message: escapeHtml(text), duration: type === 'success' ? 3000 : 6000 });
    void nameCloseButtons();
    afterShow?.();
  },

  closeAll(): void {
    notyf?.dismissAll();
  },
};
