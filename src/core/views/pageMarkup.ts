import { escapeHtml, getStrings } from '../text';

interface PageParts {
  title: string;
  content: string;
  /** Markup beside the title. */
  before?: string;
  after?: string;
  /** Markup of the buttons at the foot; without it the page has none. */
  footer?: string;
  /** The foot is there, and whoever draws the page decides when it shows. */
  hideFooter?: boolean;
}

/** Every full screen: a title that stays at the top, what scrolls, and buttons that stay at the foot. */
export function pageMarkup(parts: PageParts): string {
  const { title, content, before = '', after = '', footer, hideFooter } = parts;
  const foot = `<footer class="page-footer" ${hideFooter ? 'hidden' : ''}>${footer}</footer>`;
  return `<header class="page-header">
      ${before}<h1 class="page-title" tabindex="-1">${title}</h1>${after}
    </header>
    <main class="page-content container-fluid">${content}</main>
    ${footer === undefined ? '' : foot}`;
}

/** An icon beside a text; the text says it all, so the icon is hidden from readers. */
export const icon = (name: string): string =>
  name ? `<span class="icon icon-${name}" aria-hidden="true"></span>` : '';

/** The icon that the language's icon bundle gives a control ("BACK", "NEXT", "LOGOUT" and so on). */
export async function iconOf(control: string): Promise<string> {
  const name = await getStrings(control, null, { namespace: 'ICONS' });
  // Some right-to-left bundles turn the arrow of this one control themselves.
  const isTurned = control === 'LOGIN' && name === 'arrow-l';
  const isMirrored = name.startsWith('arrow') && !isTurned;
  return icon(isMirrored ? `${name} icon-mirrored` : name);
}

/** The button that leads back to the screen before. */
export const backButton = async (text: string): Promise<string> =>
  `<button type="button" id="back" class="btn">${await iconOf('BACK')}${text}</button>`;

/** The button that takes a screen's fields. */
export const submitButton = async (text: string): Promise<string> =>
  `<button type="button" id="submit" class="btn btn-primary">${await iconOf('OK')}${text}</button>`;

/** An entry of a list that leads somewhere. */
export const listLink = (id: string, title: string, leading = '', className = ''): string =>
  `<button type="button" class="list-link ${className}" id="${escapeHtml(id)}">${leading}
    <span class="title">${title}</span>${icon('chevron icon-mirrored')}</button>`;

interface CheckParts {
  id: string;
  type: 'radio' | 'checkbox';
  text: string;
  checked: boolean;
  /** Radio buttons of one name exclude each other. */
  name?: string;
  value?: string | number;
}

/** A button to tick. Its text stands in an element named after it, by which a choice is found again. */
export const checkMarkup = ({ id, type, text, checked, name = id, value = 'on' }: CheckParts): string =>
  `<label class="choice"><input type="${type}" id="${id}" name="${name}" value="${value}" ${checked ? 'checked' : ''}>
    <div class="choice-text btn-${id}">${text}</div></label>`;

interface FieldParts {
  id: string;
  label: string;
  type?: 'text' | 'password';
  /** Digits only: the phone shows its number keys. */
  numeric?: boolean;
  autocomplete?: string;
  /** Keeps what is typed out of recorded test scripts. */
  secret?: boolean;
  /** The rule for what is typed. It stands there from the start and turns red when it is broken. */
  hint?: string;
}

/** A labelled text field with room for its error. */
export function fieldMarkup({
  id,
  label,
  type = 'text',
  numeric,
  autocomplete = 'off',
  secret,
  hint,
}: FieldParts) {
  return `<div class="form-group">
      <label for="${id}">${label}</label>
      <input id="${id}" name="${id}" class="form-control" type="${type}" autocomplete="${autocomplete}"
        ${numeric ? 'inputmode="numeric"' : ''} ${secret ? 'data-secret="true"' : ''}
        aria-describedby="${hint ? `${id}-hint ` : ''}${id}-error">
      <p class="field-error" id="${id}-error" role="alert"></p>
      ${hint ? `<p class="field-hint" id="${id}-hint">${hint}</p>` : ''}
    </div>`;
}
