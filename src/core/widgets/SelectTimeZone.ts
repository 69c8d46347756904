import { QV } from '@/application';
import { type SelectOption, SelectWidget } from './SelectWidget';
import { registerWidget } from './WidgetBase';

/** One of the time zones that the study supports on this platform. */
export class SelectTimeZone extends SelectWidget {
  protected options(): Promise<SelectOption[]> {
    const zones: Array<{ tzId: string }> =
      QV.StudyDesign[QV.Wrapper.platform ?? 'web']?.timeZoneOptions ?? [];
    return Promise.all(
      zones.map(async ({ tzId }) => {
        const name = await this.text(`TIME_ZONE_${tzId.toUpperCase().replace(/\W/g, '_')}`);
        return { value: tzId, text: name || tzId };
      }),
    );
  }
}

registerWidget('SelectTimeZone', SelectTimeZone);
