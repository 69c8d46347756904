import { getText } from '../text';
import { busyMarkup } from './Spinner';

const notice = document.createElement('div');
notice.id = 'notice';
notice.className = 'busy';

/** Counts what was asked for, so that a text that comes late can't bring back what was taken away. */
let asked = 0;

/** Covers the screen with a text until `removeMessage`. */
export async function displayMessage(key: string): Promise<void> {
  const mine = ++asked;
  const text = await getText(key);
  if (mine !== asked) return;
  notice.innerHTML = busyMarkup(text);
  document.body.append(notice);
}

export function removeMessage(): void {
  asked++;
  notice.remove();
}
