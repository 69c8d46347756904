import type { Browser } from './types';

/**
 * What the browser says of itself. Stored scripts are compared with it, so a browser keeps the name and version
 * that it has always been given here, right or wrong.
 */
export function getBrowser(): Browser {
  const { userAgent, appName, appVersion } = navigator;
  const known = /(opera|chrome|safari|firefox|msie|trident(?=\/))\/?\s*(\d+)/i.exec(userAgent);
  const [, name, version] = known ?? ['', appName, appVersion];
  if (/trident/i.test(name)) return { name: 'IE', version: /\brv[ :]+(\d+)/.exec(userAgent)?.[1] ?? '' };
  const other = name === 'Chrome' && /\bOPR|Edge\/(\d+)/.exec(userAgent);
  if (other) return { name: 'Opera', version: other[1] };
  return { name, version: /version\/(\d+)/i.exec(userAgent)?.[1] ?? version };
}
