import { registerWidget, WidgetBase } from './WidgetBase';

/** A point on a line between two statements. Nothing is marked until the user has chosen. */
export class VAS extends WidgetBase {
  static {
    const events = {
      'input input[type=range]': 'respond',
      'click input[type=range]': 'takeTap',
      'pointerdown input[type=range]': 'keepResponse',
      'pointerup input[type=range]': 'clickForFinger',
      'pointercancel input[type=range]': 'putBack',
    };
    Object.assign(this.prototype, { events });
  }

  /** What was answered when the finger came down. */
  private responseBefore?: string;

  /** A vertical line has its greatest value at the top. */
  protected override async buildHTML(): Promise<string> {
    const { anchors, displayAs, reverseOnRtl } = this.model.attributes;
    const { min, max } = anchors;
    const isVertical = displayAs === 'Vertical';
    const ends = isVertical ? [max, min] : [min, max];
    const [first, second] = await Promise.all(ends.map(({ text }) => this.text(text)));
    return `<div class="scale ${isVertical ? 'vvas' : ''} ${reverseOnRtl ? '' : 'ignore-rtl'}">
      <span class="scale-first">${first}</span><span class="scale-second">${second}</span>
      <input type="range" id="${this.model.id}_input" class="scale-line" min="${min.value}" max="${max.value}">
      <output class="scale-value"></output>
    </div>`;
  }

  protected override showAnswer(): void {
    const response = this.answer?.get('response') ?? '';
    this.$('input').val(response).toggleClass('unanswered', !response);
    this.$('.scale').attr('data-selectedvalue', response);
    if (this.model.get('selectedValue')?.isVisible) this.$('output').text(response);
  }

  /** A tap where the hidden mark happens to lie changes no value, and yet is an answer. */
  takeTap(event: JQuery.TriggeredEvent): unknown {
    return this.answer ? undefined : this.respond(event);
  }

  /** Browsers send no click for a finger on a slider. */
  clickForFinger({ target, originalEvent }: JQuery.TriggeredEvent): void {
    if ((originalEvent as PointerEvent).pointerType !== 'mouse') target.click();
  }

  keepResponse(): void {
    this.responseBefore = this.answer?.get('response');
  }

  /** The finger on the line turned out to scroll the page. */
  putBack(): Promise<void> {
    this.record(this.responseBefore);
    return super.respond();
  }

  override respond(event: JQuery.TriggeredEvent): Promise<void> {
    this.record(event.target.value);
    return super.respond(event);
  }
}

registerWidget('VAS', VAS);
