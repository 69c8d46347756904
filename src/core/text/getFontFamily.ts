/** Scripts for which the page's own font has no letters. */
const scripts: Record<string, string> = {
  ar: 'Noto Sans Arabic',
  bn: 'Noto Sans Bengali',
  gu: 'Noto Sans Gujarati',
  he: 'Noto Sans Hebrew',
  hi: 'Noto Sans Devanagari',
  hy: 'Noto Sans Armenian',
  ja: 'Noto Sans JP',
  ka: 'Noto Sans Georgian',
  ko: 'Noto Sans KR',
  ml: 'Noto Sans Malayalam',
  pa: 'Noto Sans Gurmukhi',
  ta: 'Noto Sans Tamil',
  te: 'Noto Sans Telugu',
  th: 'Noto Sans Thai',
  ur: 'Noto Sans Arabic',
  zh: 'Noto Sans SC',
};

/** The fonts in which a language pair ("hi-IN") is written. */
export function getFontFamily(pair: string): string {
  const own = scripts[pair.split('-')[0]];
  return [...(own ? [`"${own}"`] : []), '"Noto Sans"', 'system-ui', 'sans-serif'].join(', ');
}
