/*
 * Checks how durations are parsed, written, added, compared and applied to dates, and how UTC
 * offsets are read. Most cases go through text: a value is built from a string and its written
 * form is compared, so parser and writer are checked together. Date cases use New York around 10
 * March 2024, when its clocks go forward, to keep calendar days apart from elapsed hours. The host
 * installed before each test fixes the user's zone and the current time.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { Dur } from '#icalendar/model/Dur.ts';
import { DateTime } from '#icalendar/model/dateValues.ts';
import { ICalTimeZone } from '#icalendar/model/ICalTimeZone.ts';
import { UtcOffset } from '#icalendar/model/UtcOffset.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { installHost } from '../../../pages/main/host/index.ts';

const NEW_YORK = ICalTimeZone.getTimeZone('America/New_York');
const at = (text: string) => new DateTime(text, NEW_YORK);

beforeEach(() => installHost({ timeZone: 'Europe/Berlin', now: Date.parse('2024-06-01T12:00:00Z') }));

describe('a duration', () => {
  // An M counts as minutes even without a T before it, a minus is honoured wherever it stands, and
  // zero fields are dropped when written. Hours aren't carried into days on reading, so PT25H
  // stays as it is.
  test.each([
    ['P1W', 'P1W'],
    ['-PT15M', '-PT15M'],
    ['P15DT5H0M20S', 'P15DT5H20S'],
    ['', 'PT0S'],
    ['P1M', 'PT1M'],
    ['P1Y', 'PT0S'],
    ['p1d', 'PT0S'],
    ['P1D-', '-P1D'],
    ['PT25H', 'PT25H'],
  ])('is read from "%s" and written %s', (text, written) => {
    expect(String(new Dur(text))).toBe(written);
  });

  test.each(['P1Y2D', 'W', 'PT99999999999S'])('fails to parse %s', (text) => {
    expect(() => new Dur(text)).toThrow('Invalid number format');
  });

  // The sign is kept apart from the fields, so even a negated zero is written with a minus.
  test('rejects mixed signs', () => {
    expect([new Dur(-2), new Dur(0, 0, 0, -30), new Dur(0, 0, 0, 0).negate()].map(String)).toEqual([
      '-P2W',
      '-PT30S',
      '-PT0S',
    ]);
    expect(() => new Dur(1, -1, 0, 0)).toThrow('Invalid duration representation');
  });

  // Sums carry upwards: 50 + 20 minutes give 1 hour 10. Weeks survive only when both sides are in
  // weeks; otherwise a week becomes 7 days.
  test.each([
    ['PT50M', 'PT20M', 'PT1H10M'],
    ['PT23H59M59S', 'PT1S', 'P1D'],
    ['P1W', 'P1W', 'P2W'],
    ['-P1W', '-PT1H', '-P7DT1H'],
  ])('%s and %s are %s', (one, other, sum) => {
    expect(String(new Dur(one).add(new Dur(other)))).toBe(sum);
    expect(() => new Dur(one).add(new Dur(other).negate())).toThrow('Cannot add a negative and a positive duration');
  });

  // Larger units decide first, whatever the real length: PT48H sorts before P1D because it has no
  // days, and P7D before P1W because it has no weeks.
  test('is ordered by sign, then field by field', () => {
    const sorted = ['-P2D', '-P1D', 'PT0S', 'PT1S', 'PT48H', 'P1D', 'P7D', 'P1W'];
    const durations = sorted.map((text) => new Dur(text));
    expect(
      [...durations]
        .reverse()
        .sort((a, b) => a.compareTo(b))
        .map(String),
    ).toEqual(sorted);
    expect(durations[1]?.compareTo(new Dur('PT1S'))).toBe(-2_147_483_648);
    expect(new Dur('PT1H').equals(new Dur(0, 1, 0, 0))).toBe(true);
  });

  // From 22:00 on the eve of the clock change, P1D arrives at 22:00 again, but 24 elapsed hours
  // arrive at 23:00.
  test.each([
    ['a day keeps the time of day', '20240309T220000', 'P1D', '20240310T220000'],
    ['hours are elapsed time', '20240309T220000', 'PT24H', '20240310T230000'],
    ['a week back', '20240312T090000', '-P1W', '20240305T090000'],
    ['weeks and days together', '20240101T090000', 'P1W2D', '20240110T090000'],
  ])('moves a date: %s', (_, start, duration, end) => {
    const moved = new DateTime(new Dur(duration).getTime(at(start)));
    moved.timeZone = NEW_YORK;
    expect(String(moved)).toBe(end);
  });

  test.each([
    ['20240101T000000', '20240115T000000', 'P2W'],
    ['20240101T000000', '20240102T013000', 'P1DT1H30M'],
    ['20240102T013000', '20240101T000000', '-P1DT1H30M'],
    ['20240228T000000', '20250301T000000', 'P367D'],
    ['20240309T220000', '20240310T100000', 'PT11H'],
    ['20240101T000000', '20240101T000000', 'PT0S'],
  ])('from %s to %s is %s', (start, end, duration) => {
    expect(String(new Dur(at(start), at(end)))).toBe(duration);
  });

  // The starts advance 5 hours at a time through more than a year, and the ends lie up to 2000
  // hours before or after them, so both signs cross both clock changes.
  test('between two dates, added to the first, gives the second across daylight saving changes', () => {
    const hour = 3_600_000;
    for (let i = 0; i < 2000; i++) {
      const start = new OVCalendar(Date.UTC(2024, 0, 1) + i * 5 * hour);
      const end = new OVCalendar(start.getTimeInMillis() + (((i * 7919) % 4001) - 2000) * hour);
      expect(new Dur(start, end).getTime(start).getTimeInMillis()).toBe(end.getTimeInMillis());
    }
  });

  // The host's clock stands at 12:00 UTC. The missing half second doesn't show in PT1H, and 10:00
  // in New York is 14:00 UTC, two hours ahead.
  test('is measured to now when there is no end', () => {
    expect(String(new Dur(new OVCalendar(Date.parse('2024-06-01T11:00:00.500Z')), null))).toBe('PT1H');
    expect(String(new Dur(at('20240601T100000'), null))).toBe('-PT2H');
  });
});

describe('an offset from UTC', () => {
  // Minutes above 59 carry over: 60 + 99 minutes make 2 hours 39. A sixth character that can't
  // complete the seconds is ignored.
  test.each([
    ['+0100', 3_600_000, '+0100'],
    ['-0530', -19_800_000, '-0530'],
    ['+013015', 5_415_000, '+013015'],
    ['+01000', 3_600_000, '+0100'],
    ['-0000', 0, '+0000'],
    ['+0199', 9_540_000, '+0239'],
  ])('%s is %i ms', (text, offset, written) => {
    expect([new UtcOffset(text).offset, String(new UtcOffset(text))]).toEqual([offset, written]);
  });

  test('holds whole seconds', () => {
    expect(String(new UtcOffset(-1500))).toBe('-000002');
  });

  // Each text gets one check further than the one before: too short, long enough but unsigned,
  // then signed but not numeric.
  test.each([
    ['0100', 'Invalid UTC offset [0100] - must be of the form: (+/-)HHMM[SS]'],
    ['01000', 'UTC offset value must be signed'],
    ['+1:00', 'Invalid number format'],
  ])('fails to parse %s', (text, message) => {
    expect(() => new UtcOffset(text)).toThrow(message);
  });
});
