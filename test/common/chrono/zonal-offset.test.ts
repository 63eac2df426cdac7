/*
 * Checks how `ZonalOffset` is built from hours, seconds, longitudes and text, how it is formatted,
 * shared and ordered, and which input it refuses. An offset consists of whole seconds and a
 * fraction in nanoseconds, whose signs must not differ. Factories and `parse` lead to the same
 * values, so several tests compare their results with one another.
 */
import { expect, test } from 'vitest';
import { OffsetSign } from '#chrono/tz/OffsetSign.ts';
import { ZonalOffset } from '#chrono/tz/ZonalOffset.ts';
import { Decimal } from '#core/Decimal.ts';
import { NullPointerException } from '#core/errors.ts';

const { BEHIND_UTC, AHEAD_OF_UTC } = OffsetSign;

// One degree of longitude is 240 seconds, so 116°25' gives 27,940 seconds. The extra 80
// nanoseconds match a longitude rounded to nine decimals: 116.416666667 × 240 = 27,940.00000008.
// Results are rounded to whole nanoseconds, which turns 14.99999999999999° into a full hour and
// the tiny negative longitude into zero.
test.each([
  [ZonalOffset.ofHours(AHEAD_OF_UTC, 8), '+08:00', 28_800, 0],
  [ZonalOffset.ofHoursMinutes(BEHIND_UTC, 3, 30), '-03:30', -12_600, 0],
  [ZonalOffset.ofTotalSeconds(-64_800), '-18:00', -64_800, 0],
  [ZonalOffset.ofTotalSeconds(20_740), '+05:45:40', 20_740, 0],
  [ZonalOffset.ofTotalSeconds(0, -500), '-00:00:00.000000500', 0, -500],
  // Local mean time in Beijing, Seoul and Huế, on which their calendars were based.
  [ZonalOffset.atLongitude(AHEAD_OF_UTC, 116, 25, 0), '+07:45:40.000000080', 27_940, 80],
  [ZonalOffset.atLongitude(AHEAD_OF_UTC, 126, 58, 0), '+08:27:52.000000080', 30_472, 80],
  [ZonalOffset.atLongitude(AHEAD_OF_UTC, 107, 35, 0), '+07:10:19.999999920', 25_819, 999_999_920],
  [ZonalOffset.atLongitude(BEHIND_UTC, 116, 25, 0), '-07:45:40.000000080', -27_940, -80],
  [ZonalOffset.atLongitude(BEHIND_UTC, 0, 0, 0.9), '-00:00:00.060000000', 0, -60_000_000],
  [ZonalOffset.atLongitude(Decimal.parse('-0.00000000000001')), '+00:00', 0, 0],
  [ZonalOffset.atLongitude(Decimal.parse('14.99999999999999')), '+01:00', 3600, 0],
])('%s is formatted as %s and parses back', (offset, name, seconds, nanos) => {
  expect([String(offset), offset.integralAmount, offset.fractionalAmount]).toEqual([name, seconds, nanos]);
  expect(ZonalOffset.parse(offset.canonical()).equals(offset)).toBe(true);
  // A zero offset counts as ahead of UTC.
  expect(offset.sign).toBe(name.startsWith('-') ? BEHIND_UTC : AHEAD_OF_UTC);
});

test('common offsets are shared instances', () => {
  const same = [
    [ZonalOffset.UTC, ZonalOffset.ofHours(BEHIND_UTC, 0), ZonalOffset.parse('Z'), ZonalOffset.parse('UTC-00:00')],
    [
      ZonalOffset.ofTotalSeconds(28_800),
      ZonalOffset.atLongitude(AHEAD_OF_UTC, 120, 0, 0),
      ...['UTC+08:00', '+08:00', '+8', '+8:00', '+08:00:00', '+07:60:00'].map((text) => ZonalOffset.parse(text)),
    ],
  ];
  // A `Set` compares objects by identity, so size 1 proves one shared instance. '+07:60:00'
  // belongs here as 7 × 3600 + 60 × 60 = 28,800.
  for (const offsets of same) expect(new Set(offsets).size).toBe(1);
});

test.each([
  [() => ZonalOffset.ofTotalSeconds(64_801), 'Total seconds out of range: 64801'],
  [() => ZonalOffset.ofTotalSeconds(0.5), 'Total seconds out of range: 0.5'],
  [() => ZonalOffset.ofTotalSeconds(Number.NaN), 'Total seconds out of range: NaN'],
  [() => ZonalOffset.ofTotalSeconds(3600, -1), 'Different signs: offset=3600, fraction=-1'],
  [() => ZonalOffset.ofTotalSeconds(39_601, 1), 'Total seconds out of range while fraction is non-zero: 39601'],
  [() => ZonalOffset.ofTotalSeconds(0, 1e9), 'Fraction out of range: 1000000000'],
  [
    () => ZonalOffset.ofHoursMinutes(AHEAD_OF_UTC, 18, 30),
    'Time zone offset out of range (-18:00:00 <= offset <= 18:00:00) in: [hours=18,minutes=30]',
  ],
  [
    () => ZonalOffset.ofHoursMinutes(AHEAD_OF_UTC, 8, 60),
    'Minute part out of range (0 <= minutes <= 59) in: [hours=8,minutes=60]',
  ],
  [
    () => ZonalOffset.atLongitude(Decimal.parse('170.001')),
    'Total seconds out of range while fraction is non-zero: 40800',
  ],
  [() => ZonalOffset.atLongitude(AHEAD_OF_UTC, 180, 1, 0), 'Out of range: 180.0166666667'],
  [() => ZonalOffset.atLongitude(AHEAD_OF_UTC, 90, 0, 60), 'Arc second out of range (0.0 <= arcSeconds < 60.0).'],
  [() => ZonalOffset.parse('GMT+08:00'), 'Use UTC-prefix for canonical offset instead: GMT+08:00'],
  [() => ZonalOffset.parse('08:00', false), 'Missing sign.'],
  [() => ZonalOffset.parse('+19', false), 'Hour part out of range (0 <= hours <= 18) in: [hours=19,minutes=0]'],
])('an invalid offset is rejected (%#)', (make, message) => {
  expect(make).toThrow(message);
});

test.each(['+0800', 'UTC', '', '+', '+8x', '+08:3x', '+08:00:00.5', 'Asia/Tokyo', 'GMT+08:00'])(
  '"%s" does not parse as an offset',
  (text) => {
    // With false, unreadable text gives null; by default it throws.
    expect(ZonalOffset.parse(text, false)).toBeNull();
    expect(() => ZonalOffset.parse(text)).toThrow(`: ${text}`);
  },
);

test('offsets sort from west to east', () => {
  const texts = ['-01:00', '-00:00:00.000000001', '+00:00', '+00:00:00.000000001', '+00:00:01'];
  const offsets = texts.map((text) => ZonalOffset.parse(text));
  // Reversed first so that the sort has work to do. The fraction decides between offsets with
  // equal seconds.
  expect([...offsets].reverse().sort((a, b) => a.compareTo(b))).toEqual(offsets);
});

test('a null sign is rejected', () => {
  // The cast lets null past the type checker to reach the check at run time.
  expect(() => ZonalOffset.ofHours(null as never, 8)).toThrow(new NullPointerException('Missing sign.'));
});
