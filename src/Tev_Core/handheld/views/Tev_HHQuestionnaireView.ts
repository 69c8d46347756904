import { Logger } from '@/core/log/Logger';
import { QuestionnaireView } from '@/core/questionnaire';
import type { BranchRecord } from '@/core/questionnaire/types';
import { COOL, mix } from '@/core/registry';
import { Ruvex } from '@/core/rules';
import { Tev_ConfigureAffidavitForScreenshots_Mixin } from '@/Tev_Core/common/mixins/Tev_ConfigureAffidavitForScreenshots_Mixin';
import { isScreenshotMode } from '@/Tev_Core/common/utilities/deviceStatusUtils';

const logger = new Logger('Tev_HHQuestionnaireView');
const Base: typeof QuestionnaireView = mix(COOL.getClass('QuestionnaireView', QuestionnaireView)).with(
  Tev_ConfigureAffidavitForScreenshots_Mixin,
);

/** A diary that lets the study's rules work on it before its first screen is chosen. */
export class Tev_HHQuestionnaireView extends Base {
  override async render(id?: string): Promise<void> {
    try {
      await this.drawFrame();
      await Ruvex.trigger(`QUESTIONNAIRE:Rendered/${this.id}`, { questionnaire: this.id }, this);
      const initialScreen = await this.chooseInitialScreen();
      await this.displayScreen(id ?? initialScreen);
      if (id === undefined) this.screenStack.push(initialScreen);
      this.delegateEvents();
    } catch (error) {
      if ((error as { doNotLog?: boolean } | undefined)?.doNotLog) return;
      logger.error('From render.QUESTIONNAIRE:Rendered: ', error);
      throw error;
    }
  }

  /** Pictures start at the first screen, whatever the branches say. */
  private async chooseInitialScreen(): Promise<string> {
    const { id } = this.data.screens[0];
    const branches: BranchRecord[] = this.model.get('initialScreen') ?? [];
    for (const branch of branches) branch.branchFrom = id;
    if (isScreenshotMode()) return id;
    return (await this.evaluateBranching(branches, id, this.answers, this))?.branchTo ?? id;
  }
}

COOL.add('QuestionnaireView', Tev_HHQuestionnaireView);
