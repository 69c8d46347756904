import type { WidgetRecord } from '../widgets/types';

export interface BranchRecord {
  /** Absent in the records of `initialScreen`, which get the first screen's id when the diary opens. */
  branchFrom?: string;
  /** A screen id, or "AFFIDAVIT". */
  branchTo: string;
  branchFunction?: string;
  branchParams?: any;
  clearBranchedResponses?: boolean;
  spec_id?: string;
}

export interface ScreenRecord {
  id: string;
  className?: string;
  deviceType?: string;
  disableBack?: boolean;
  orientation?: string;
  horizonId?: string;
  questions: Array<{ id: string; mandatory?: boolean }>;
}

export interface QuestionRecord {
  id: string;
  IG?: string;
  IT?: string;
  skipIT?: string;
  /** Can be queried while the diary is open, and is never stored. */
  localOnly?: boolean;
  /** Text keys; of two, the second stands at the foot of the question. */
  text?: string | string[];
  title?: string;
  className?: string;
  widget?: WidgetRecord;
  [option: string]: unknown;
}

export interface QuestionnaireRecord {
  id: string;
  SU: string;
  displayName: string;
  className?: string;
  deviceType?: string;
  previousScreen?: boolean;
  screens: string[];
  branches?: BranchRecord[];
  initialScreen?: BranchRecord[];
  accessRoles?: string[];
  /** An affidavit's id, or false for none. */
  affidavit?: string | false;
  product?: string[];
  disableTimeout?: boolean;
  orientation?: string;
  horizonId?: string;
  isKelvane?: boolean;
  [option: string]: unknown;
}

/** What `addIT` takes: an answer that belongs to the form but to no widget. */
export interface AnswerItem {
  question_id: string;
  questionnaire_id: string;
  response: string;
  /** item group */
  IG: string;
  /** the group's repeat */
  IGR: number;
  /** item */
  IT: string;
}
