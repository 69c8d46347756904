import { md5 } from '@noble/hashes/legacy.js';
import { sha512 } from '@noble/hashes/sha2.js';
import { bytesToHex, randomBytes, utf8ToBytes } from '@noble/hashes/utils.js';
import { convertToDate } from '../dates/dates';
import type { UnlockCodeConfig } from './types';

/** The back-office portal's field for a salt holds no more. */
const SALT_LENGTH = 36;

/** The stored form of a password. */
export const hashPassword = (password: string, salt: string): string =>
  bytesToHex(sha512(utf8ToBytes(password + salt)));

/** The stored form of the answer to a security question. */
export const hashAnswer = (answer: string): string => bytesToHex(md5(utf8ToBytes(answer)));

/** A fresh salt: the prefix followed by random digits. */
export const newSalt = (prefix = ''): string => (prefix + randomBytes(12).join('')).slice(0, SALT_LENGTH);

export const randomId = (bytes = 8): string => bytesToHex(randomBytes(bytes));

/** The code that the study coordinator tells a user who has forgotten the password. It holds for one day. */
export function unlockCode(date: Date, { seedCode, codeLength }: UnlockCodeConfig): string {
  const digest = sha512(utf8ToBytes(`${seedCode}${convertToDate(date)}`));
  return [...digest.subarray(0, codeLength)].map((byte) => byte % 10).join('');
}
