/** What a person can be kept waiting for the service, in seconds. */
export const LONGEST_WAIT = 30;

/** Rejects when the work takes longer than a person can be kept waiting. The work itself goes on. */
export function withinTime<T>(seconds: number, work: Promise<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error(`No end after ${seconds} s`)), seconds * 1000);
    work.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}
