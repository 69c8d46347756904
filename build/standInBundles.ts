import type { BundleRecord } from '../src/core/text/types.ts';

const accented: Record<string, string> = {
  a: 'åa',
  e: 'éé',
  i: 'ïi',
  o: 'øo',
  u: 'üu',
  c: 'ç',
  n: 'ñ',
  y: 'ÿ',
};

/** Every third language is written in Greek letters: texts beyond Latin take twice the memory. */
function disguise(text: string, index: number): string {
  const letter = (char: string) =>
    index % 3 ? (accented[char] ?? char) : String.fromCharCode(char.charCodeAt(0) + 0x350);
  return text.replace(/(<.*?>|\{\{\{.*?\}\}\})|[a-z]/g, (match, kept) => kept ?? letter(match));
}

/** Made-up languages as large as a real translation, whose codes no real language has ("qa-XA"). */
export function standInBundles(bundles: BundleRecord[], count: number): BundleRecord[] {
  const reference = bundles.find(({ namespace, dates }) => namespace === 'CORE' && dates);
  if (!reference) return [];
  const letter = (number: number, first: string) => String.fromCharCode(first.charCodeAt(0) + (number % 26));
  return Array.from({ length: count }, (_, index) => ({
    ...reference,
    language: `q${letter(index, 'a')}`,
    locale: `X${letter(Math.floor(index / 26), 'A')}`,
    localized: `Stand-in ${index + 1}`,
    resources: Object.fromEntries(
      Object.entries(reference.resources ?? {}).map(([key, text]) => [key, disguise(text, index)]),
    ),
  }));
}
