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

/** Counts wrong tries, also across restarts of the app, and locks after too many. */
export class AttemptLimit {
  constructor(
    private readonly name: string,
    private readonly limits: () => Limits,
  ) {}

  isLocked(who: string | number): boolean {
    const { count, last } = this.failures(who);
    const { attempts, lockout } = this.limits();
    if (count < attempts) return false;
    const passed = new Date().getTime() - last;
    // A failure in the future is one from before the clock was put right.
    if (lockout === 0 || (passed >= 0 && passed < lockout * 60_000)) return true;
    this.clear(who);
    return false;
  }

  fail(who: string | number): void {
    const failures = { count: this.failures(who).count + 1, last: new Date().getTime() };
    localStorage.setItem(this.key(who), JSON.stringify(failures));
  }

  clear(who: string | number): void {
    localStorage.removeItem(this.key(who));
  }

  private failures(who: string | number): Failures {
    return JSON.parse(localStorage.getItem(this.key(who)) ?? '{"count":0,"last":0}');
  }

  private key(who: string | number): string {
    return `Pellomar_failed_${this.name}_${who}`;
  }
}
