/*
 * Describes a questionnaire of one screen with one mandatory question, whose widget opens the
 * rater training in a browser.
 */
import { raterTrainingUrl } from '@/core/raterTraining';
import type { StudyDesignFragment } from '@/core/StudyDesign';

export default {
  questionnaires: [
    {
      id: 'Rater_Training',
      SU: 'Rater_Training',
      displayName: 'RATER_TRAINING',
      className: 'RaterTraining',
      screens: ['RATER_TRAINING_S_1'],
    },
  ],
  screens: [
    {
      id: 'RATER_TRAINING_S_1',
      className: 'RATER_TRAINING_S_1',
      questions: [{ id: 'RATER_TRAINING_Q_1', mandatory: true }],
    },
  ],
  questions: [
    {
      id: 'RATER_TRAINING_Q_1',
      IG: 'RaterTraining',
      IT: 'RATER_TRAINING_Q1',
      text: 'RATER_TRAINING_QUESTION_1',
      className: 'RATER_TRAINING_Q_1',
      widget: {
        id: 'RATER_TRAINING_W_1',
        type: 'Browser',
        className: 'RATER_TRAINING_W_1',
        linkText: 'RATER_TRAINING_LINK',
        // Worked out when called, not when the module loads. The pattern below is tied to the end:
        // an address ending in goodbye.html matches, one with a query after it does not.
        url: () => raterTrainingUrl('default'),
        browserCloseURLPattern: /goodbye.html$/,
      },
    },
  ],
} satisfies StudyDesignFragment;
