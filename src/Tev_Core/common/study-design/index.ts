import { mergeObjects } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import affidavits from './affidavits';
import general from './general';
import roles from './roles';
import securityQuestions from './security-questions';
import supportOptions from './support-options';

export default mergeObjects<StudyDesignFragment>(
  general,
  affidavits,
  roles,
  securityQuestions,
  supportOptions,
);
