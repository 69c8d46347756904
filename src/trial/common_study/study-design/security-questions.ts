/*
 * Keeps the shared security questions but turns off asking them.
 */
import type { StudyDesignFragment } from '@/core/StudyDesign';
import defaults from '@/Tev_Core/common/study-design/security-questions';

export default { ...defaults, askSecurityQuestion: false } satisfies StudyDesignFragment;
