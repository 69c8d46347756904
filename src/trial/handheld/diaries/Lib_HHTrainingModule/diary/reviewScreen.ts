/**
 * Describes the review screen of a loop as plain data for the looping engine: the columns, the
 * sort order and the screens that the buttons lead to. All ids come from loop screen numbers, so
 * loopQuestion(3) gives HHTrainingModule_180_LOOP3_q1. Adding and editing both lead to loop screen
 * 3, deleting to 5. Question 5 is listed without a text, so it stays a field of the entry but gets
 * no column.
 */
const loopScreen = (number: number) => `HHTrainingModule_180_LOOP${number}`;
const loopQuestion = (number: number) => `${loopScreen(number)}_q1`;

/** A loop question, and its column on the review screen if it has one. */
const field = (number: number, dataType: string, text?: string) => ({
  questionID: loopQuestion(number),
  questionIT: loopQuestion(number),
  localOnly: true,
  ...(text && { text }),
  consideredForReviewScreen: text !== undefined,
  dataType,
});

/**
 * One name yields the id, text key and handler: 'Add' gives Add_Button, ADD_BUTTON_TEXT and
 * addButtonFunc.
 */
const button = (name: 'Add' | 'Edit' | 'Delete') => ({
  id: `${name}_Button`,
  text: `${name.toUpperCase()}_BUTTON_TEXT`,
  makeAlwaysVisible: name === 'Add',
  clickEventHandler: `${name.toLowerCase()}ButtonFunc`,
});

/** Lists the entries of the practice loop, newest first. */
export const reviewScreen = {
  engineClass: 'LoopingStorageEngine',
  uniqueLoopIG: 'HH_Looping_1',
  noEntryText: 'NO_ENTRY_TEXT',
  entryText: 'ENTRY_TEXT',
  addNextScreen: loopScreen(3),
  editNextScreen: loopScreen(3),
  deleteNextScreen: loopScreen(5),
  maxLoopScreen: loopScreen(6),
  numMaxLoops: 5,
  sortObjArr: [
    { questionID: loopQuestion(3), dataType: 'date', order: 'desc' },
    { questionID: loopQuestion(4), dataType: 'number', order: 'desc' },
  ],
  fields: [
    field(3, 'dateTime', 'HEADER_DATE_TIME'),
    field(4, 'codeList', 'HEADER_VALUE'),
    field(5, 'codeList'),
  ],
  buttons: [button('Add'), button('Edit'), button('Delete')],
};
