/*
 * The app's source of the current time. Everybody asks it with `new Date()`. While travelled, that gives the
 * anchor; `Date.now()` and dates made from a given value stay real.
 */
let realDate: DateConstructor | undefined;
let anchor = 0;

/** Stands the app's current time at an instant until the next call. */
export function setAppClock(instant: number): void {
  anchor = instant;
  if (realDate) return;
  realDate = globalThis.Date;
  globalThis.Date = new Proxy(realDate, {
    construct: (RealDate, args, newTarget) =>
      Reflect.construct(RealDate, args.length > 0 ? args : [anchor], newTarget),
    apply: (RealDate) => new RealDate(anchor).toString(),
  });
}

export function useRealClock(): void {
  if (realDate) globalThis.Date = realDate;
  realDate = undefined;
}
