/*
 * Builds the training's questionnaire, screens and questions from one list of questions. Small
 * helpers turn a short name such as 150_NTB into the ids and text keys of its screen, question and
 * widget, so the parts agree without being spelled out. The screens are derived from the
 * questions, and the questionnaire takes its screen ids from the screens. The branches are written
 * with the same short names and steer the practice loop and the restart from the last screen.
 */
import type { BranchRecord, QuestionRecord } from '@/core/questionnaire/types';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import type { WidgetAnswer } from '@/core/widgets/types';
import { answers, question, questionnaire, screensOf, widgetIdOf } from '../../records';
import { reviewScreen } from './reviewScreen';
import { datesAroundToday, datesUntilNow, spinnerDates, timesAroundNow } from './timeWindows';

/**
 * Prefix of the ids and group of the practice answers, so changing it also changes the text keys
 * derived from those ids.
 */
const MODULE = 'HHTrainingModule';
/**
 * Group of the two questions that make up a loop entry and of the one on 180_LOOP5. These are not
 * marked as local only here, unlike the practice questions.
 */
const LOOP = 'HH_Looping_1';

const screenId = (name: string): string => `${MODULE}_${name}`;
/**
 * For 010 this gives HHTrainingModule_010_q1. Branch conditions and text keys use this form, while
 * branch targets use the screen id without the ending.
 */
const questionId = (name: string): string => `${screenId(name)}_q1`;

/** The values "from" to "to". */
const range = (from: number, to: number): string[] =>
  Array.from({ length: to - from + 1 }, (_, index) => String(from + index));

/**
 * Has no widget, so there is nothing to answer on it.
 */
const instruction = (name: string): QuestionRecord => question(questionId(name));

/**
 * The item is named like the question itself. The parameters are spread after id and type, so a
 * parameter of either name would replace the derived value.
 */
const ask = (name: string, type: string, parameters: object, IG: string): QuestionRecord => {
  const id = questionId(name);
  return question(id, { IG, IT: id, widget: { id: widgetIdOf(id), type, ...parameters } });
};

/** A question to practise on; its answer is never stored. */
const practice = (name: string, type: string, parameters: object): QuestionRecord => ({
  ...ask(name, type, parameters, MODULE),
  localOnly: true,
});

/**
 * The values are texts, not numbers, which is why the branch on screen 200 compares with '1'.
 */
const choices = (name: string, values: string[]): WidgetAnswer[] => answers(questionId(name), values);

/** The text key of a part of a question's widget. */
const textOf = (name: string, part: string): string => `${widgetIdOf(questionId(name))}_${part}`;

/** What every widget has that opens a dialog or takes typed input. */
const titled = (name: string) => ({
  className: widgetIdOf(questionId(name)),
  modalTitle: textOf(name, 'modalTitle'),
});

/** The study's own texts take the place of the module's. */
function weatherQuestion(): QuestionRecord {
  const name = '040_CRB';
  // Only the text keys get the ending; the values stay 1 to 4, so the answers mean the same as
  // before.
  const modified = choices(name, range(1, 4)).map((answer) => ({
    ...answer,
    text: `${answer.text}_Modified`,
  }));
  // The text has to come after the spread, or the question's own key would win.
  return {
    ...practice(name, 'CustomRadioButton', { answers: modified }),
    text: `${questionId(name)}_TEXT_Modified`,
  };
}

/** The last answer, "none of these", excludes the others. */
const severalOf = (name: string) => ({
  answers: choices(name, range(1, 4)).map((answer) => ({
    ...answer,
    IT: '',
    exclude: answer.value === '4' ? ['All'] : [],
  })),
});

/**
 * Serves both scales, which run from 0 to 100. The vertical one swaps the places of its two ends,
 * has its pointer on the left, hidden at first, and shows the selected value; the horizontal one
 * doesn't show it.
 */
