import { timeZoneName, timeZoneOptions } from '../session/timeZones';
import { type SelectOption, SelectWidget } from './SelectWidget';
import { registerWidget } from './WidgetBase';

/** One of the time zones that the study supports on this platform. */
export class SelectTimeZone extends SelectWidget {
  protected options(): Promise<SelectOption[]> {
    return Promise.all(
      timeZoneOptions().map(async ({ tzId }) => ({ value: tzId, text: await timeZoneName(tzId) })),
    );
  }
}

registerWidget('SelectTimeZone', SelectTimeZone);
