import type { BaseQuestionnaireView } from '@/core/questionnaire/BaseQuestionnaireView';
import type { Matrix } from '@/core/widgets/Matrix';
import type { WidgetBase } from '@/core/widgets/WidgetBase';

/** A measurement and the box that says that it was not done: one of the two is given, never both. */
export interface Measurement {
  box: string;
  widget: string;
}

export const temperature: Measurement = { box: 'PRTDIARY150_q2', widget: 'PRTDIARY150_q1' };
export const oxygen: Measurement = { box: 'PRTDIARY160_q2', widget: 'PRTDIARY160_q1' };

function widgetsOf(view: BaseQuestionnaireView, { box, widget }: Measurement): [WidgetBase, WidgetBase] {
  const find = (id: string) => view.questionViews.find((question) => question.id === id)!.widget!;
  return [find(box), find(widget)];
}

const isTicked = (box: WidgetBase): boolean => box.answer?.get('response') === '1';

function setOptional(widget: WidgetBase, isOptional: boolean): void {
  widget.mandatory = !isOptional;
  widget.completed = isOptional || widget.answers.length > 0;
}

/** The cells of the temperature, tenths first; other measurements have none. */
const cellsOf = (widget: WidgetBase): WidgetBase[] =>
  ((widget as Matrix).questionViews ?? []).map((cell) => cell.widget!);

/** Asks for the measurement unless the box is ticked. Tenths of a degree are never required. */
function setRequirements(box: WidgetBase, widget: WidgetBase): void {
  const isNotDone = isTicked(box);
  const [tenths, degrees] = cellsOf(widget);
  if (!degrees) {
    setOptional(widget, isNotDone);
    return;
  }
  setOptional(tenths, true);
  setOptional(degrees, isNotDone);
  widget.mandatory = !isNotDone;
}

/** The screen shows: its configuration requires both, so the one that isn't needed is let go. */
export function showMeasurement(view: BaseQuestionnaireView, measurement: Measurement): void {
  const [box, widget] = widgetsOf(view, measurement);
  box.completed = true;
  setRequirements(box, widget);
}

/** The box was ticked, which empties the measurement, or cleared. */
export function answerBox(view: BaseQuestionnaireView, measurement: Measurement): void {
  const [box, widget] = widgetsOf(view, measurement);
  if (isTicked(box)) widget.removeAllAnswers();
  box.completed = true;
  setRequirements(box, widget);
}

/** Something was measured after all: the tick goes, and the measurement can't be left out without it again. */
export function measure(view: BaseQuestionnaireView, measurement: Measurement): void {
  const [box, widget] = widgetsOf(view, measurement);
  if (!isTicked(box)) return;
  box.removeAllAnswers();
  box.completed = true;
  setRequirements(box, widget);
}
