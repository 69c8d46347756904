import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { strings } from '@/core/text';
import { withinTime } from '@/core/withinTime';
import type { AutomationController } from '../AutomationController';
import type { ScriptMetaData } from '../types';

interface Check {
  message: string;
  /** The versions whose scripts are checked. */
  from?: number;
  below?: number;
  passes(metaData: ScriptMetaData, tool: AutomationController): boolean;
}

const logger = new Logger('AutomationController');

/** Without these nothing can be played. */
const hardChecks: Check[] = [
  {
    message: 'Tev_AUTOMATION_MODALITY_DIFF',
    passes: ({ modality }) => modality === QV.appName,
  },
  {
    message: 'Tev_AUTOMATION_ROLE_DIFF',
    from: 14,
    passes: ({ roleStart }, tool) => roleStart === tool.currentRole(),
  },
  {
    message: 'Tev_AUTOMATION_STARTING_VIEW_INCORRECT',
    from: 25,
    passes: ({ startingView }) => startingView === QV.router.view()?.constructor.name,
  },
  {
    message: 'Tev_AUTOMATION_NOT_ON_FORCED_STARTING_VIEW_PB',
    below: 25,
    passes: (_metaData, tool) => tool.isOnForcedStartingView(),
  },
];

/** The tester may play the script all the same. The order is that of the flags of `startPlayback`. */
const softChecks: Check[] = [
  {
    message: 'Tev_AUTOMATION_STUDY_VERSION_DIFF',
    passes: ({ studyVersion }) => studyVersion === QV.StudyDesign.studyVersion,
  },
  {
    message: 'Tev_AUTOMATION_BROWSER_NAME_DIFF',
    from: 9,
    passes: ({ browser }, tool) => browser.name === tool.getBrowser().name,
  },
  {
    message: 'Tev_AUTOMATION_BROWSER_VERSION_DIFF',
    from: 9,
    passes: ({ browser }, tool) => browser.version === tool.getBrowser().version,
  },
  {
    message: 'Tev_AUTOMATION_CLINICAL_TRIAL_DIFF',
    from: 26,
    passes: ({ clinicalTrial }, tool) => clinicalTrial === tool.getClinicalTrial(),
  },
];

/** seconds */
const LONGEST_FETCH = 10;

/** A recorded date can be in any language, and most languages have their texts a little after the app's start. */
async function withAllTexts({ controlsView }: AutomationController): Promise<void> {
  if (!strings.fetchTexts) return;
  controlsView.disableControls();
  controlsView.setInfoText('Waiting for the texts of all languages...');
  await withinTime(LONGEST_FETCH, strings.fetchTexts()).catch((error) =>
    logger.warn('Dates in other languages can not be read yet', error),
  );
  controlsView.refreshControls();
}

/** Whether a script may be played on the app as it is. */
export const startChecks = {
  /** The flags switch the soft checks off, one by one: study version, browser name, its version, clinical trial. */
  async startPlayback(this: AutomationController, scriptName: string, ...flags: boolean[]): Promise<void> {
    try {
      await withAllTexts(this);
      // From outside a recording can be started although the bar is off. It must not be lost.
      if (!this.recordingScript && (await this.mayPlay(scriptName, flags))) this.commence();
      else this.leavePlaybackLanguage();
    } catch (error) {
      this.leavePlaybackLanguage();
      throw error;
    }
  },

  async mayPlay(this: AutomationController, scriptName: string, flags: boolean[]): Promise<boolean> {
    logger.info(`Script '${scriptName}' playback started`);
    this.clearScripts();
    this.pushScript(scriptName);
    const metaData = this.scriptMetaData;
    if (!this.cmd && metaData?.nativeDate) {
      logger.error('Trying to play an empty script');
      return false;
    }
    if (!this.validateMetaData(metaData)) return false;
    const fails = ({ from = 0, below = Number.POSITIVE_INFINITY, passes }: Check): boolean =>
      metaData.autoVersion >= from && metaData.autoVersion < below && !passes(metaData, this);
    const obstacle = hardChecks.find(fails);
    if (obstacle) {
      await this.showMessage(obstacle.message);
      return false;
    }
    const difference = softChecks.findIndex((check, index) => flags[index] !== false && fails(check));
    if (difference === -1) return true;
    if (!(await this.showMessage(softChecks[difference].message))) return false;
    // Afresh, as the app may have changed meanwhile, but without what the tester has agreed to.
    return this.mayPlay(scriptName, Array(difference + 1).fill(false));
  },
};
