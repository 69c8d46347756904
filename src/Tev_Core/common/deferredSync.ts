const entry = (webServiceFunction: string): string => `NeedToSync_${webServiceFunction}`;

/** Remembers, across restarts, the syncs that are still to be made; the dashboard makes them when it opens. */
export const deferredSync = {
  isSet: (webServiceFunction: string): boolean => Boolean(localStorage.getItem(entry(webServiceFunction))),
  set: (webServiceFunction: string): void => localStorage.setItem(entry(webServiceFunction), 'true'),
  clear: (webServiceFunction: string): void => localStorage.removeItem(entry(webServiceFunction)),
};
