import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';

const DAY = 86_400;
/** The last instant that a date of the host can have, in epoch milliseconds, and on the other side the first. */
const LIMIT = 8.64e15;

/** The offset of one of the host's zones at an instant. All offsets here are in seconds. */
export function offsetAt(zone: string, millis: number): number {
  return Math.floor(CalendarWrapperUtils.getZoneOffset(zone, Math.max(-LIMIT, Math.min(LIMIT, millis))) / 1000);
}

/**
 * The offset of a local time, which is given in seconds as of UTC; where the clocks change, the one after the change.
 * The host tells only the offset at an instant. A local time has the offset of the day before or of the day after, as
 * no zone changes its clocks twice in between: it is the one that leads to an instant with that very offset. Where both
 * do, the clocks show the time twice; where none does, they skip it.
 */
export function offsetOfLocal(zone: string, local: number): number {
  const before = offsetAt(zone, (local - DAY) * 1000);
  const after = offsetAt(zone, (local + DAY) * 1000);
  return before === after || shows(zone, local, after) || !shows(zone, local, before) ? after : before;
}

export function isSkipped(zone: string, local: number): boolean {
  return [local + DAY, local - DAY].every((near) => !shows(zone, local, offsetAt(zone, near * 1000)));
}

function shows(zone: string, local: number, offset: number): boolean {
  return offsetAt(zone, (local - offset) * 1000) === offset;
}
