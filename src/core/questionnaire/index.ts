export { BaseQuestionnaireView } from './BaseQuestionnaireView';
export { BranchHelpers } from './BranchHelpers';
export { CompletionView } from './CompletionView';
export { openQuestionnaire } from './openQuestionnaire';
export { QuestionnaireView } from './QuestionnaireView';
export { QuestionView } from './QuestionView';
export type * from './types';
