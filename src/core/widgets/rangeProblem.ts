import { dynamicText, escapeHtml, getText } from '../text';

/** The problem of an answer out of range: the key of the sentence that names the range. */
export const OUT_OF_RANGE = 'ANSWER_OUT_OF_RANGE';

/** What the sentence about an answer out of range names. */
const range = { start: '', end: '' };

dynamicText.add([
  { id: 'rangeStart', evaluate: () => escapeHtml(range.start) },
  { id: 'rangeEnd', evaluate: () => escapeHtml(range.end) },
]);

/** Says between which values an answer must be; they are given as the patient reads them. */
export const outOfRange = (from: string, to: string): Promise<string> => {
  Object.assign(range, { start: from, end: to });
  return getText(OUT_OF_RANGE);
};
