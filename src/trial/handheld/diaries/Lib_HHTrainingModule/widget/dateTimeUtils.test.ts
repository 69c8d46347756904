/*
 * Pins how picker formats become date formats, including unpadded numbers, bracketed literal text,
 * the doubled percent sign, and tokens that are unknown or cut short.
 */
import { expect, it } from 'vitest';
import { convertPickerFormatToDateFormat } from './dateTimeUtils';

it.each([
  ['%A, %B %d, %Y', 'dddd[, ]MMMM[ ]DD[, ]YYYY'],
  ['%A, %B %-d, %Y', 'dddd[, ]MMMM[ ]D[, ]YYYY'],
  ['%k:%M', 'HH[:]mm'],
  ['%0d', 'DD'],
  ['100%%', '[100][%]'],
  ['%q', 'INVALID DATE'],
  ['%', 'INVALID DATE'],
  ['%-%', 'INVALID DATE'],
  ['no tokens\nat all', '[no tokens\nat all]'],
])('"%s" becomes "%s"', (format, expected) => {
  expect(convertPickerFormatToDateFormat(format)).toBe(expected);
});
