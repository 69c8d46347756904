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

/** A notice that is tapped leaves the focus where it is; one that goes with the focus in it gives it back. */
function keepFocus(notices: HTMLElement): void {
  let focusedBefore: HTMLElement | null = null;
  notices.addEventListener('mousedown', (event) => event.preventDefault());
  notices.addEventListener('focusin', ({ relatedTarget }) => {
    if (!notices.contains(relatedTarget as Node)) focusedBefore = relatedTarget as HTMLElement;
  });
  // Caught on its way down: the notice itself answers to the end of its animation by going.
  const giveBack = ({ target }: Event) => {
    const isGoing = (target as Element).matches('.notyf__toast--disappear');
    if (isGoing && (target as Element).contains(document.activeElement)) focusedBefore?.focus();
  };
  notices.addEventListener('animationend', giveBack, { capture: true });
}

function makeNotyf(): Notyf {
  const made = new Notyf({
    dismissible: true,
    ripple: false,
    position: { x: 'center', y: 'bottom' },
    types: ['success', 'warning', 'error'].map((name) => ({
      type: name,
      background: `var(--${name})`,
      icon: { className: `notyf__icon--${name}` },
    })),
  });
  // It would keep the last text for readers long after the notice has gone.
  document.querySelector('.notyf-announcer')?.remove();
  const notices = document.querySelector<HTMLElement>('.notyf')!;
  // Whoever goes from landmark to landmark finds the notices too.
  notices.role = 'complementary';
  keepFocus(notices);
  return made;
}

/** A short notice at the edge of the screen, which goes by itself or with a tap. */
export const Banner = {
  show({ text, type = 'error', stays = false, afterShow }: BannerOptions): void {
    notyf ??= makeNotyf();
    this.closeAll();
    // One is enough for whoever comes back after several days.
    if (stays) this.closeLasting();
    const seconds = type === 'success' ? 3 : 6;
    const notice = notyf.open({ type, message: escapeHtml(text), duration: stays ? 0 : seconds * 1000 });
    document.querySelector('.notyf__toast:last-child .notyf__message')?.setAttribute('role', 'alert');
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

  /** Closes the notice that stays: whoever has gone on to something new needs the room. */
  closeLasting(): void {
    if (lasting) notyf?.dismiss(lasting);
    lasting = undefined;
  },
};
