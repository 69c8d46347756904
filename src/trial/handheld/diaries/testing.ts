import Backbone from 'backbone';
import { afterEach, beforeEach } from 'vitest';
import { QV } from '@/application';
import { MessageRepo } from '@/core/messages';
import { openQuestionnaire, type QuestionnaireView } from '@/core/questionnaire';
import { element, next } from '@/core/questionnaire/testing';
import { Ruvex } from '@/core/rules';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import { Answers } from '@/core/storage/models/Answer';
import '@/Tev_Core/common/branching';
import '@/Tev_Core/common/widgets/Tev_NumericTextBox';

/** Lets the tests of a file open the diaries of a study. */
export function useDiaries({
  questionnaires = [],
  screens,
  questions,
  rules = [],
  messages = [],
}: StudyDesignFragment): void {
  MessageRepo.add(...messages);
  beforeEach(() => {
    localStorage.clear();
    Object.assign(QV.StudyDesign, {
      questionnaires: new Backbone.Collection(questionnaires),
      screens,
      questions,
    });
    for (const rule of rules) Ruvex.rules.add(rule);
  });
  afterEach(() => {
    for (const { id } of rules) Ruvex.rules.remove(id);
  });
}

/** Opens a diary, at one of its screens if need be. */
export async function openAt(id: string, screenId?: string): Promise<QuestionnaireView> {
  await openQuestionnaire(id);
  const view: QuestionnaireView = QV.Data.Questionnaire;
  if (screenId) {
    view.screenStack.push(screenId);
    await view.displayScreen(screenId);
  }
  return view;
}

export const nextIsRefused = (): boolean => element('#nextItem').disabled;

/** Goes on from the current screen and tells where to. */
export async function goOn(): Promise<string> {
  await next();
  return QV.Data.Questionnaire.currentScreenId;
}

/** Confirms the form and gives what is stored of it, by item. */
export async function finish(): Promise<Record<string, string>> {
  element('.screen.AFFIDAVIT input').click();
  await next();
  const stored = await Answers.fetchCollection();
  return Object.fromEntries(stored.map((answer) => [answer.get('OQ_Alias'), answer.get('response')]));
}
