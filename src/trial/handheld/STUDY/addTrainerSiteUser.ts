/*
 * Creates the site user for trainer mode from the study design's default language and trainer
 * password. The user takes its sync value from the stored site.
 */
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { hashAnswer, hashPassword, newSalt } from '@/core/session/digests';
import { storedSite } from '@/core/session/storedSite';

const logger = new Logger('StudyRules:AddTrainerSiteUser');

/** The back-office portal's field holds no more. */
const SALT_LENGTH = 36;
const LETTERS_AND_DIGITS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789';

/**
 * Prefers the shared salt maker and builds a salt of 36 letters and digits where getRandomValues
 * is missing.
 */
function makeSalt(): string {
  if (typeof globalThis.crypto?.getRandomValues === 'function') return newSalt();
  const pick = () => LETTERS_AND_DIGITS[Math.floor(Math.random() * LETTERS_AND_DIGITS.length)];
  return Array.from({ length: SALT_LENGTH }, pick).join('');
}

/** Gives a device in trainer mode somebody of the site's staff to sign in as. */
export async function addTrainerSiteUser(): Promise<void> {
  // A failure ends in the log and the promise still resolves, so the install rule that waits for
  // it can call back and go on.
  try {
    const { defaultLanguage, defaultLocale, trainerSiteUserPassword } = QV.StudyDesign;
    const salt = makeSalt();
    const { krdom } = storedSite();
    await new QV.Model.User().save({
      username: 'Trainer Site User',
      language: `${defaultLanguage}-${defaultLocale}`,
      password: hashPassword(trainerSiteUserPassword, salt),
      salt,
      secretQuestion: '0',
      secretAnswer: hashAnswer(trainerSiteUserPassword),
      role: 'site',
      active: 1,
      userType: '',
      syncValue: krdom,
    });
    logger.info('Successfully saved trainer site user');
  } catch (error) {
    logger.error('Failed to save trainer site user', error);
  }
}
