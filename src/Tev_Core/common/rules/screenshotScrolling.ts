/*
 * Scrolls the page back to its top when a questionnaire is displayed, if isScreenshot holds.
 */
import type { StudyDesignFragment } from '@/core/StudyDesign';

export default {
  rules: [
    {
      id: 'checkScreenForScrolling',
      trigger: 'QUESTIONNAIRE:Displayed',
      salience: 100,
      evaluate: 'isScreenshot',
      resolve: [{ action: () => window.scrollTo(0, 0) }],
    },
  ],
} satisfies StudyDesignFragment;
