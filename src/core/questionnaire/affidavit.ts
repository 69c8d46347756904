import type Backbone from 'backbone';
import { QV } from '@/application';
import type { WidgetRecord } from '../widgets/types';
import type { QuestionRecord, ScreenRecord } from './types';

export const AFFIDAVIT = 'AFFIDAVIT';

/** The closing statement that a user confirms before a form is stored. */
export interface AffidavitRecord {
  id: string;
  text: string[];
  templates: { question: string };
  /** The confirmation's name at the back end. */
  krSig: string;
  widget: WidgetRecord;
}

/** The affidavit that the questionnaire names, or else the role's own; none where the questionnaire wants none. */
export function findAffidavit(questionnaire: Backbone.Model, roleId?: string): AffidavitRecord | undefined {
  const named = questionnaire.get('affidavit');
  if (named === false) return undefined;
  const affidavits: AffidavitRecord[] = QV.StudyDesign.affidavits ?? [];
  const wanted = named ?? QV.StudyDesign.roles.get(roleId as string)?.get('defaultAffidavit');
  const find = (id: string) => affidavits.find((affidavit) => affidavit.id === id);
  return find(wanted) ?? find('DEFAULT');
}

/** The affidavit as the last screen of the diary. Its answer is stored apart, under the affidavit's own name. */
export function affidavitScreen(affidavit: AffidavitRecord): {
  screen: ScreenRecord;
  question: QuestionRecord;
} {
  const { text, templates, widget } = affidavit;
  return {
    screen: { id: AFFIDAVIT, questions: [{ id: AFFIDAVIT, mandatory: true }] },
    question: { id: AFFIDAVIT, text, templates, widget, localOnly: true },
  };
}
