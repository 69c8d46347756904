/*
 * Registers, when imported, a function that converts the language's dateFormat on each call.
 */
import { QV } from '@/application';
import { dateConfigFormat } from './dateTimeUtils';

const getDateConfigDateFormat = (): string => dateConfigFormat('dateFormat');

QV.Widget.ParamFunctions.getDateConfigDateFormat = getDateConfigDateFormat;

export default getDateConfigDateFormat;
