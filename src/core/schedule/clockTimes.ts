const MINUTE = 60_000;

/** Today's moment at a clock time "HH:MM"; "24:00" is the next midnight. */
function atClockTime(time: string, day = new Date()): Date {
  const [hours, minutes] = time.split(':').map(Number);
  return new Date(day.getFullYear(), day.getMonth(), day.getDate(), hours, minutes);
}

/** The first moment after now at which the list of available diaries may change by itself. */
export function nextAvailabilityChange(times: readonly string[], now = new Date()): Date | undefined {
  const tomorrow = new Date(now.getFullYear(), now.getMonth(), now.getDate() + 1);
  return [now, tomorrow]
    .flatMap((day) => times.map((time) => atClockTime(time, day)))
    .filter((moment) => moment.getTime() - now.getTime() > 0)
    .sort((a, b) => a.getTime() - b.getTime())[0];
}

/** A random moment between two clock times, today's if it is still ahead, else tomorrow's. */
export function momentInRange(start: string, end: string, now = new Date()): Date {
  const from = atClockTime(start, now);
  const minutes = Math.floor((Math.random() * (atClockTime(end, now).getTime() - from.getTime())) / MINUTE);
  from.setMinutes(from.getMinutes() + minutes);
  if (from.getTime() <= now.getTime()) from.setDate(from.getDate() + 1);
  return from;
}
