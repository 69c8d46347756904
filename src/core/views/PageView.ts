import type Backbone from 'backbone';
import { applyPageLanguage, getStrings } from '../text';
import type { TextKey } from '../text/types';
import { View } from './View';

/** The texts of a screen under the names by which its markup uses them; an empty key stands for no text. */
type TemplateStrings = Record<string, TextKey>;
export type Texts = Record<string, string>;

/** The element of the host page in which the current screen stands. */
export function stage(): Element {
  const known = document.querySelector('#application');
  if (known) return known;
  const made = document.createElement('div');
  made.id = 'application';
  document.body.prepend(made);
  return made;
}

/** Screen readers say the same text once more only when it comes in a new element. */
const sayAgain = (element: JQuery): JQuery => element.replaceWith(element.clone());

/** The base of every full screen: it gathers its texts, draws its markup and takes the place of the one before. */
export class PageView<M extends Backbone.Model = Backbone.Model> extends View<M> {
  declare templateStrings: TemplateStrings;
  private removed = false;

  static {
    Object.assign(this.prototype, { className: 'page', templateStrings: {} });
  }

  /** The screen's markup; the values are its texts and whatever was handed to `buildHTML`. */
  markup(_values: Record<string, any>): string | Promise<string> {
    return '';
  }

  override render(): any {
    return this.draw();
  }

  protected async draw(values?: object): Promise<this> {
    await this.buildHTML(values);
    this.page();
    this.delegateEvents();
    return this;
  }

  /** Draws the markup and, when asked to, puts the screen on the page at once. */
  async buildHTML(values: object = {}, show = false): Promise<this> {
    const texts = await this.texts(this.templateStrings);
    const markup = await this.markup({ ...texts, ...values });
    const focused = this.el.contains(document.activeElement) && document.activeElement;
    this.el.innerHTML = markup;
    if (focused) this.refocus(focused.id);
    this.buildSelectors();
    if (show) this.page();
    return this;
  }

  /** Keeps the elements that others reach as members of the view. */
  buildSelectors(): void {}

  /** Looks up texts by name, in the screen's own namespace where it has one. */
  protected async texts(keys: TemplateStrings): Promise<Texts> {
    const wanted = Object.fromEntries(Object.entries(keys).filter(([, key]) => key !== ''));
    const none = Object.fromEntries(Object.keys(keys).map((name) => [name, '']));
    return { ...none, ...(await getStrings(wanted)) };
  }

  /** Puts the screen on the page, unless it was left while it was being drawn. */
  page(): void {
    if (this.removed) return;
    applyPageLanguage();
    if (!this.el.isConnected) {
      stage().replaceChildren(this.el);
      window.scrollTo(0, 0);
      this.focusTitle();
    }
  }

  /** Readers then say the new screen's title first. */
  focusTitle(): void {
    this.el.querySelector<HTMLElement>('.page-title')?.focus({ preventScroll: true });
  }

  /** A screen that is drawn anew keeps the focus. What can't take it any more leaves it to the title. */
  private refocus(id: string): void {
    document.getElementById(id)?.focus({ preventScroll: true });
    if (!this.el.contains(document.activeElement)) this.focusTitle();
  }

  disableButton(selector: string): void {
    this.$(selector).prop('disabled', true);
  }

  enableButton(selector: string): void {
    this.$(selector).prop('disabled', false);
  }

  hideElement(selector: string): void {
    this.$(selector).prop('hidden', true);
  }

  /** Says what is wrong with a field, right under it; without a text it takes the mark away. */
  showFieldError(id: string, text = ''): void {
    this.$(`#${id}`)
      .attr('aria-invalid', text ? 'true' : null)
      .closest('.form-group')
      .toggleClass('has-error', text !== '');
    // A broken rule that stands there already is not repeated.
    const message = this.$(`#${id}-error`).html(text);
    const hint = this.$(`#${id}-hint`);
    const isRule = text !== '' && hint.html() === message.html();
    hint.toggleClass('field-error', isRule).attr('role', isRule ? 'alert' : null);
    if (isRule) message.empty();
    if (text) sayAgain(isRule ? hint : message);
  }

  override remove(): this {
    this.removed = true;
    return super.remove();
  }
}
