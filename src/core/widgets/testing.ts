import Backbone from 'backbone';
import $ from 'jquery';
import { vi } from 'vitest';
import { QV } from '@/application';
import type { QuestionRecord } from '../questionnaire/types';
import { strings } from '../text';
import type { WidgetRecord } from './types';
import type { AnsweredQuestionnaire, WidgetBase } from './WidgetBase';

/** An open questionnaire without screens: it holds answers and the questions made so far. */
export function openQuestionnaire(id = 'DIARY'): AnsweredQuestionnaire {
  const answers = new Backbone.Collection<Backbone.Model>();
  return {
    id,
    answers,
    data: {},
    questionViews: [],
    getCurrentIGR: () => 0,
    queryAnswersByID: (question_id) => answers.where({ question_id }),
  };
}

/** Test pages have no canvas to draw on, nor tell of changed sizes: what signs needs both. */
export function fakeCanvas(): void {
  class NoObserver {
    observe() {}
    disconnect() {}
  }
  vi.stubGlobal('ResizeObserver', NoObserver);
  HTMLCanvasElement.prototype.getContext = (() =>
    new Proxy({}, { get: () => () => {}, set: () => true })) as any;
}

/** Draws a widget on the page, as the question with the given record does. */
export async function ask<W extends WidgetBase>(
  record: Omit<WidgetRecord, 'id'> & { id?: string },
  { questionnaire = openQuestionnaire(), mandatory = true, ...question }: AskOptions = {},
): Promise<W> {
  const fields = { id: 'Q1', IG: 'GROUP', IT: 'ITEM', ...question };
  const view: any = { id: fields.id, model: new Backbone.Model(fields) };
  view.widget = new QV.Widget[record.type]({
    model: { id: `${fields.id}_W`, ...record },
    parent: document.body,
    question: view,
    questionnaire,
    mandatory,
  });
  questionnaire.questionViews.push(view);
  await view.widget.render();
  return view.widget;
}

type AskOptions = Partial<QuestionRecord> & { questionnaire?: AnsweredQuestionnaire; mandatory?: boolean };

/** Types a whole text into the widget's input, as a paste does. */
export function type(widget: WidgetBase, text: string): void {
  widget.$('input').val(text).trigger('input');
}

export const click = (widget: WidgetBase, selector: string): void => {
  $(widget.el).find(selector).trigger('click');
};

export const responses = (widget: WidgetBase): string[] => widget.answers.map((one) => one.get('response'));

/** Gives the diary its texts, in the language that the app then runs in. */
export function registerTexts(resources: Record<string, string>, namespace = 'DIARY'): void {
  QV.Preferred = { language: 'en', locale: 'US' };
  strings.addLanguageResources({ namespace, language: 'en', locale: 'US', resources });
}
