/*
 * Extends the rating scale so that both end markers get one width when they are justified inside
 * it; other justifications keep what the base class set.
 */
import { COOL } from '@/core/registry';
import { NumericRatingScale } from '@/core/widgets/NumericRatingScale';
import { registerWidget } from '@/core/widgets/WidgetBase';

const Base: typeof NumericRatingScale = COOL.getClass('NumericRatingScale', NumericRatingScale);

/** Markers inside the scale are equally wide, whatever their texts. */
export class Tev_NumericRatingScale extends Base {
  override async adjustMarkers(): Promise<void> {
    await super.adjustMarkers();
    if (this.model.get('markers')?.justification !== 'inside') return;
    // Read after the base adjustment: the left marker's max-width becomes the width of both.
    const width = this.$('.markers .marker-left').css('max-width');
    this.$('.markers').find('.marker-left, .marker-right').css({ width });
  }
}

registerWidget('NumericRatingScale', Tev_NumericRatingScale);
