import { escapeHtml, getText } from '../text';

/** The problem of an answer out of range: the key of the sentence that names the range. */
export const OUT_OF_RANGE = 'ANSWER_OUT_OF_RANGE';

/** Says between which values an answer must be; they are given as the patient reads them. */
export const outOfRange = (from: string, to: string): Promise<string> =>
  getText(OUT_OF_RANGE, { values: { rangeStart: escapeHtml(from), rangeEnd: escapeHtml(to) } });
