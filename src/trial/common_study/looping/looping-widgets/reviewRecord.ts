import type { WidgetRecord } from '@/core/widgets/types';
import type { LoopDataType, LoopField } from '@/Tev_Core/common/engines/loopInstance';
import type { SortKey } from './sorting';

/** A question of the loop; one that is considered for the review screen is a column there. */
export interface ReviewField extends LoopField {
  consideredForReviewScreen: boolean;
  /** Key of the column's title. */
  text?: string;
  /** Makes the cell's markup of the display value. */
  configFunc?(displayValue: string | null): string;
  /** Shows the column's title and the row's number in place of the value. */
  autoCounter?: boolean;
}

export interface ReviewButton {
  id: string;
  text: string;
  /** Enabled without a selected row, too. */
  makeAlwaysVisible: boolean;
  /** A method of the widget, or a function that runs on it. */
  clickEventHandler: 'addButtonFunc' | 'editButtonFunc' | 'deleteButtonFunc' | ((this: any) => void);
  nextScreen?: string;
}

export interface ReviewRecord extends WidgetRecord {
  uniqueLoopIG: string;
  engineClass: string;
  numMaxLoops: number;
  addNextScreen: string;
  editNextScreen: string;
  deleteNextScreen?: string;
  maxLoopScreen?: string;
  entryText?: string;
  noEntryText?: string;
  fields: ReviewField[];
  buttons: ReviewButton[];
  sortObjArr: SortKey[];
}

const REQUIRED = ['uniqueLoopIG', 'engineClass', 'addNextScreen', 'editNextScreen', 'numMaxLoops', 'fields'];
const FIELD_TYPES: LoopDataType[] = ['codeList', 'dropDownList', 'date', 'time', 'dateTime', 'value'];
const SORT_TYPES: Array<SortKey['dataType']> = ['date', 'time', 'dateTime', 'string', 'number'];

const missing = (property: string, present = 'this property be present'): string =>
  `is missing property "${property}". It is critial that ${present}.`;

/** Tells what is wrong with the entry of a list, or gives nothing. */
type Check<T> = (entry: T) => string | false;

/** Refuses an entry that lacks the property or leaves it empty. */
const filled =
  <T>(property: keyof T & string): Check<T> =>
  (entry) =>
    !entry[property] && missing(property);

const buttonChecks: Array<Check<ReviewButton>> = [
  filled('id'),
  filled('text'),
  ({ makeAlwaysVisible }) => makeAlwaysVisible == null && missing('makeAlwaysVisible'),
  filled('clickEventHandler'),
];

const fieldChecks: Array<Check<ReviewField>> = [
  filled('questionID'),
  ({ consideredForReviewScreen: shown }) => shown == null && missing('consideredForReviewScreen'),
  ({ consideredForReviewScreen: shown, text }) =>
    shown &&
    typeof text !== 'string' &&
    missing('text', '"text" be present for field that have property "consideredForReviewScreen" set to true'),
  ({ localOnly }) => localOnly == null && missing('localOnly', '"localOnly" be present'),
  ({ questionIT }) =>
    !questionIT &&
    missing('questionIT', '"questionIT" be present for field that have property "localOnly" set to true'),
  filled('dataType'),
  ({ dataType }) =>
    !FIELD_TYPES.includes(dataType) &&
    `incorrectly defines property "field.dataType". Acceptable values are 'codeList', 'dropDownList', 'date', 'time', 'dateTime', or 'value'.`,
];

const sortChecks: Array<Check<SortKey>> = [
  filled('questionID'),
  filled('dataType'),
  ({ dataType }) =>
    !SORT_TYPES.includes(dataType) &&
    `incorrectly defines property "sortObj.dataType". Acceptable values are 'date', 'time', 'dateTime', 'string', or 'number'.`,
  filled('order'),
  ({ order }) =>
    !['asc', 'desc'].includes(order) &&
    `incorrectly defines property "sortObj.order". Acceptable values are 'asc', or 'desc'.`,
];

function checkEach<T>(name: string, entries: T[], checks: Array<Check<T>>): void {
  entries.forEach((entry, position) => {
    for (const check of checks) {
      const problem = check(entry);
      if (problem) throw new Error(`The ${name} index ${position} ${problem}`);
    }
  });
}

function refuseEmpty(property: 'buttons' | 'fields', list: unknown[]): void {
  if (list.length) return;
  throw new Error(
    `Property "${property}" in EngineBasedReviewScreen is an empty array. It is critial that this array be populated.`,
  );
}

/** A review screen that is configured wrongly would lose entries, so it is refused before it is shown. */
export function checkReviewRecord(record: ReviewRecord): void {
  const property = REQUIRED.find((name) => !record[name]);
  if (property) {
    throw new Error(
      `Missing property "${property}" in EngineBasedReviewScreen. It is critial that this attribute be entered correctly.`,
    );
  }
  refuseEmpty('buttons', record.buttons);
  checkEach('button', record.buttons, buttonChecks);
  refuseEmpty('fields', record.fields);
  checkEach('field', record.fields, fieldChecks);
  checkEach('sortObjArr', record.sortObjArr, sortChecks);
}
