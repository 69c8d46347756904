import { lStorage } from '../storage/lStorage';

interface Limits {
  /** Wrong tries in a row. */
  attempts: number;
  /** minutes; 0 locks until somebody clears it */
  lockout: number;
}

interface Failures {
  count: number;
  last: number;
}

const PREFIX = 'failed_';

const now = (): number => new Date().getTime();

const read = (name: string): Failures => ({ count: 0, last: 0, ...lStorage.getRecord(name) });
const store = (name: string, failures: Failures): void => lStorage.setItem(name, JSON.stringify(failures));

/** Counts wrong tries, also across restarts of the app, and locks after too many. */
export class AttemptLimit {
  constructor(
    private readonly name: string,
    private readonly limits: () => Limits,
  ) {}

  isLocked(who: string | number): boolean {
    const { count, last } = read(this.key(who));
    const { attempts, lockout } = this.limits();
    if (count < attempts) return false;
    const passed = now() - last;
    // A clock that was set back doesn't shorten the waiting.
    if (passed < 0) store(this.key(who), { count, last: now() });
    if (lockout === 0 || passed < lockout * 60_000) return true;
    this.clear(who);
    return false;
  }

  fail(who: string | number): void {
    store(this.key(who), { count: read(this.key(who)).count + 1, last: now() });
  }

  clear(who: string | number): void {
    lStorage.removeItem(this.key(who));
  }

  private key(who: string | number): string {
    return `${PREFIX}${this.name}_${who}`;
  }
}
