export type LoopDataType = 'date' | 'time' | 'dateTime' | 'value' | 'codeList' | 'dropDownList';

/** One question of a loop. */
export interface LoopField {
  questionID: string;
  questionIT: string;
  /** Never stored with the form. */
  localOnly: boolean;
  dataType: LoopDataType;
}

/** The answer to a question in one instance of the loop. */
export interface LoopAnswer extends LoopField {
  value?: string;
  /** What it was when editing began. */
  prevValue?: string;
  displayValue?: string;
  status?: number;
  /** Historical entries say by themselves what is shown of them. */
  consideredForReviewScreen?: boolean;
  configFunc?: (value?: string) => string;
}

/** One time through the questions of a loop, or an earlier entry that is only shown. */
export interface LoopInstance {
  questionObjs: LoopAnswer[];
  /** Names the instance's row on the review screen. */
  uniqueIDForView: string;
  historical: boolean;
}

const HOLDER = 'The TevEngineBasedLoopingStorageClass this.historicalLoopingValuesObj';
const ANSWER_FIELDS = ['dataType', 'questionID', 'questionIT', 'localOnly', 'value', 'displayValue'] as const;

function expectField(isThere: boolean, field: string, ending = ''): void {
  if (!isThere) throw new Error(`${HOLDER} expects a '${field}' property${ending}`);
}

export function checkHistoricalEntries(entries: readonly LoopInstance[]): void {
  for (const { uniqueIDForView, historical, questionObjs } of entries) {
    expectField(Boolean(uniqueIDForView), 'uniqueIDForView', '.');
    expectField(historical === true, 'historical', '.');
    expectField(Array.isArray(questionObjs), 'questionObjs', ' as an array.');
    for (const answer of questionObjs) {
      expectField(answer.consideredForReviewScreen != null, 'consideredForReviewScreen');
      for (const field of ANSWER_FIELDS) {
        expectField(!['undefined', 'null'].includes(answer[field] as string), field);
      }
    }
  }
}
