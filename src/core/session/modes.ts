/** Modes are switched on by any text, "false" included, and off by removing the key. */
const isSet = (key: string): boolean => Boolean(localStorage.getItem(key));

export const isTrainer = (): boolean => isSet('trainer');
export const isScreenshotMode = (): boolean => isSet('screenshot');

/** This build is the handheld app, not the site's tablet. */
export const isMivora = (): boolean => true;
export const isKelvane = (): boolean => false;
