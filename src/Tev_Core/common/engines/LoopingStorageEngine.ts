import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { BaseQuestionnaireView } from '@/core/questionnaire/BaseQuestionnaireView';
import type { QuestionView } from '@/core/questionnaire/QuestionView';
import { getStrings } from '@/core/text';
import type { WidgetAnswer } from '@/core/widgets/types';
import type { WidgetBase } from '@/core/widgets/WidgetBase';
import { Tev } from '../Tev';
import {
  dateOfTimeString,
  formatDate,
  formatDateTime,
  formatTime,
  isValidTimeString,
} from '../utilities/DateTimeUtils';
import { LoopInstances } from './LoopInstances';
import type { LoopAnswer, LoopDataType } from './loopInstance';
import { loopingStatus } from './loopingStatus';

type DateTimeWidget = WidgetBase & { dateObj?: Date; localizedDate?: string; localizedTime?: string };

const DATE_TIME_WIDGETS = ['DatePicker', 'TimePicker', 'DateTimePicker', 'DateTimePickerCustom'];
const DATE_TIME_TYPES: LoopDataType[] = ['date', 'time', 'dateTime'];

/** How the value of each type is shown; a type that isn't here is shown as it is. */
const displayed: Partial<Record<LoopDataType, (value: string) => string>> = {
  date: formatDate,
  time: formatTime,
  dateTime: (value) => formatDateTime(new Date(value)),
};

/** Where the widget of a question lists the choices that its value is one of. */
const choiceLists: Partial<Record<LoopDataType, string>> = { codeList: 'answers', dropDownList: 'items' };

const isDateTimeWidget = (widget: WidgetBase): boolean =>
  DATE_TIME_WIDGETS.includes(widget.model.get('type'));

/** The last choice whose text was asked for; a text that arrives after another choice is dropped. */
const awaited = new WeakMap<LoopAnswer, object>();

/**
 * The memory of a questionnaire's loop. It keeps the widgets of the loop's screens in step with the instance that
 * is being added or edited, and writes all instances into the form when that is complete.
 */
export class LoopingStorageEngine extends LoopInstances {
  getQuestionnaireView(): BaseQuestionnaireView {
    const refuse = (message: string): Error => {
      new Logger('loopingStorageEngine:getQuestionnaireView').error(message);
      return new Error(message);
    };
    const open = QV.Data.Questionnaire;
    if (!open) throw refuse('QuestionnaireView does NOT exist.');
    if (![open, open.questionnaire].some((view) => view instanceof BaseQuestionnaireView)) {
      throw refuse('QuestionnaireView is NOT an instance of QuestionnaireView.');
    }
    return open.questionnaire ?? open;
  }

  private questionView(questionID: string): QuestionView | undefined {
    return this.getQuestionnaireView().questionViews.find(({ id }) => id === questionID);
  }

  /** Makes the text that stands for a value. That of a choice is looked up, and arrives later. */
  updateDisplayValue(questionID: string, value: string | undefined, index: number): void {
    const answer = this.answerOf(questionID, index);
    if (!answer) return;
    awaited.delete(answer);
    const list = choiceLists[answer.dataType];
    if (value && list) this.displayChoice(answer, value, list);
    else answer.displayValue = value && (displayed[answer.dataType]?.(value) ?? value);
  }

  private displayChoice(answer: LoopAnswer, value: string, list: string): void {
    const choices = this.choicesOf(answer.questionID, list);
    if (!choices) {
      answer.displayValue = value;
      return;
    }
    const chosen = choices.find((choice) => choice.value === value);
    if (!chosen) return;
    const request = {};
    awaited.set(answer, request);
    void this.textOf(chosen).then((text) => {
      if (awaited.get(answer) === request) answer.displayValue = text;
    });
  }

  private choicesOf(questionID: string, list: string): WidgetAnswer[] | undefined {
    try {
      return this.questionView(questionID)?.widget?.model.get(list);
    } catch {
      return undefined;
    }
  }

  private textOf({ text = '' }: WidgetAnswer): Promise<string> {
    return getStrings(text, undefined, { namespace: this.getQuestionnaireView().id });
  }

  /** Keeps an answer that the user gave on its screen. Elsewhere the widget goes back to what is kept. */
  updateStorageObjectOnAnswered(questionID: string, value?: string): void {
    const index = this.currentLoopNumber;
    if (this.getStatusOfLoop(questionID, index) === loopingStatus.STATUS_AFTER_DISPLAYED) {
      this.updateValue(questionID, value, index);
      this.updateDisplayValue(questionID, value, index);
      return;
    }
    const question = this.questionView(questionID);
    if (question?.widget?.answer) this.showValue(question, this.getValue(questionID, index));
  }

  /** Makes a screen that is shown for editing hold the value of the current instance. */
  updateStorageObjectOnDisplayed(questionID: string): void {
    if (this.currentLoopNumber < 0) return;
    const question = this.questionView(questionID);
    if (question) this.showValue(question, this.getValue(questionID, this.currentLoopNumber));
  }

