import { QV } from '@/application';
import { Ruvex } from '../rules';
import { Users } from '../storage/models/User';
import { applyPageLanguage, pairId, toPair } from '../text';

/** Who uses the app at the moment, and in which language. */
export class Context {
  /** The users known to this device, as of the last refresh. */
  users = new Users();
  private roleId?: string;

  /** The role's id. It may be set with the role's record as well. */
  get role(): string | undefined {
    return this.roleId;
  }

  set role(role: string | { id?: string | number } | undefined) {
    this.roleId = typeof role === 'object' ? String(role.id) : role;
  }

  /** The current language pair, such as "de-DE". */
  get langLoc(): string {
    return pairId(QV.Preferred);
  }

  /** Every change of the app's language goes through here. */
  async setContextLanguage(pair: string): Promise<void> {
    QV.Preferred = toPair(pair);
    applyPageLanguage();
  }

  async refresh(): Promise<void> {
    this.users = (await Users.fetchCollection()) as Users;
  }
}

const context = new Context();

export const CurrentContext = (): Context => context;

/** A list that can't be read anew stays as it was, so that the rule's later steps run. */
Ruvex.action('updateCurrentContext', () => context.refresh().catch(() => {}));
