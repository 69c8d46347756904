import { ArrayRef } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import type { SecurityQuestion } from '@/core/session/types';

/** Every second question is offered; the others keep their keys for users who chose them earlier. */
const securityQuestions = Array.from(
  { length: 9 },
  (_, key): SecurityQuestion => ({ text: `SECURITY_QUESTION_${key}`, key, display: key % 2 === 0 }),
);

export default {
  askSecurityQuestion: true,
  answerFormat: '^[a-zA-Z0-9]{4,32}$',
  maxSecurityQuestionAttempts: 5,
  securityQuestions: ArrayRef(securityQuestions),
} satisfies StudyDesignFragment;
