import { QV } from '@/application';
import { getFontFamily } from './getFontFamily';
import { pairId } from './pair';
import { strings } from './strings';

/** Gives the page the current language, its direction of writing and a font that has its letters. */
export function applyPageLanguage(): void {
  const root = document.documentElement;
  root.lang = pairId(QV.Preferred);
  root.dir = strings.getLanguageDirection();
  root.style.setProperty('--font', getFontFamily(root.lang));
}