  private showValue(question: QuestionView, value: string | null): void {
    const { widget } = question;
    if (!widget) return;
    if (value === null) {
      widget.answer?.set({ response: undefined });
      return;
    }
    (widget.answer ?? widget.addAnswer()).set({ response: value });
    if (isDateTimeWidget(widget)) this.updateDateTimeRelatedWidgets(question, value);
  }

  /** Empties a screen that is shown for a new instance, unless the user has already been there. */
  clearScreen(questionID: string): void {
    if (this.answerOf(questionID, this.currentLoopNumber)!.value) return;
    const question = this.questionView(questionID);
    const widget = question?.widget;
    if (!widget?.answer) return;
    widget.answer.set({ response: undefined });
    widget.removeAllAnswers();
    if (isDateTimeWidget(widget)) this.clearDateTimeRelatedWidgets(question!);
    void widget.render();
    widget.completed = false;
  }

  updateDateTimeRelatedWidgets(question: QuestionView, value: string): void {
    const widget = question.widget as DateTimeWidget;
    const date = isValidTimeString(value) ? dateOfTimeString(value) : new Date(value);
    const [dateText, timeText] = [formatDate(date), formatTime(date)];
    widget.dateObj = undefined;
    if ('localizedTime' in widget) {
      widget.$('input.time-input').val(timeText);
      widget.localizedTime = timeText;
    }
    if ('localizedDate' in widget) {
      widget.dateObj = new Date(date.getFullYear(), date.getMonth(), date.getDate());
      widget.$('input.date-input').val(dateText);
      widget.localizedDate = dateText;
    }
    void widget.render();
  }

  clearDateTimeRelatedWidgets(question: QuestionView): void {
    const widget = question.widget as DateTimeWidget;
    widget.dateObj = undefined;
    if (widget.localizedTime) {
      widget.$('input.time-input').val('');
      widget.localizedTime = undefined;
    }
    if (widget.localizedDate) {
      widget.$('input.date-input').val('');
      widget.localizedDate = undefined;
    }
  }

  /** Before a new instance is added: no screen of the loop keeps what the one before it held. */
  clearAllLoopingScreensAnswersModel(): void {
    for (const { questionID, dataType } of this.fields) {
      const question = this.questionView(questionID);
      if (!question?.widget) continue;
      question.widget.answer?.set({ response: undefined });
      if (DATE_TIME_TYPES.includes(dataType)) this.clearDateTimeRelatedWidgets(question);
    }
  }

  /** Before an instance is edited: the screens of the loop hold its values. */
  updateAllLoopingScreensAnswersModelOnEdit(): void {
    for (const { questionID, value } of this.answersAt(this.currentLoopNumber)) {
      const widget = this.questionView(questionID)?.widget;
      if (value && widget) (widget.answer ?? widget.addAnswer()).set({ response: value });
    }
  }

  revertUpdatedValuesInEditModeToPrevious(): void {
    const index = this.currentLoopNumber;
    for (const answer of this.answersAt(index)) {
      answer.value = answer.prevValue;
      this.updateDisplayValue(answer.questionID, answer.value, index);
    }
    this.updateAllLoopingScreensAnswersModelOnEdit();
  }

  /** Takes what the loop's widgets hold out of the form; the instances take its place. */
  removeNonLoopingDataFromBaseQuestionnaireView(): void {
    for (const { questionIT } of this.fields) this.getQuestionnaireView().removeIT(this.key, questionIT, 0);
  }

  /** Writes each instance into the form as a repeat of the loop's item group. */
  addLoopingDataToBaseQuestionnaireView(): void {
    const view = this.getQuestionnaireView();
    this.loopingValuesObj.forEach(({ questionObjs }, position) => {
      for (const { questionID, questionIT, localOnly, value } of questionObjs) {
        if (localOnly || value == null) continue;
        view.addIT({
          question_id: questionID,
          questionnaire_id: view._id,
          response: value,
          IG: this.key,
          IGR: position + 1,
          IT: questionIT,
        });
      }
    });
  }

  /** Takes the form's answers to the loop's questions over into the current instance. */
  updateStorageObjectOnLoopEnd(): void {
    for (const { questionID, questionIT } of this.fields) {
      const value = this.getQuestionnaireView().queryAnswersByIT(questionIT)[0]?.get('response');
      this.updateValue(questionID, value, this.currentLoopNumber);
      this.updateDisplayValue(questionID, value, this.currentLoopNumber);
    }
  }

  /** Refreshes the text of an answer whose screen may not have been shown: the question's definition decides. */
  async updateQuestionObjDisplayValue(_questionIT: string, record: LoopAnswer): Promise<LoopAnswer> {
    const { questions } = this.getQuestionnaireView().data;
    const choices = questions.find(({ id }) => id === record.questionID)?.widget?.answers;
    if (!choices?.length) {
      record.displayValue = record.configFunc ? record.configFunc(record.value) : record.value;
      return record;
    }
    const chosen = choices.find(({ value }) => value === record.value);
    if (chosen) record.displayValue = await this.textOf(chosen);
    return record;
  }
}

Tev.engineClasses.LoopingStorageEngine = LoopingStorageEngine;
