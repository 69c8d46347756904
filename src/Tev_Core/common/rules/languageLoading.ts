/*
 * Adjusts the language resources in QV.strings to the study's languageConfig. Three rules copy the
 * CORE texts of one language to another, replace a language's display name and override its date
 * formats. Each rule's condition comes from select, which leaves the chosen rows in the trigger's
 * input for the action to read. The saliences fall from 30 to 28 in that order, and a language
 * without texts of its own has no CORE bundle to rename until its copy is added.
 */
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import { toPair } from '@/core/text';
import type { LanguageRow } from '@/core/text/types';
import { isScreenshotMode, isTrainer } from '../utilities/deviceStatusUtils';

const logger = new Logger('LanguageLoad');

type Selection = Record<string, LanguageRow[]>;

/** A condition that hands the rows with a setting to the rule's step, under a name in the trigger's input. */
function select(field: keyof LanguageRow, name: string, alsoInactive: () => boolean) {
  return async (input: Selection): Promise<boolean> => {
    const rows: LanguageRow[] = QV.StudyDesign.languageConfig?.languages ?? [];
    // An inactive row counts only while alsoInactive() says so, which is asked anew at each
    // trigger, not when the rule is defined.
    const selected = rows.filter((row) => row[field] && (row.active || alsoInactive()));
    // With no row chosen the input stays untouched and the condition is false, so the action can
    // rely on a non-empty list.
    if (selected.length > 0) input[name] = selected;
    return selected.length > 0;
  };
}

const bundle = (namespace: string, id: string) => QV.strings.findWhere({ namespace, ...toPair(id) });

/** Gives a pair without texts of its own a copy of another's. */
function addMappedLanguage(row: LanguageRow): void {
  const { id, mappedFrom } = row;
  // The rule has several triggers, and this check keeps a second run from adding the copy again.
  if (bundle('CORE', id)) {
    logger.debug(`The language ${id} already has a loaded CORE resource, it will not be added again.`, row);
    return;
  }
  const source = bundle('CORE', String(mappedFrom));
  if (!source) {
    logger.error(
      `The language config for ${id} expects a map target of ${mappedFrom}, but no CORE resource for ${mappedFrom} was found. ${id} will not be added.`,
      row,
    );
    return;
  }
  const { language, locale } = toPair(id);
  const copy = source.clone();
  // For id fr-CA and a source called Français, the copy is called "Français [fr-CA]" and gets the
  // id "fr CA CORE". Without an id of its own, Backbone would take the copy for the source and not
  // add it.
  copy.set({
    language,
    locale,
    localized: `${source.get('localized')} [${id}]`,
    id: `${language} ${locale} CORE`,
  });
  QV.strings.add(copy);
}

async function replaceDisplayName(row: LanguageRow): Promise<void> {
  const { id, replaceLocalized } = row;
  const target = bundle('CORE', id);
  if (!target) {
    logger.warn(
      `Unable to locate target ${id} CORE language resource with the provided options, skipping.`,
      row,
    );
    return;
  }
  // The assertion holds because select passes on only rows in which replaceLocalized is set.
  const { resource, options } = replaceLocalized!;
  const name = await QV.getStrings(resource, () => {}, options);
  if (name) target.set('localized', name);
  else logger.warn(`Unable to find a resource to replace ${id} localized field, skipping.`, row);
}

function overrideDateFormats({ id, overrideDateConfigs }: LanguageRow): void {
  if (!bundle('STUDY', id)) {
    logger.warn(
      `Unable to locate target ${id} STUDY language resource with the provided options, creating a new STUDY resource.`,
    );
    // Without this the lookup below would find nothing and target.get would fail.
    QV.strings.addLanguageResources({ ...toPair(id), namespace: 'STUDY' });
  }
  const target = bundle('STUDY', id);
  // The merge is one level deep: an overridden key replaces the whole earlier value and other keys
  // stay.
  target.set('dateConfigs', { ...target.get('dateConfigs'), ...overrideDateConfigs });
}

export default {
  rules: [
    {
      id: 'generateLanguageMappings',
      trigger: [
        'APPLICATION:Loaded',
        'NAVIGATE:screenshot/screenshot',
        'NAVIGATE:trainer/trainerLanguageSelection',
      ],
      salience: 30,
      evaluate: select('mappedFrom', 'mappedLangs', () => isScreenshotMode() || isTrainer()),
      resolve: [
        {
          action({ mappedLangs }: Selection) {
            // Backbone sorts a collection with a comparator as models are added, so the copies
            // take their place by id.
            QV.strings.comparator = 'id';
            mappedLangs.forEach(addMappedLanguage);
          },
        },
      ],
    },
    {
      id: 'replaceLocalized',
      trigger: ['APPLICATION:Loaded', 'NAVIGATE:screenshot/screenshot'],
      salience: 29,
      evaluate: select('replaceLocalized', 'replacementLangs', isScreenshotMode),
      resolve: [
        {
          action: async ({ replacementLangs }: Selection) => {
            await Promise.all(replacementLangs.map(replaceDisplayName));
            return true;
          },
        },
      ],
    },
    {
      id: 'overrideDateConfigs',
      trigger: [
        'APPLICATION:Loaded',
        'NAVIGATE:screenshot/screenshot',
        'NAVIGATE:screenshot/screenshotModeSelection',
        'NAVIGATE:trainer/trainerLanguageSelection',
      ],
      salience: 28,
      evaluate: select('overrideDateConfigs', 'overrideDateConfigLangs', isScreenshotMode),
      resolve: [
        {
          action: ({ overrideDateConfigLangs }: Selection) =>
            overrideDateConfigLangs.forEach(overrideDateFormats),
        },
      ],
    },
  ],
} satisfies StudyDesignFragment;
