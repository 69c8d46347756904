import { View } from '../views/View';
import type { NoticeType } from './types';

export interface DialogContent {
  header?: string;
  /** Markup. */
  body: string;
  ok: string;
  cancel?: string;
  type?: NoticeType;
  /** The answer that costs nothing. It stands out and has the focus; without a word on it, that is OK. */
  safe?: 'ok' | 'cancel';
}

/** What a confirmation's promise rejects with when the person says no. */
export class Cancelled extends Error {
  override name = 'Cancelled';
}

/** How far a key moves a long text, in parts of what shows of it. The focus stays on the buttons. */
const SCROLL_KEYS: Record<string, number | undefined> = {
  ArrowUp: -0.2,
  ArrowDown: 0.2,
  PageUp: -0.9,
  PageDown: 0.9,
};

/** The end of the dialog before, so that one shows at a time. */
let last: Promise<unknown> = Promise.resolve();
let shown: DialogView | undefined;

/** Closes an open dialog for a person who is no longer there: a question counts as answered with no. */
export function dismissDialog(): void {
  shown?.dismiss();
}

/** The app's message box. It takes the focus, keeps it, and gives it back when it closes. */
export class DialogView extends View {
  private settle!: { resolve(): void; reject(reason: unknown): void };
  private focusedBefore: HTMLElement | null = null;

  static {
    Object.assign(this.prototype, {
      id: 'modal',
      events: { 'click #ok': 'accept', 'click #cancel': 'cancel' },
    });
  }

  show(content: DialogContent): Promise<void> {
    const closed = last.then(() => this.open(content));
    last = closed.catch(() => {});
    return closed;
  }

  private open(content: DialogContent): Promise<void> {
    shown = this;
    this.focusedBefore = document.activeElement as HTMLElement | null;
    this.el.innerHTML = dialogMarkup(content);
    document.body.append(this.el);
    blockScreen(true);
    this.delegateEvents();
    // Apart from the event map: keys only move between buttons, whose clicks are what counts.
    this.$el.off('keydown').on('keydown', (event) => this.onKeydown(event));
    this.$(`#${content.safe ?? 'ok'}`).trigger('focus');
    return new Promise((resolve, reject) => {
      this.settle = { resolve, reject };
    });
  }

  accept(): void {
    this.close(this.settle.resolve);
  }

  cancel(): void {
    this.close(() => this.settle.reject(new Cancelled('The dialog was cancelled')));
  }

  dismiss(): void {
    if (this.$('#cancel').length) this.cancel();
    else this.accept();
  }

  /** Whoever waits goes on in a later turn: by then the closing click has reached every listener. */
  private close(answer: () => void): void {
    shown = undefined;
    this.remove();
    blockScreen(false);
    if (this.focusedBefore?.isConnected) this.focusedBefore.focus();
    setTimeout(answer);
  }

  private onKeydown(event: JQuery.KeyDownEvent): void {
    const buttons = this.$('button').toArray() as HTMLElement[];
    const pages = SCROLL_KEYS[event.key];
    if (event.key === 'Escape') {
      event.preventDefault();
      buttons[0].click();
    } else if (event.key === 'Tab') {
      const leaving = event.shiftKey ? buttons[0] : buttons.at(-1);
      const active = document.activeElement as HTMLElement;
      if (active !== leaving && buttons.includes(active)) return;
      event.preventDefault();
      (event.shiftKey ? buttons.at(-1) : buttons[0])?.focus();
    } else if (pages) {
      const body = this.$('#modal-body')[0];
      body.scrollTop += pages * body.clientHeight;
    }
  }
}

/** The app's own screen. The test tool's parts stay usable beside an open message. */
function blockScreen(blocked: boolean): void {
  document.querySelector('#application')?.toggleAttribute('inert', blocked);
}

/** A header may be blank, and then names nothing. */
function dialogMarkup({ header = '', body, ok, cancel, type, safe = 'ok' }: DialogContent): string {
  const hasHeader = header.trim() !== '';
  const heading = hasHeader ? `<h2 id="modal-title" class="modal-title">${header}</h2>` : '';
  const button = (id: 'ok' | 'cancel', text: string) =>
    `<button type="button" id="${id}" class="btn ${id === safe ? 'btn-primary' : 'btn-secondary'}">${text}</button>`;
  return `<div class="modal-box ${type ? `modal-${type}` : ''}" role="${type ? 'alertdialog' : 'dialog'}"
      aria-modal="true" aria-describedby="modal-body" aria-labelledby="${hasHeader ? 'modal-title' : 'modal-body'}">
    ${heading}
    <div id="modal-body" class="modal-body">${body}</div>
    <div class="modal-buttons">${cancel ? button('cancel', cancel) : ''}${button('ok', ok)}</div>
  </div>`;
}
