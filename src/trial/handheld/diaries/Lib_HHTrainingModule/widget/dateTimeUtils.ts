import { QV } from '@/application';

const UNKNOWN = 'INVALID DATE';

/** The date picker's tokens, and those of the date spinner's formats. */
const pickerFormatTokens: Record<string, string> = {
  '%%': '%',
  '%a': 'ddd',
  '%A': 'dddd',
  '%b': 'MMM',
  '%B': 'MMMM',
  '%d': 'DD',
  '%G': 'GGGG',
  '%g': 'GG',
  '%H': 'HH',
  '%I': 'hh',
  '%j': 'DDDD',
  '%k': 'HH',
  '%l': 'hh',
  '%m': 'MM',
  '%M': 'mm',
  '%p': 'A',
  '%P': 'a',
  '%s': 'X',
  '%S': 'ss',
  '%u': 'E',
  '%U': 'ww',
  '%V': 'WW',
  '%w': 'e',
  '%W': 'ww',
  '%y': 'YY',
  '%Y': 'YYYY',
  '%o': 'o',
  '%C': UNKNOWN,
  '%E': UNKNOWN,
  '%J': UNKNOWN,
};

/** Turns "%-d %B" into "D[ ]MMMM": "-" asks for no padding, and brackets keep literal text as it is. */
export function convertPickerFormatToDateFormat(format: string): string {
  return format.replace(/%%|%([0-]?)(.?)|[^%]+/gs, (part, modifier?: string, letter?: string) => {
    if (part === '%%' || !part.startsWith('%')) return `[${part === '%%' ? '%' : part}]`;
    const token = pickerFormatTokens[`%${letter}`] ?? '';
    return (modifier === '-' ? token.slice(1) : token) || UNKNOWN;
  });
}

/** A date format of the current language, by its name. */
export function dateConfigFormat(name: 'dateFormat' | 'shortDateFormat'): string {
  const formats = { ...QV.strings.dates({ dates: {} }), ...QV.strings.dates({ dateConfigs: {} }) };
  return convertPickerFormatToDateFormat(formats[name] ?? '');
}
