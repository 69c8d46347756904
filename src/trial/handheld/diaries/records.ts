import { md5 } from '@noble/hashes/legacy.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import _ from 'underscore';
import type { QuestionnaireRecord, QuestionRecord, ScreenRecord } from '@/core/questionnaire/types';
import type { WidgetAnswer } from '@/core/widgets/types';

/** Every record carries an opaque id of 24 hexadecimal digits. */
const horizonId = (id: string): string => bytesToHex(md5(utf8ToBytes(id))).slice(0, 24);

/** A subject's diary on the handheld. */
export const questionnaire = (
  id: string,
  fields: Pick<QuestionnaireRecord, 'className' | 'screens' | 'branches'>,
): QuestionnaireRecord => ({
  id,
  SU: id,
  deviceType: 'mivora',
  displayName: 'DISPLAY_NAME',
  previousScreen: false,
  initialScreen: [],
  accessRoles: ['subject'],
  isKelvane: false,
  horizonId: horizonId(id),
  ...fields,
});

/** The screens that the questions are named after: "X_q1" and "X_q2" stand on the screen X, and each must be answered. */
export const screensOf = (questions: readonly QuestionRecord[]): ScreenRecord[] =>
  Object.entries(_.groupBy(questions, ({ id }) => id.replace(/_q\d+$/, ''))).map(([id, asked]) => ({
    id,
    className: id,
    deviceType: 'mivora',
    horizonId: horizonId(id),
    questions: asked.map((question) => ({ id: question.id, mandatory: true })),
  }));

/** A question that only informs, unless the fields give it a widget. */
export const question = (id: string, fields: Partial<QuestionRecord> = {}): QuestionRecord => ({
  id,
  text: `${id}_TEXT`,
  title: '',
  className: id,
  horizonId: horizonId(id),
  ...fields,
});

export const widgetIdOf = (questionId: string): string => `${questionId}_W0`;

/** The answers of a question; their texts are counted from 0. */
export const answers = (questionId: string, values: readonly string[]): WidgetAnswer[] =>
  values.map((value, index) => ({ text: `${widgetIdOf(questionId)}_A${index}`, value }));
