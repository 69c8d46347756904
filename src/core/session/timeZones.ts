import { QV } from '@/application';
import { lStorage } from '../storage/lStorage';
import { dynamicText, escapeHtml, getText } from '../text';
import type { TimeZoneOption } from './types';

const STORED = 'timeZone';

/**
 * Some zones have several names, and browsers differ in which they report. These are the reported names that the
 * study's list may lack, each with the name of the same zone that may stand there in its place.
 */
const otherNames: Record<string, string> = {
  'America/Argentina/Buenos_Aires': 'America/Buenos_Aires',
  'America/Edmonton': 'America/Yellowknife',
  'America/Indiana/Knox': 'America/Knox_IN',
  'America/Toronto': 'America/Montreal',
  'Asia/Saigon': 'Asia/Ho_Chi_Minh',
  'Asia/Yangon': 'Asia/Rangoon',
  'Australia/Broken_Hill': 'Australia/Yancowinna',
  'Australia/Hobart': 'Australia/Tasmania',
  'Etc/UTC': 'GMT',
  'Europe/Kyiv': 'Europe/Kiev',
  'Pacific/Chuuk': 'Pacific/Yap',
  'Pacific/Kwajalein': 'Kwajalein',
  'Pacific/Truk': 'Pacific/Yap',
  UTC: 'GMT',
};

/** The zones that the study supports on this platform, named as the platform names them. */
export const timeZoneOptions = (): TimeZoneOption[] =>
  QV.StudyDesign[QV.Wrapper.platform ?? 'web']?.timeZoneOptions ?? [];

const optionOf = (id?: string): TimeZoneOption | undefined =>
  timeZoneOptions().find(({ tzId }) => tzId === id);

const deviceZone = (): string => Intl.DateTimeFormat().resolvedOptions().timeZone;

const clockIn = (timeZone: string, date: Date): string =>
  date.toLocaleString('en-US', { timeZone, dateStyle: 'short', timeStyle: 'short' });

/** Whether the device's clock shows a zone's time, in summer and in winter. Windows' names can't be checked. */
export function agreesWithClock(tzId: string): boolean {
  const year = new Date().getFullYear();
  try {
    return [0, 6].every((month) => {
      const date = new Date(year, month, 15, 12);
      return clockIn(tzId, date) === clockIn(deviceZone(), date);
    });
  } catch {
    return true;
  }
}

/**
 * The zone in use, if the study knows it: the one that was set, or the device's own once its clock shows another
 * time, as after a journey.
 */
const knownZone = (): TimeZoneOption | undefined => {
  const stored = storedTimeZone();
  const device = deviceZone();
  const ids = [device, otherNames[device]];
  if (stored && agreesWithClock(stored)) ids.unshift(stored);
  return ids.map(optionOf).find((option) => option !== undefined);
};

/** The portal's code of the zone in use. */
export const timeZoneCode = (): number | undefined => knownZone()?.oqId;

export const storedTimeZone = (): string | undefined => lStorage.getRecord(STORED).tzId ?? undefined;

/** Keeps the zone with the code by which the portal knows it. */
export function storeTimeZone(tzId: string): void {
  const option = optionOf(tzId);
  if (option) lStorage.setItem(STORED, JSON.stringify(option));
}

/** A zone's name in the current language; few zones have one besides their id. */
export async function timeZoneName(tzId: string): Promise<string> {
  const name = await getText(`TIME_ZONE_${tzId.toUpperCase().replace(/\W/g, '_')}`);
  return name.startsWith('{{') ? escapeHtml(tzId) : name;
}

/** The zones as the entries of a drop-down list, by name. One that merely shows the same time is not proposed. */
export async function timeZoneEntries(chosen = knownZone()?.tzId): Promise<string> {
  const zones = await Promise.all(
    timeZoneOptions().map(async ({ tzId }) => ({ tzId, name: await timeZoneName(tzId) })),
  );
  return zones
    .sort((a, b) => (a.name < b.name ? -1 : 1))
    .map(
      ({ tzId, name }) =>
        `<option value="${escapeHtml(tzId)}" ${tzId === chosen ? 'selected' : ''}>${name}</option>`,
    )
    .join('');
}

/** What the messages about a change of the zone say. */
export const zoneChange = { selected: '', secondsLeft: 0 };

dynamicText.add([
  { id: 'selectedTimeZone', evaluate: () => timeZoneName(zoneChange.selected) },
  {
    id: 'timeZoneChangeRestartCountdown',
    evaluate: async () => `${zoneChange.secondsLeft} ${await getText('SECONDS')}`,
  },
]);
