import { formatPattern, type NameLabels } from './formatPattern';

const patterns: Record<string, string> = {
  dddd: '%A',
  DD: '%d',
  D: '%-d',
  MMMM: '%B',
  MMM: '%b',
  MM: '%m',
  YYYY: '%Y',
  YY: '%y',
};

const TOKENS = /\[([^\]]*)\]|([A-Za-z])\2*/g;

/** A date in a format such as "D[. ]MMMM"; what stands in brackets stays as it is. */
export const formatTokens = (date: Date, format: string, labels: NameLabels): string =>
  format.replace(TOKENS, (token, literal?: string) =>
    literal === undefined && patterns[token]
      ? formatPattern(date, patterns[token], labels)
      : (literal ?? token),
  );

const day = '(?<day>\\d\\d?)';
const readable: Record<string, string> = { DD: day, D: day, YYYY: '(?<year>\\d{4})', YY: '(?<year>\\d\\d)' };

/** The day that `formatTokens` has written so; nothing for any other text. Two digits are a year of this century. */
export function readTokens(text: string, format: string, labels: NameLabels): Date | undefined {
  const pattern = format.replace(TOKENS, (token, literal?: string) =>
    literal === undefined ? (readable[token] ?? '.+?') : literal.replace(/\W/g, '\\$&'),
  );
  const found = new RegExp(`^${pattern}$`).exec(text)?.groups;
  if (!found?.year || !found.day) return undefined;
  // The month may be a name: the one that writes the same text is meant.
  return Array.from(
    { length: 12 },
    (_, month) => new Date(Number(found.year.padStart(4, '20')), month, Number(found.day)),
  ).find((date) => formatTokens(date, format, labels) === text);
}
