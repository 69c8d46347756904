/*
 * Declares the diary as data: question records, the screens derived from them, the branches
 * between those screens and the questionnaire that ties them together. The builders turn an id, an
 * item and a list of values into a question, and the list of questions then decides the rest,
 * since screens are grouped by question id and keep the list's order. Branches name screens and
 * questions by the same ids, so a renamed question has to be renamed there too.
 */
import type { BranchRecord, QuestionRecord } from '@/core/questionnaire/types';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import { getTemperatureMax, getTemperatureMin } from '../../STUDY/ZelTools';
import { answers, question, questionnaire, screensOf, widgetIdOf } from '../records';

const LEVELS = ['0', '1', '2', '3'];
const SENSE_LEVELS = ['0', '1', '2'];
/**
 * The order matters, because answer texts go by position: '1' gets the text ending in _A0 and '0'
 * the one ending in _A1. Swapping the two would put each label on the other value.
 */
const YES_NO = ['1', '0'];

/**
 * For 'PRTDIARY170_q1' the widget becomes 'PRTDIARY170_q1_W0' and the text key of its first answer
 * 'PRTDIARY170_q1_W0_A0'.
 */
const choice = (id: string, IT: string, values: string[]): QuestionRecord =>
  question(id, {
    IG: 'PRTDIARY',
    IT,
    widget: { id: widgetIdOf(id), type: 'CustomRadioButton', answers: answers(id, values) },
  });

/** How severe a symptom was, with the symptom itself in large letters. */
const severity = (id: string, IT: string): QuestionRecord => ({
  ...choice(id, IT, LEVELS),
  templates: { question: 'PRTDIARY:SymptomQuestion' },
});

/** The box that says that a measurement was not done. */
const notDone = (id: string, IT: string): QuestionRecord =>
  question(id, {
    IG: 'PRTDIARY',
    IT,
    widget: {
      id: widgetIdOf(id),
      type: 'CheckBox',
      answers: answers(id, ['1']).map((answer) => ({ ...answer, IT, exclude: ['All'] })),
    },
  });

/**
 * Spread into both cells, so that they differ only in item, range and length. The pattern matches
 * exactly one digit, so a decimal point or a minus sign fails it.
 */
const digits = { step: 1, allowedKeyRegex: /^[0-9]$/ };

/** Each cell stores an item of its own, so the question has none. */
const temperature = question('PRTDIARY150_q1', {
  IG: 'PRTDIARY',
  widget: {
    id: 'PRTDIARY150_q1_W0',
    type: 'MatrixNumberInput',
    className: 'PRTDIARY150_q1_W0',
    questionWidth: '0%',
    questions: [{ text: 'PRTDIARY150_decimal_char' }],
    matrixHeaders: [{ text: 'HEADER_RIGHT' }, { text: 'HEADER_LEFT' }],
    matrixAnswers: [
      [
        { IT: 'TEMPRT1N_right', min: 0, max: 9, maxLength: 1, ...digits },
        { IT: 'TEMPRT1N_left', min: getTemperatureMin, max: getTemperatureMax, maxLength: 3, ...digits },
      ],
    ],
  },
});

/**
 * One whole value from 1 to 100, stored under the question's own item, unlike the temperature.
 */
const oxygen = question('PRTDIARY160_q1', {
  IG: 'PRTDIARY',
  IT: 'OXYGEN1N',
  widget: {
    id: 'PRTDIARY160_q1_W0',
    type: 'NumericTextBox',
    className: 'PRTDIARY160_q1_W0',
    label: 'PRTDIARY160_q1_W0_label',
    placeholder: '',
    min: 1,
    max: 100,
    step: '1',
  },
});

const questions = [
  question('PRTDIARY001_q1'),
  severity('PRTDIARY010_q1', 'STNOSE1L'),
  severity('PRTDIARY020_q1', 'THROAT1L'),
  severity('PRTDIARY030_q1', 'BREATH1L'),
  severity('PRTDIARY040_q1', 'COUGHS1L'),
  severity('PRTDIARY050_q1', 'ENERGY1L'),
  severity('PRTDIARY060_q1', 'MUSCLE1L'),
  severity('PRTDIARY070_q1', 'HEDACH1L'),
  severity('PRTDIARY080_q1', 'SHIVER1L'),
  severity('PRTDIARY090_q1', 'FEVRSH1L'),
  severity('PRTDIARY100_q1', 'NAUSEA1L'),
  choice('PRTDIARY110_q1', 'VOMITG1L', LEVELS),
  choice('PRTDIARY120_q1', 'DIARHA1L', LEVELS),
  choice('PRTDIARY130_q1', 'SMELNG1L', SENSE_LEVELS),
  choice('PRTDIARY140_q1', 'TASTNG1L', SENSE_LEVELS),
  temperature,
  notDone('PRTDIARY150_q2', 'TEMPND1B'),
  oxygen,
  notDone('PRTDIARY160_q2', 'OXYGND1B'),
  choice('PRTDIARY170_q1', 'NEWMED1L', YES_NO),
  question('PRTDIARY171_q1'),
  choice('PRTDIARY180_q1', 'OTHRSM1L', YES_NO),
  question('PRTDIARY181_q1'),
  question('PRTDIARY190_q1'),
];

/**
 * The 24 questions make 22 screens, as each of the two measurements shares its screen with its
 * box. All questions start out mandatory here; the rules loosen that for the measurements once
 * their screen shows.
 */
const screens = screensOf(questions);

/**
 * Spread into a branch record: '1' for PRTDIARY170_q1 leads to PRTDIARY171, '0' past it to
 * PRTDIARY180.
 */
const ifAnswered = (questionId: string, value: string) => ({
  branchFunction: 'compare',
  branchParams: { op: '==', value, questionId },
});

/** Where a branch has a function of its own, that function chooses the target. */
const branches: BranchRecord[] = [
  {
    spec_id: 'B45',
    branchFrom: 'PRTDIARY170',
    branchTo: 'PRTDIARY171',
    ...ifAnswered('PRTDIARY170_q1', '1'),
  },
  {
    spec_id: 'B47',
    branchFrom: 'PRTDIARY170',
    branchTo: 'PRTDIARY180',
    ...ifAnswered('PRTDIARY170_q1', '0'),
  },
  {
    spec_id: 'B46',
    branchFrom: 'PRTDIARY180',
    branchTo: 'PRTDIARY181',
    ...ifAnswered('PRTDIARY180_q1', '1'),
  },
  {
    spec_id: 'B48',
    branchFrom: 'PRTDIARY180',
    branchTo: 'AFFIDAVIT',
    branchFunction: 'PRTDIARY180_Branching',
  },
  {
    spec_id: 'B184',
    branchFrom: 'PRTDIARY181',
    branchTo: 'PRTDIARY190',
    branchFunction: 'PRTDIARY181_Branching',
  },
];

export default {
  questionnaires: [
    questionnaire('PRTDIARY', { className: 'questionnaire', screens: screens.map(({ id }) => id), branches }),
  ],
  screens,
  questions,
} satisfies StudyDesignFragment;
