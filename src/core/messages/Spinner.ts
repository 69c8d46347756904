import { QV } from '@/application';
import { getText } from '../text';
import { View } from '../views/View';

/** Covers the screen while the app works, so that nothing is tapped twice. */
export class SpinnerView extends View {
  private wanted = false;

  static {
    Object.assign(this.prototype, { id: 'spinner', className: 'busy' });
  }

  async show(): Promise<void> {
    if (this.wanted) return;
    this.wanted = true;
    const text = await getText('PLEASE_WAIT');
    if (!this.wanted) return;
    this.el.innerHTML = busyMarkup(text);
    document.body.append(this.el);
  }

  async hide(): Promise<void> {
    this.wanted = false;
    this.el.remove();
  }
}

export const busyMarkup = (text: string): string =>
  `<div class="busy-box" role="status"><span class="busy-wheel" aria-hidden="true"></span><p>${text}</p></div>`;

/** The one busy indicator. */
export const Spinner = new SpinnerView();

QV.spinner = Spinner;

/** Shows the busy indicator for as long as the work takes, whether it succeeds or fails. */
export async function whileBusy<T>(work: () => Promise<T>): Promise<T> {
  await Spinner.show();
  try {
    return await work();
  } finally {
    await Spinner.hide();
  }
}
