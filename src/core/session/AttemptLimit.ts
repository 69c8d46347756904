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
const TICK = 1000;
const TOLERATED_DRIFT = 2000;

const now = (): number => new Date().getTime();

/** How far the clock is ahead of the time that the page has been open, which nobody can set. */
const clockLead = (): number => now() - performance.now();

let knownLead = clockLead();
let watch: ReturnType<typeof setInterval> | undefined;

/** Whoever sets the clock gains nothing: every waiting time begins anew. */
function noticeJump(): void {
  const lead = clockLead();
  if (Math.abs(lead - knownLead) < TOLERATED_DRIFT) return;
  knownLead = lead;
  for (const name of lStorage.names(PREFIX)) store(name, { ...read(name), last: now() });
}

const read = (name: string): Failures => ({ count: 0, last: 0, ...lStorage.getRecord(name) });
const store = (name: string, failures: Failures): void => lStorage.setItem(name, JSON.stringify(failures));

/** Counts wrong tries, also across restarts of the app, and locks after too many. */
export class AttemptLimit {
  constructor(
    private readonly name: string,
    private readonly limits: () => Limits,
  ) {}

  isLocked(who: string | number): boolean {
    noticeJump();
    const { count, last } = read(this.key(who));
    const { attempts, lockout } = this.limits();
    if (count < attempts) return false;
    const passed = now() - last;
    // The clock was set back while the app was closed.
    if (passed < 0) store(this.key(who), { count, last: now() });
    if (lockout === 0 || passed < lockout * 60_000) return true;
    this.clear(who);
    return false;
  }

  fail(who: string | number): void {
    noticeJump();
    clearInterval(watch);
    watch = setInterval(noticeJump, TICK);
    store(this.key(who), { count: read(this.key(who)).count + 1, last: now() });
  }

  clear(who: string | number): void {
    lStorage.removeItem(this.key(who));
  }

  private key(who: string | number): string {
    return `${PREFIX}${this.name}_${who}`;
  }
}
