import type { WallTime } from '#chrono/base/WallTime.ts';

/** What a clock shows, by the second of the day. */
export function clock(secondOfDay: number): WallTime {
  const fields = {
    getHour: () => Math.floor(secondOfDay / 3600),
    getMinute: () => Math.floor(secondOfDay / 60) % 60,
    getSecond: () => secondOfDay % 60,
    getNanosecond: () => 0,
    toString: () => `T${new Date(secondOfDay * 1000).toISOString().slice(11, 16)}`,
  };
  return fields;
}