const analogueScale = (name: string, isVertical: boolean) => ({
  displayAs: isVertical ? 'Vertical' : 'Horizontal',
  initialCursorDisplay: false,
  reverseOnRtl: false,
  anchors: {
    min: { text: textOf(name, 'LEFT'), value: 0 },
    max: { text: textOf(name, 'RIGHT'), value: 100 },
    swapMinMaxLocation: isVertical,
  },
  pointer: isVertical ? { isVisible: true, location: 'left', displayInitially: false } : { isVisible: true },
  customProperties: { labels: { position: 'below', arrow: true, justified: 'center' } },
  selectedValue: { isVisible: isVertical, location: 'both' },
});

/**
 * What the three number spinners share. Each adds whether it is embedded and the options of its
 * input.
 */
const numberSpinner = (name: string) => ({
  ...titled(name),
  label: textOf(name, 'CLICK_TO_MAKE_SELECTION'),
  labels: { labelOne: textOf(name, 'labels_label1') },
  okButtonText: textOf(name, 'okButtonText'),
  defaultVal: 0,
});

/**
 * Starting values for the spinners' inputs, whole numbers from -10 to 99 with buttons. The one in
 * a dialog overrides two of them, so it starts at 0 and has no buttons; the embedded ones keep
 * them and differ in the layout.
 */
const spinnerInput = { min: -10, max: 99, step: '1', precision: 0, showButtons: true };

/**
 * The one place where a question is added or removed: its screen and the questionnaire's entry for
 * it follow from this list. Branches name their screens by hand, so a screen that is removed or
 * renamed here must be changed there too.
 */
const questions = [
  instruction('010'),
  instruction('020'),
  instruction('030'),
  weatherQuestion(),
  practice('040_RB', 'RadioButton', { answers: choices('040_RB', range(1, 4)) }),
  practice('050_DD', 'DropDownList', { items: choices('050_DD', range(1, 10)) }),
  practice('060_MS', 'CheckBox', severalOf('060_MS')),
  practice('060_CMS', 'CustomCheckBox', severalOf('060_CMS')),
  practice('070_NRS', 'NumericRatingScale', {
    answers: choices('070_NRS', range(0, 10)),
    width: '100',
    displayText: textOf('070_NRS', 'DisplayText'),
    text: textOf('070_NRS', 'Text'),
    reverseOnRtl: false,
    markers: {
      left: textOf('070_NRS', 'LeftMarker'),
      right: textOf('070_NRS', 'RightMarker'),
      justification: 'inside',
      position: 'below',
      arrow: true,
      spaceAllowed: 2,
    },
  }),
  practice('080_HVAS', 'VAS', analogueScale('080_HVAS', false)),
  instruction('090_VVAS1'),
  practice('090_VVAS', 'VAS', analogueScale('090_VVAS', true)),
  practice('100_DC', 'DatePicker', {
    ...titled('100_DC'),
    showLabels: false,
    paramFunctions: datesAroundToday,
  }),
  practice('110_DS', 'DateSpinner', {
    ...titled('110_DS'),
    okButtonText: textOf('110_DS', 'okButtonText'),
    label: textOf('110_DS', 'label'),
    dateFormat: 'getDateConfigShortDateFormat',
    displayFormat: 'getDateConfigDateFormat',
    storageFormat: 'YYYY-MM-DD',
    storageLocale: 'en-US',
    ...spinnerDates,
  }),
  practice('120_TP', 'TimePicker', {
    ...titled('120_TP'),
    showLabels: false,
    configuration: timesAroundNow,
  }),
  practice('130_DTC', 'DateTimePicker', {
    ...titled('130_DTC'),
    showLabels: false,
    paramFunctions: datesAroundToday,
  }),
  practice('140_NS', 'NumberSpinner', {
    ...numberSpinner('140_NS'),
    embedded: false,
    spinnerInputOptions: [{ ...spinnerInput, min: 0, showButtons: false, buttonLayout: 'vertical' }],
  }),
  practice('140_NSEH', 'NumberSpinner', {
    ...numberSpinner('140_NSEH'),
    embedded: true,
    spinnerInputOptions: [{ ...spinnerInput, buttonLayout: 'horizontal' }],
  }),
  practice('140_NSEV', 'NumberSpinner', {
    ...numberSpinner('140_NSEV'),
    embedded: true,
    inputOptions: [{ ...spinnerInput, buttonLayout: 'vertical' }],
  }),
  practice('150_NTB', 'HHTrainingModuleNumericTextBox', {
    className: widgetIdOf(questionId('150_NTB')),
    label: textOf('150_NTB', 'label'),
    placeholder: textOf('150_NTB', 'placeHolder'),
    min: 0,
    max: 99,
    step: '1',
  }),
  practice('160_FTB', 'FreeTextBox', {
    ...titled('160_FTB'),
    maxLength: 255,
    showCount: false,
    rows: 3,
    text: textOf('160_FTB', 'showCountLabel'),
    placeholder: textOf('160_FTB', 'placeholder'),
  }),
  practice('170_BC', 'BarcodeScanner', {
    className: widgetIdOf(questionId('170_BC')),
    hideManualInput: false,
    regexToMatch: '^(?=.{0,250}$)^.*$',
  }),
  instruction('180_LOOP1'),
  {
    ...practice('180_LOOP2', 'TevEngineBasedReviewScreen', {
      className: widgetIdOf(questionId('180_LOOP2')),
      ...reviewScreen,
    }),
    text: [`${questionId('180_LOOP2')}_TEXT`, `${questionId('180_LOOP2')}_BOTTOM_TEXT`],
  },
  ask(
    '180_LOOP3',
    'DateTimePicker',
    { ...titled('180_LOOP3'), showLabels: false, paramFunctions: datesUntilNow },
    LOOP,
  ),
  ask('180_LOOP4', 'RadioButton', { answers: choices('180_LOOP4', range(1, 4)) }, LOOP),
  ask('180_LOOP5', 'RadioButton', { answers: choices('180_LOOP5', ['1', '0']) }, LOOP),
  instruction('180_LOOP6'),
  instruction('190'),
  practice('200', 'RadioButton', { answers: choices('200', ['0', '1']) }),
];

