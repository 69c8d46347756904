import { formatPattern } from '../dates/formatPattern';
import { Logger } from '../log/Logger';
import { strings } from './strings';
import type { DynamicTextRecord } from './types';

const logger = new Logger('DynamicText');
const PLACEHOLDER = /\{\{\{\s*([\w.-]+)\s*\}\}\}/g;

/** Texts whose value is known only when they are shown. */
class DynamicTexts {
  private readonly records = new Map<string, DynamicTextRecord>();

  add(records: DynamicTextRecord | readonly DynamicTextRecord[]): void {
    for (const record of [records].flat() as DynamicTextRecord[]) this.records.set(record.id, record);
  }

  get(id: string): DynamicTextRecord | undefined {
    return this.records.get(id);
  }

  /** The value to show now; a text that is unknown or fails shows as nothing and is logged. */
  async valueOf(id: string): Promise<string> {
    const record = this.records.get(id);
    try {
      if (!record) throw new Error('It is not registered');
      const { screenshots } = record;
      const value =
        localStorage.getItem('screenshot') && screenshots
          ? screenshots.getValues
            ? await screenshots.getValues()
            : screenshots.values?.[0]
          : await record.evaluate();
      return display([value].flat()[0] ?? '');
    } catch (error) {
      logger.error(`No value for the dynamic text "${id}"`, error);
      return '';
    }
  }
}

/** Values for screenshots may be dates, which show in the language's own format. */
function display(value: unknown): string {
  if (!(value instanceof Date)) return String(value);
  const formats = { ...strings.dates({ dates: {} }), ...strings.dates({ dateConfigs: {} }) };
  const { dateFormat, timeOutput, dateTimeFormat = `${dateFormat} ${timeOutput}` } = formats;
  return formatPattern(value, dateTimeFormat, formats);
}

export const dynamicText = new DynamicTexts();

/** Replaces each "{{{ id }}}" by the value given for it here, else by that dynamic text's. */
export async function fillDynamicTexts(text: string, given?: Record<string, string>): Promise<string> {
  if (!text.includes('{{{')) return text;
  const ids = [...text.matchAll(PLACEHOLDER)].map(([, id]) => id);
  const values = await Promise.all(ids.map((id) => given?.[id] ?? dynamicText.valueOf(id)));
  let next = 0;
  return text.replace(PLACEHOLDER, () => values[next++]);
}
