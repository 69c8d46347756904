/*
 * Supplies the values that the tool's messages insert into their texts, as records of an id and an
 * `evaluate` function. Many come in pairs, a value from the script's metadata beside the present
 * one of this app, so that a message can show both. Values are read when a text is evaluated and
 * not when the list is built, so a script must be loaded before a recorded text is asked for.
 */
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import { isKelvane, isMivora } from '@/core/session';
import { escapeHtml, getStrings } from '@/core/text';
import type { DynamicTextRecord } from '@/core/text/types';
import { Tev } from '../Tev';
import type { AutomationController } from './AutomationController';
import type { Browser, ScriptMetaData } from './types';

const logger = new Logger('automationDynamicText');

/**
 * Looked up at each call, so that loading this module does not touch `Tev.Automation`.
 */
const tool = (): AutomationController => Tev.Automation;

const text = (id: string, evaluate: () => unknown): DynamicTextRecord => ({
  id: `Tev_Automation_${id}`,
  evaluate,
});

/** Scripts come from other devices, and the texts are markup. */
const recorded = (id: string, pick: (metaData: ScriptMetaData) => unknown): DynamicTextRecord =>
  text(`recorded${id}`, () => escapeHtml(pick(tool().scriptMetaData!)));

const selected = (name: 'selectedScript' | 'selectedState'): DynamicTextRecord =>
  text(name, () => {
    // A message about no script or state would mislead, so a missing selection throws instead of
    // showing a blank.
    if (!tool()[name]) throw new Error(`Tev.Automation.${name} is falsy`);
    return escapeHtml(tool()[name]);
  });

/**
 * Name "Chrome" and version "120" give "Chrome v.120". For a recorded browser the escaping follows
 * this step and so covers both parts.
 */
const browserText = ({ name, version }: Browser): string => `${name} v.${version}`;

async function forcedStartingView(addition = ''): Promise<string> {
  const [handheld, tablet] = await getStrings([
    'Tev_AUTOMATION_FORCED_STARTING_VIEW_HH',
    'Tev_AUTOMATION_FORCED_STARTING_VIEW_TB',
  ]);
  // `addition` is joined on as markup, without escaping, so callers must pass nothing that comes
  // from a script. An unknown modality drops it and yields "ERROR".
  if (isMivora()) return handheld + addition;
  if (isKelvane()) return tablet + addition;
  logger.error(`Unknown modality: ${QV.appName}`);
  return 'ERROR';
}

export const automationDynamicText = {
  dynamicText: [
    recorded('StudyVersion', ({ studyVersion }) => studyVersion),
    text('studyVersion', () => QV.StudyDesign.studyVersion),
    text('forcedStartingViewPB', () => forcedStartingView()),
    text('forcedStartingViewRec', () => {
      const { forceRecStartView } = QV.StudyDesign.dittoscopeConfig;
      return forcedStartingView(`<br><br>dittoscopeConfig.forceRecStartView = ${forceRecStartView}`);
    }),
    recorded('Modality', ({ modality }) => modality),
    text('modality', () => QV.appName),
    recorded('Browser', ({ browser }) => browserText(browser)),
    text('playbackBrowser', () => browserText(tool().getBrowser())),
    recorded('ClinicalTrial', ({ clinicalTrial }) => clinicalTrial),
    text('playbackClinicalTrial', () => tool().getClinicalTrial()),
    recorded('StartingRole', ({ roleStart }) => roleStart),
    text('playbackStartingRole', () => tool().currentRole()),
    recorded('StartingView', ({ startingView }) => startingView),
    text('playbackStartingView', () => QV.router.view()?.constructor.name),
    selected('selectedScript'),
    selected('selectedState'),
  ],
} satisfies StudyDesignFragment;
