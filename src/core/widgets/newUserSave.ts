import { Logger } from '../log/Logger';
import { Banner } from '../messages';
import type { BaseQuestionnaireView } from '../questionnaire/BaseQuestionnaireView';
import { Ruvex } from '../rules';
import { addUser, CurrentContext, passwordProblem, security } from '../session';
import { getStrings } from '../text';
import { type NewUser, readNewUser } from './newUser';
import { addableRoles } from './RoleSelectWidget';

const logger = new Logger('newUserSave');

/** Why a user can't be added, as a text key. */
class Refusal extends Error {}

/**
 * Saves the user whom the open diary describes. If that fails, the diary is neither stored nor closed, so that
 * nothing typed is lost and no form with a password in it is sent.
 */
Ruvex.action('newUserSave', async function (this: BaseQuestionnaireView) {
  this.data.userNotSaved = false;
  try {
    await saveNewUser(readNewUser(this));
  } catch (failure) {
    this.data.userNotSaved = true;
    const isRefusal = failure instanceof Refusal;
    logger.error('The new user is not saved', isRefusal ? failure.message : (failure as Error).name);
    Banner.show({ text: await getStrings(isRefusal ? failure.message : 'LOCAL_STORAGE_FAILURE') });
  }
  return { preventDefault: true, stopRules: this.data.userNotSaved };
});

async function saveNewUser({ username, role, language, password, salt: prefix }: Partial<NewUser>) {
  await CurrentContext().refresh();
  if (security.isDeactivated()) throw new Refusal('DEACTIVATED_LABEL');
  if (!username || !password || !language) throw new Refusal('INVALID_ENTRY');
  if (!addableRoles().some(({ id }) => id === role)) throw new Refusal('INVALID_ENTRY');
  if (passwordProblem(password, role)) throw new Refusal('INVALID_ENTRY');
  if (isTaken(username)) throw new Refusal('USER_ALREADY_EXISTS');
  await addUser({ username, role: role!, language, temporaryPassword: password, saltPrefix: prefix });
}

/** Names are told apart as people do, whatever their case and outer blanks. */
export function isTaken(username: string): boolean {
  const plain = (name = '') => name.trim().toLocaleLowerCase();
  return CurrentContext().users.some((user) => plain(user.get('username')) === plain(username));
}
