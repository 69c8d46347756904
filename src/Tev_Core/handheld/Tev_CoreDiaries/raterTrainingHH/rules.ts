/*
 * Fetches the rater training when its questionnaire opens, behind a wait notice that is taken away
 * as the last step.
 */
import type { StudyDesignFragment } from '@/core/StudyDesign';

export default {
  rules: [
    {
      id: 'RaterTrainingDiaryStart',
      trigger: 'QUESTIONNAIRE:Open/Rater_Training',
      evaluate: true,
      resolve: [
        { action: 'displayMessage', data: 'PLEASE_WAIT' },
        { action: 'getRaterTraining' },
        { action: 'removeMessage' },
      ],
    },
  ],
} satisfies StudyDesignFragment;
