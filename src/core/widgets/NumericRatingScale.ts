/*
 * Draws the inherited radio buttons with a text for either end, placed above or below them. The
 * width limits are set only after the drawing, because they apply to marker elements that must
 * exist by then.
 */
import { RadioButton } from './RadioButton';
import { registerWidget } from './WidgetBase';

/** Numbers in a row, with a statement at either end. */
export class NumericRatingScale extends RadioButton {
  static {
    Object.assign(this.prototype, { className: 'rating-scale' });
  }

  protected override async buildHTML(): Promise<string> {
    const { left, right, justification = 'center', position = 'below' } = this.model.get('markers') ?? {};
    const [leftText, rightText] = await Promise.all([this.text(left), this.text(right)]);
    const markers = `<div class="markers markers-${justification}">
      <div class="marker-left">${leftText}</div><div class="marker-right">${rightText}</div></div>`;
    const scale = await super.buildHTML();
    // Every position other than "above" puts the markers below.
    const parts = position === 'above' ? markers + scale : scale + markers;
    return `<div class="${this.model.get('reverseOnRtl') ? '' : 'ignore-rtl'}">${parts}</div>`;
  }

  override async render(): Promise<this> {
    await super.render();
    await this.adjustMarkers();
    return this;
  }

  /** Fits the markers to the drawn scale: none is wider than its share of it. */
  async adjustMarkers(): Promise<void> {
    // Two markers of 50% may fill the row between them, while at 40% each at least a fifth of it
    // stays free.
    const share = this.model.get('markers')?.justification === 'inside' ? '50%' : '40%';
    this.$('.marker-left, .marker-right').css('max-width', share);
  }
}

registerWidget('NumericRatingScale', NumericRatingScale);
