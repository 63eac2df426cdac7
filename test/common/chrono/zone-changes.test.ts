/*
 * Compares how `Timezone` handles local times near offset changes with what `Date` shows for the
 * same zones. `transitionsIn` finds the changes zone by zone under a stubbed `TZ`, and the test
 * works out the expected offset, gap flag and instant from them by plain arithmetic.
 */
import { afterAll, expect, test, vi } from 'vitest';
import { EpochDays } from '#chrono/engine/EpochDays.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { PlainTime } from '#chrono/PlainTime.ts';
import { Timezone } from '#chrono/tz/Timezone.ts';
import { installHost } from '../../../pages/main/host/index.ts';

const DAY = 86_400;
const WEEK = 7 * DAY;

afterAll(() => vi.unstubAllEnvs());

/** Yields a zone's transitions from 1995 to 2036, found by bisection with `Date` running in that zone. */
function* transitionsIn(zone: string): Generator<{ instant: number; before: number; after: number }> {
  vi.stubEnv('TZ', zone);
  // `getTimezoneOffset` counts minutes west of UTC; the factor turns them into seconds east.
  const offsetAt = (instant: number) => new Date(instant * 1000).getTimezoneOffset() * -60;
  for (let week = Date.UTC(1995, 0, 1) / 1000; week < Date.UTC(2037, 0, 1) / 1000; week += WEEK) {
    const [before, after] = [offsetAt(week), offsetAt(week + WEEK)];
    if (before === after) continue;
    let [start, instant] = [week, week + WEEK];
    // `start` keeps the old offset throughout, so `instant` ends as the first second after the
    // change.
    while (instant - start > 1) {
      const middle = Math.floor((start + instant) / 2);
      if (offsetAt(middle) === before) start = middle;
      else instant = middle;
    }
    yield { instant, before, after };
  }
}

test('every zone resolves the local times around each of its transitions', () => {
  installHost();
  let count = 0;
  const mismatches: string[] = [];
  for (const name of Intl.supportedValuesOf('timeZone')) {
    const zone = Timezone.of(name);
    for (const { instant, before, after } of transitionsIn(name)) {
      // Wall-clock seconds just before and after the change. A gap has `from` below `to`, an
      // overlap the reverse.
      const [from, to] = [instant + before, instant + after];
      for (const local of [from - DAY, from - 1, from, (from + to) / 2, to - 1, to, to + 1, to + DAY]) {
        const day = Math.floor(local / DAY);
        const [date, time] = [PlainDate.of(day, EpochDays.UNIX), PlainTime.createFromNanos((local - day * DAY) * 1e9)];
        const isSkipped = local >= from && local < to;
        // Repeated times take the later offset; skipped ones are resolved with the old offset,
        // which moves them forward.
        const offset = local < Math.min(from, to) ? before : after;
        const expected = [offset, isSkipped, local - (isSkipped ? before : offset)];
        const actual = [
          zone.getOffset(date, time).integralAmount,
          zone.isInvalid(date, time),
          zone.strategy.resolve(date, time, zone),
        ];
        if (String(actual) !== String(expected)) mismatches.push(`${name} ${date}${time}: ${actual}, not ${expected}`);
        count++;
      }
    }
  }
  expect(mismatches).toEqual([]);
  // Guards against passing because no transitions were found.
  expect(count).toBeGreaterThan(50_000);
});
