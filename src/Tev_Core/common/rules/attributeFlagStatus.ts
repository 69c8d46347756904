/*
 * Runs addAttributeFlagStatus when a form is completed, provided it has a subject, isn't one of
 * the excluded forms and the study's site rollout is enabled with exactly true, not merely a
 * truthy value.
 */
import { QV } from '@/application';
import type { StudyDesignFragment } from '@/core/StudyDesign';

/** Forms about users and patients, which say nothing about the study. */
const excluded = ['New_Patient', 'Edit_Patient', 'Activate_User', 'First_Site_User', 'New_User'];

export default {
  rules: [
    {
      id: 'SendAttributeFlagStatus',
      trigger: ['QUESTIONNAIRE:Completed', 'Tev:P_VISIT_QUESTIONNAIRE:Completed'],
      evaluate: ({ subject, questionnaire }) =>
        Boolean(subject) &&
        !excluded.includes(questionnaire) &&
        QV.StudyDesign.siteRolloutConfig?.enable === true,
      resolve: [{ action: 'addAttributeFlagStatus' }],
    },
  ],
} satisfies StudyDesignFragment;
