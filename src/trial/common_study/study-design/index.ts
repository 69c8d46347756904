/*
 * Joins the design fragments of the study, some shared and some its own, into one object. A
 * fragment has to be imported and also passed to the merge to be part of the result.
 */
import { mergeObjects } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import affidavits from '@/Tev_Core/common/study-design/affidavits';
import environments from './environments';
import general from './general';
import languages from './languages';
import lateBinding from './lateBinding';
import roles from './roles';
import securityQuestions from './security-questions';
import supportOptions from './support-options';
import timeZones from './timeZoneConfigs';

export default mergeObjects<StudyDesignFragment>(
  general,
  affidavits,
  timeZones,
  roles,
  securityQuestions,
  supportOptions,
  environments,
  languages,
  lateBinding,
);
