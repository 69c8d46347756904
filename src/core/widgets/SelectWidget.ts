/*
 * Draws a labelled drop-down list from the options that a subclass supplies and records the value
 * picked. When an answer is shown, its response is written back to the select element.
 */
import { WidgetBase } from './WidgetBase';

export interface SelectOption {
  value: string;
  /** Markup. */
  text: string;
}

/** One answer from a drop-down list, which starts without a choice. */
export abstract class SelectWidget extends WidgetBase {
  static {
    Object.assign(this.prototype, { events: { 'change select': 'respond' } });
  }

  protected get select(): HTMLSelectElement | null {
    return this.el.querySelector('select');
  }

  /**
   * May return a plain list or a promise, as buildHTML awaits either through Promise.all.
   */
  protected abstract options(): SelectOption[] | Promise<SelectOption[]>;

  protected override async buildHTML(): Promise<string> {
    const id = String(this.model.id);
    const [label, options] = await Promise.all([this.labelMarkup(id), this.options()]);
    return `${label}<select id="${id}" class="form-control">${optionMarkup(options)}</select>`;
  }

  protected override showAnswer(): void {
    if (this.select) this.select.value = this.answer?.get('response') ?? '';
  }

  override respond(event: JQuery.TriggeredEvent): Promise<void> {
    this.record(event.target.value);
    return super.respond(event);
  }
}

/**
 * The empty option comes first so that showAnswer has an entry to select while there is no answer.
 */
const optionMarkup = (options: SelectOption[]): string =>
  [{ value: '', text: '' }, ...options]
    .map(({ value, text }) => `<option value="${value}">${text}</option>`)
    .join('');
