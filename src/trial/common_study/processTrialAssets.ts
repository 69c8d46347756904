import type { StudyAssets } from '@/core/assets';
import { MessageRepo } from '@/core/messages';
import type { StudyDesignFragment, StudyDesignSource } from '@/core/StudyDesign';
import { dynamicText } from '@/core/text';

/**
 * Parts the merged study into its configuration and the lists that the core takes in by themselves. Dynamic
 * texts are registered at once, since any text may need them.
 */
export function processTrialAssets({ studyDesign }: { studyDesign: StudyDesignFragment }): StudyAssets {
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
