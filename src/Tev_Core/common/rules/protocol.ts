/*
 * Runs buildProtocolStrings when the application has loaded, and addProtocolToForm when a form is
 * completed for which formHasSubjectContext holds.
 */
import type { StudyDesignFragment } from '@/core/StudyDesign';

export default {
  rules: [
    {
      id: 'LoadProtocolStrings',
      trigger: 'APPLICATION:Loaded',
      salience: 15,
      evaluate: true,
      resolve: [{ action: 'buildProtocolStrings' }],
    },
    {
      id: 'SendProtocol',
      trigger: 'QUESTIONNAIRE:Completed',
      evaluate: 'formHasSubjectContext',
      resolve: [{ action: 'addProtocolToForm' }],
    },
  ],
} satisfies StudyDesignFragment;
