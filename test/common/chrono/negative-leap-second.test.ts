/*
 * Registers a negative leap second at the end of 2050, which removes 23:59:59 from that day, and
 * checks arithmetic and strict zone conversion around the gap.
 */
import { beforeEach, expect, test } from 'vitest';
import { PlainTimestamp } from '#chrono/PlainTimestamp.ts';
import { SI } from '#chrono/SI.ts';
import { LeapSeconds } from '#chrono/scale/LeapSeconds.ts';
import { Timezone } from '#chrono/tz/Timezone.ts';
import { ChronoException } from '#core/errors.ts';
import { installHost } from '../../../pages/main/host/index.ts';

beforeEach(() => installHost());

// This test has its own file because it modifies the process-wide leap second table.
test('a negative leap second is skipped by SI arithmetic and rejected by strict zones', () => {
  LeapSeconds.getInstance().registerNegativeLS(2050, 12, 31);
  const london = Timezone.of('Europe/London');
  const strict = london.with(Timezone.STRICT_MODE);
  // London is at offset zero in winter, so these local seconds are also the UTC seconds: 58 is the
  // last real one and 59 does not exist.
  const [last, missing] = [58, 59].map((second) => PlainTimestamp.of(2050, 12, 31, 23, 59, second));
  const newYear = PlainTimestamp.of(2051, 1, 1, 0, 0).atUTC();
  // One SI second after 23:59:58 is therefore midnight, and the same holds backwards.
  expect(last?.in(strict).plus(1, SI.SECONDS).equals(newYear)).toBe(true);
  expect(newYear.minus(1, SI.SECONDS).equals(last?.in(london))).toBe(true);
  expect(() => missing?.in(strict)).toThrow(
    new ChronoException(`Illegal local timestamp due to negative leap second: ${missing}`),
  );
});
