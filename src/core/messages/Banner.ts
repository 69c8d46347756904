import { Notyf } from 'notyf';
import { escapeHtml } from '../text/escapeHtml';
import type { NoticeType } from './types';

export interface BannerOptions {
  /** Plain text; line breaks and tabs show. */
  text: string;
  type?: NoticeType;
  afterShow?(): void;
}

let notyf: Notyf | undefined;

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
    afterShow?.();
  },

  closeAll(): void {
    notyf?.dismissAll();
  },
};
