import { registerWidget, WidgetBase } from './WidgetBase';

/** A point on a line between two statements. Nothing is marked until the user has chosen. */
export class VAS extends WidgetBase {
  static {
    const events = { 'input input[type=range]': 'respond', 'click input[type=range]': 'takeTap' };
    Object.assign(this.prototype, { events });
  }

  protected override async buildHTML(): Promise<string> {
    const { anchors, displayAs } = this.model.attributes;
    const { min, max, swapMinMaxLocation } = anchors;
    const ends = [min, max].map(async ({ text }) => `<span>${await this.text(text)}</span>`);
    const [low, high] = await Promise.all(ends);
    const isVertical = displayAs === 'Vertical';
    return `<div class="scale ${isVertical ? 'vvas' : ''} ${this.model.get('reverseOnRtl') ? '' : 'ignore-rtl'}">
      ${isVertical === Boolean(swapMinMaxLocation) ? high + low : low + high}
      <input type="range" min="${min.value}" max="${max.value}">
      <output for="${this.model.id}"></output>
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

  override respond(event: JQuery.TriggeredEvent): Promise<void> {
    this.record(event.target.value);
    return super.respond(event);
  }
}

registerWidget('VAS', VAS);