/**
 * Derived once and used twice below, so the questionnaire can't list a screen that isn't defined.
 */
const screens = screensOf(questions);

/**
 * Keeps the answers on the screens that are passed over, unless a record overrides this, as the
 * restart does.
 */
const branch = (from: string, to: string, branchFunction: string): BranchRecord => ({
  branchFrom: screenId(from),
  branchTo: screenId(to),
  clearBranchedResponses: false,
  branchFunction,
});

/**
 * Going on from the review screen 180_LOOP2 leads straight to 190, past the screens that work on
 * an entry. Those lead back to the review screen; 180_LOOP3 needs no branch, as 180_LOOP4 comes
 * after it. On 200 the answer '1' meets the condition, and the module starts again at 010 with its
 * answers cleared; with '0' the condition fails and the questionnaire goes on to its end.
 */
const branches: BranchRecord[] = [
  branch('180_LOOP2', '190', 'always'),
  branch('180_LOOP4', '180_LOOP2', 'alwaysBranchBack'),
  branch('180_LOOP5', '180_LOOP2', 'alwaysBranchBack'),
  branch('180_LOOP6', '180_LOOP2', 'alwaysBranchBack'),
  {
    ...branch('200', '010', 'clearLoopingBranchingBack'),
    clearBranchedResponses: true,
    branchParams: { questionId: questionId('200'), operand: '=', value: '1' },
  },
];

/** Practice on every kind of question. The screen configuration says which of them a study shows. */
export default {
  questionnaires: [
    questionnaire(MODULE, {
      className: 'Handheld questionnaire',
      screens: screens.map(({ id }) => id),
      branches,
    }),
  ],
  screens,
  questions,
} satisfies StudyDesignFragment;
