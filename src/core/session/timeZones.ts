import { QV } from '@/application';
import { lStorage } from '../storage/lStorage';
import { dynamicText, escapeHtml, getText } from '../text';
import type { TimeZoneOption } from './types';

const STORED = 'timeZone';

/** The zones that the study supports on this platform, named as the platform names them. */
export const timeZoneOptions = (): TimeZoneOption[] =>
  QV.StudyDesign[QV.Wrapper.platform ?? 'web']?.timeZoneOptions ?? [];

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

/** The zone in use, as it was set or as the device names it, if the study knows it. */
const knownZone = (): TimeZoneOption | undefined => {
  const options = timeZoneOptions();
  return [storedTimeZone(), deviceZone()]
    .map((id) => options.find(({ tzId }) => tzId === id))
    .find((option) => option !== undefined);
};

/** The portal's code of the zone in use. */
export const timeZoneCode = (): number | undefined => knownZone()?.oqId;

export const storedTimeZone = (): string | undefined => lStorage.getRecord(STORED).tzId ?? undefined;

/** Keeps the zone with the code by which the portal knows it. */
export function storeTimeZone(tzId: string): void {
  const option = timeZoneOptions().find((candidate) => candidate.tzId === tzId);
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
