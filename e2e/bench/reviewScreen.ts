import type { Page } from 'playwright-core';
import { openDiary } from '../support/patient';
import { arriveAt, showWholeTraining } from '../support/training';

const REVIEW = 'HHTrainingModule_180_LOOP2';

/**
 * How long the review screen of a loop with 200 entries takes to redraw, layout included, in milliseconds. Starts
 * on the dashboard of a participant who is still to be trained, and leaves the training module open.
 */
export async function benchReviewScreen(page: Page): Promise<number[]> {
  await showWholeTraining(page);
  await openDiary(page, 'HHTrainingModule');
  await page.evaluate((id) => (globalThis as any).QV.Data.Questionnaire.displayScreen(id), REVIEW);
  await arriveAt(page, '180_LOOP2');
  return page.evaluate(async (id) => {
    const { questionViews } = (globalThis as any).QV.Data.Questionnaire;
    const { widget } = questionViews.find((question: { id: string }) => question.id === `${id}_q1`);
    for (let index = 0; index < 200; index += 1) {
      widget.engine.addNewStorageObject();
      const [date, value] = widget.engine.getLoopingObjArr()[index].questionObjs;
      const time = `${String(index % 24).padStart(2, '0')}:${String((index * 7) % 60).padStart(2, '0')}`;
      Object.assign(date, { value: `2025-03-07T${time}:00`, displayValue: `07-Mar-2025 ${time}` });
      Object.assign(value, { value: String((index % 4) + 1), displayValue: `${(index % 4) + 1}00` });
    }
    const times: number[] = [];
    for (let run = 0; run < 40; run += 1) {
      const start = performance.now();
      await widget.render();
      widget.el.getBoundingClientRect();
      times.push(performance.now() - start);
      await new Promise(requestAnimationFrame);
    }
    if (widget.$('.genericDataRowClass').length !== 200) throw new Error('Not every entry was drawn');
    return times;
  }, REVIEW);
}
