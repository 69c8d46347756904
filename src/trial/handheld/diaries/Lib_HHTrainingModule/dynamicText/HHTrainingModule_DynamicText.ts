import { dynamicText } from '@/core/text';
import { getLoop } from '../loop';

/** What the loop entry that is about to be deleted shows for a question. */
const shownInEntry = (questionId: string) => (): string | undefined => {
  const loop = getLoop();
  return loop.getDisplayValue(questionId, Number(loop.getCurrentLoopNumber())) || undefined;
};

dynamicText.add([
  {
    id: 'dt_ENTDATEREV',
    evaluate: shownInEntry('HHTrainingModule_180_LOOP3_q1'),
    screenshots: { getValues: () => new Date() },
  },
  {
    id: 'dt_ENTVALREV',
    evaluate: shownInEntry('HHTrainingModule_180_LOOP4_q1'),
    screenshots: { getValues: () => '100' },
  },
]);
