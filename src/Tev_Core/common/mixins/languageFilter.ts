import { isTrainer } from '@/core/session';
import type { LanguageConfig } from '@/core/text';

export type Facing = 'siteFacing' | 'subjectFacing';

interface Selection {
  facing?: Facing;
  country?: string | null;
  useAllActiveLangs: boolean;
  /** Called when the filter widens, since nothing was left at the stage before. */
  widened: { toAllCountries(): void; toAllActive(): void; toAll(): void };
}

/** The pairs that may be offered; nothing when every language may. */
function allowedPairs({ languages }: LanguageConfig, selection: Selection): string[] | undefined {
  const { facing, country, useAllActiveLangs, widened } = selection;
  const active = languages.filter((row) => row.active);
  const meant = active.filter((row) => facing && row[facing]);
  let rows = meant.filter(
    ({ displayLocales }) =>
      isTrainer() || displayLocales.some((locale) => locale === country || locale === 'ALL'),
  );
  if (!rows.length && facing) {
    widened.toAllCountries();
    rows = meant;
  }
  if (!rows.length || useAllActiveLangs) {
    widened.toAllActive();
    rows = active;
  }
  if (rows.length) return rows.map(({ id }) => id);
  widened.toAll();
  return undefined;
}

/** Keeps the languages that the study offers here, in their order. */
export async function filterLanguages<T>(
  languages: T[],
  pairOf: (language: T) => string,
  config: LanguageConfig,
  selection: Selection,
  widget?: unknown,
): Promise<T[]> {
  const allowed = allowedPairs(config, selection);
  const offered = languages.filter((language) => !allowed || allowed.includes(pairOf(language)));
  if (typeof config.customFiltering !== 'function') return offered;
  const pairs = offered.map(pairOf);
  const kept = await (widget ? config.customFiltering(pairs, widget) : config.customFiltering(pairs));
  return offered.filter((language) => kept.includes(pairOf(language)));
}
