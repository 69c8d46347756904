import type { LoopInstance } from '@/Tev_Core/common/engines/loopInstance';
import { readDate } from './readDate';

export interface SortKey {
  questionID: string;
  dataType: 'date' | 'time' | 'dateTime' | 'string' | 'number';
  order: 'asc' | 'desc';
}

/** An instance's id and its values by question, as they are compared. */
export interface SortRecord {
  id: string;
  values: Record<string, string | number | undefined>;
}

function comparable({ dataType }: SortKey, value?: string): string | number | undefined {
  if (dataType === 'string') return value;
  return dataType === 'number' ? Number(value) : readDate(value);
}

export function sortRecord({ uniqueIDForView, questionObjs }: LoopInstance, keys: SortKey[]): SortRecord {
  const answerTo = (id: string) => questionObjs.find(({ questionID }) => questionID === id)?.value;
  const values = keys.map((key) => [key.questionID, comparable(key, answerTo(key.questionID))]);
  return { id: uniqueIDForView, values: Object.fromEntries(values) };
}

/** The first key by which one is greater decides; what can't be read is neither greater nor less. */
export const compareBy = (keys: SortKey[]) => (one: SortRecord, other: SortRecord) => {
  for (const { questionID, order } of keys) {
    const [a, b] = [one.values[questionID]!, other.values[questionID]!];
    const sign = order === 'asc' ? 1 : -1;
    if (a > b) return sign;
    if (a < b) return -sign;
  }
  return 0;
};
