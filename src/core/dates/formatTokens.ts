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

/** A date in a format such as "D[. ]MMMM"; what stands in brackets stays as it is. */
export const formatTokens = (date: Date, format: string, labels: NameLabels): string =>
  format.replace(/\[([^\]]*)\]|([A-Za-z])\2*/g, (token, literal?: string) =>
    literal === undefined && patterns[token]
      ? formatPattern(date, patterns[token], labels)
      : (literal ?? token),
  );
