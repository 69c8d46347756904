import { QV } from '@/application';

const SYMPTOMS = [
  'STNOSE1L',
  'THROAT1L',
  'BREATH1L',
  'COUGHS1L',
  'ENERGY1L',
  'MUSCLE1L',
  'HEDACH1L',
  'SHIVER1L',
  'FEVRSH1L',
  'NAUSEA1L',
  'VOMITG1L',
  'DIARHA1L',
];
const SENSES = ['SMELNG1L', 'TASTNG1L'];

/** There, temperatures are in degrees Fahrenheit. */
export const isUSA = (): boolean => QV.Preferred.locale === 'US';

/** The whole degrees that can be entered. */
export const getTemperatureMax = async (): Promise<number> => (isUSA() ? 115 : 46);
export const getTemperatureMin = async (): Promise<number> => (isUSA() ? 90 : 32);

const responsesTo = (IT: string): Array<string | undefined> =>
  QV.Data.Questionnaire.queryAnswersByIT(IT).map((answer: any) => answer.get('response'));

/** The latest response to an item in the open diary. */
export const getResponseValue = (IT: string): string | undefined => responsesTo(IT).at(-1);

/** The temperature as whole degrees, a point and tenths, whatever separator the language shows. */
export function getTemperature(): string | undefined {
  const degrees = getResponseValue('TEMPRT1N_left');
  return degrees && `${degrees}.${getResponseValue('TEMPRT1N_right') || '0'}`;
}

/** Not a number without a response, so that any comparison with it fails. */
const firstNumber = (IT: string): number => Number(responsesTo(IT)[0]);

/** Whether the answers given so far call for a talk with the study doctor. */
export function checkWorseningConditions(): boolean {
  const strongSymptoms = SYMPTOMS.filter((IT) => firstNumber(IT) >= 2);
  const hasFever = Number(getTemperature()) >= (isUSA() ? 100 : 38);
  return (
    strongSymptoms.length >= 2 ||
    SENSES.some((IT) => firstNumber(IT) >= 1) ||
    hasFever ||
    firstNumber('OXYGEN1N') <= 94
  );
}
