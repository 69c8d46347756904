import { MessageRepo } from '@/core/messages';
import type { RuleSet } from '@/core/rules/Ruvex';
import type { StudyDesignFragment, StudyDesignSource } from '@/core/StudyDesign';
import { dynamicText } from '@/core/text';
import type { TemplateRecord } from '@/core/text/types';

/** What the core takes from a study when it starts. */
export interface TrialAssets {
  studyDesign: StudyDesignSource;
  /** Adds the study's rules; each takes the place of a rule with its id. */
  studyRules(rules: Pick<RuleSet, 'find' | 'remove' | 'add'>): void;
  studyTemplates?: TemplateRecord[];
  studyMessages(): void;
}

/**
 * Parts the merged study into its configuration and the lists that the core takes in by themselves. Dynamic
 * texts are registered at once, since any text may need them.
 */
export function processTrialAssets({ studyDesign }: { studyDesign: StudyDesignFragment }): TrialAssets {
  const { rules = [], templates, messages = [], dynamicText: texts = [], ...configuration } = studyDesign;
  dynamicText.add(texts);
  return {
    studyDesign: configuration as StudyDesignSource,
    studyRules(known) {
      for (const rule of rules) {
        if (known.find(rule.id)) known.remove(rule.id);
        known.add(rule);
      }
    },
    studyTemplates: templates,
    studyMessages: () => MessageRepo.add(...messages),
  };
}
