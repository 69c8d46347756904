import { QV } from '@/application';
import { type RuleSet, Ruvex } from './rules/Ruvex';
import type { StudyDesignSource } from './StudyDesign';
import { buildRoles } from './session';
import { Questionnaires } from './storage/models/designRecords';
import { templates } from './text';
import type { TemplateRecord } from './text/types';

/** What a study hands to the core. */
export interface StudyAssets {
  studyDesign: StudyDesignSource;
  studyRules(rules: RuleSet): void;
  studyTemplates?: TemplateRecord[];
  studyMessages(): void;
}

/**
 * Takes the study in. Roles and questionnaires become collections; everything else keeps its identity, since some
 * of it is changed while the app runs.
 */
export function takeAssets({ studyDesign, studyRules, studyTemplates, studyMessages }: StudyAssets): void {
  const { questionnaires, roles, ...settings } = studyDesign;
  QV.StudyDesign = {
    ...settings,
    questionnaires: new Questionnaires(questionnaires),
    roles: buildRoles(roles),
  } as typeof QV.StudyDesign;
  studyRules(Ruvex.rules);
  templates.set(studyTemplates ?? [], { add: true, merge: true, remove: false });
  studyMessages();
}
