/*
 * Registers, when imported, a function that converts the language's shortDateFormat afresh on each
 * call.
 */
import { QV } from '@/application';
import { dateConfigFormat } from './dateTimeUtils';

const getDateConfigShortDateFormat = (): string => dateConfigFormat('shortDateFormat');

QV.Widget.ParamFunctions.getDateConfigShortDateFormat = getDateConfigShortDateFormat;

export default getDateConfigShortDateFormat;
