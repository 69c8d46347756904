/*
 * Sets the screen orientation before a questionnaire and after login or dashboard have rendered,
 * if isWrapped holds. If it doesn't, the questionnaire rule runs defaultAction, while the other
 * rule has no alternative.
 */
import type { StudyDesignFragment } from '@/core/StudyDesign';

export default {
  rules: [
    {
      id: 'QuestionnaireScreenSetOrientation',
      trigger: 'QUESTIONNAIRE:Before',
      salience: 100,
      evaluate: 'isWrapped',
      resolve: [{ action: 'setScreenOrientation' }],
      reject: [{ action: 'defaultAction' }],
    },
    {
      id: 'DashboardSetOrientation',
      trigger: ['LOGIN:Rendered', 'DASHBOARD:Rendered'],
      salience: 100,
      evaluate: 'isWrapped',
      resolve: [{ action: 'removeMessage' }, { action: 'setScreenOrientation', data: { setDefault: true } }],
    },
  ],
} satisfies StudyDesignFragment;
