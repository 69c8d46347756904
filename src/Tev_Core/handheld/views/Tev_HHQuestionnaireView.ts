/*
 * Replaces the registered questionnaire view with one that fires a study trigger before it settles
 * the opening screen. A render without a requested screen reaches `firstScreen`, which runs the
 * rules and then follows the diary's initial branches. Errors marked `doNotLog` end the render
 * quietly.
 */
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
      await super.render(id);
    } catch (error) {
      // The promise then resolves as if the drawing had succeeded, so a caller can't tell the two
      // apart.
      if ((error as { doNotLog?: boolean } | undefined)?.doNotLog) return;
      logger.error('From render.QUESTIONNAIRE:Rendered: ', error);
      throw error;
    }
  }

  /** Pictures start at the first screen, whatever the branches say. */
  protected override async firstScreen(): Promise<string> {
    // Awaited before `initialScreen` is read, so a rule can still change the branches. It runs in
    // screenshot mode too.
    await Ruvex.trigger(`QUESTIONNAIRE:Rendered/${this.id}`, { questionnaire: this.id }, this);
    const id = await super.firstScreen();
    const branches: BranchRecord[] = this.model.get('initialScreen') ?? [];
    // The initial branches name no origin of their own, so they are made to start at the screen
    // the core chose.
    for (const branch of branches) branch.branchFrom = id;
    if (isScreenshotMode()) return id;
    // With S1 as first screen and a branch to S2 whose function yields true, the diary opens at
    // S2; without a matching branch it stays at S1.
    return (await this.evaluateBranching(branches, id, this.answers, this))?.branchTo ?? id;
  }
}

COOL.add('QuestionnaireView', Tev_HHQuestionnaireView);
