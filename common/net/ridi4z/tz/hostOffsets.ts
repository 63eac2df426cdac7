import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';

const DAY = 86_400;
/** The range of a JavaScript `Date`, in milliseconds on either side of the epoch. */
const MAX_MILLIS = 8.64e15;

/** Returns the offset of a host zone at an instant. All offsets in this file are in seconds. */
export function offsetAt(zone: string, millis: number): number {
  return Math.floor(
    CalendarWrapperUtils.getZoneOffset(zone, Math.max(-MAX_MILLIS, Math.min(MAX_MILLIS, millis))) / 1000,
  );
}

/**
 * Returns the offset at a local time, given in seconds since 1970-01-01T00:00 local time. In a gap or overlap it
 * returns the offset after the transition.
 *
 * The host can only report the offset at an instant. No zone has two transitions within two days, so the candidates are
 * the offsets one day earlier and one day later. A candidate is valid if the instant that it gives has that same
 * offset. In an overlap both are valid, in a gap neither is.
 */
export function offsetOfLocal(zone: string, local: number): number {
  const before = offsetAt(zone, (local - DAY) * 1000);
  const after = offsetAt(zone, (local + DAY) * 1000);
  return before === after || isValidOffset(zone, local, after) || !isValidOffset(zone, local, before) ? after : before;
}

export function isSkipped(zone: string, local: number): boolean {
  return [local + DAY, local - DAY].every((near) => !isValidOffset(zone, local, offsetAt(zone, near * 1000)));
}

function isValidOffset(zone: string, local: number, offset: number): boolean {
  return offsetAt(zone, (local - offset) * 1000) === offset;
}
