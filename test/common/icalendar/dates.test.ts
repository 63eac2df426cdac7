/*
 * Tests the date values themselves, along with the helpers that count and round days. A date-time
 * is an instant shown in UTC, in a given zone or in the user's zone, and changing the zone must
 * alter its fields but not the instant. A plain date is midnight UTC regardless of the user. Every
 * test starts from a freshly installed host, since some replace it with another zone or clock.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { ParserException } from '#icalendar/data/ParserException.ts';
import { DateTime, ICalDate, Time } from '#icalendar/model/dateValues.ts';
import { ICalTimeZone } from '#icalendar/model/ICalTimeZone.ts';
import { CompatibilityHints } from '#icalendar/util/CompatibilityHints.ts';
import { Dates } from '#icalendar/util/Dates.ts';
import { TimeZones } from '#icalendar/util/TimeZones.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { installHost } from '../../../pages/main/host/index.ts';

const NEW_YORK = ICalTimeZone.getTimeZone('America/New_York');
/**
 * Only zero milliseconds are cut off, so a leftover fraction of a second would make a comparison
 * fail.
 */
const iso = (date: OVCalendar) => new Date(date.getTimeInMillis()).toISOString().replace('.000', '');

// At this moment it is 01:00 on the 15th in Shanghai but 17:00 on the 14th in UTC, so a default
// value reveals which zone it was taken in. The extra 700 milliseconds test that times are cut to
// the second.
beforeEach(() => installHost({ timeZone: 'Asia/Shanghai', now: Date.parse('2024-01-15T01:00:00.700+08:00') }));

describe('a date-time', () => {
  // On 10 March 2024 New York's clocks jump from 02:00 to 03:00, so 02:30 does not exist and moves
  // on to 03:30, which is 07:30Z. Second 60 is lowered to 59 and does not roll into the next year.
  test.each([
    ['in UTC', '20200115T093000Z', null, '2020-01-15T09:30:00Z', '20200115T093000Z'],
    ['in UTC beside a zone', '20200115T093000Z', NEW_YORK, '2020-01-15T09:30:00Z', '20200115T093000Z'],
    ['in a zone', '20200115T093000', NEW_YORK, '2020-01-15T14:30:00Z', '20200115T093000'],
    ['without a zone', '20200115T093000', null, '2020-01-15T01:30:00Z', '20200115T093000'],
    ['in a daylight saving gap', '20240310T023000', NEW_YORK, '2024-03-10T07:30:00Z', '20240310T033000'],
    ['at a leap second', '20161231T235960Z', null, '2016-12-31T23:59:59Z', '20161231T235959Z'],
    ['that is only a date', '20200115', NEW_YORK, '2020-01-15T05:00:00Z', '20200115T000000'],
    ['with dashes', '2020-01-15T09:30:00', NEW_YORK, '2020-01-15T14:30:00Z', '20200115T093000'],
    ['with dashes, in UTC', '2020-01-15T09:30:00Z', NEW_YORK, '2020-01-15T09:30:00Z', '20200115T093000Z'],
  ])('%s', (_, text, zone, instant, written) => {
    const date = new DateTime(text, zone);
    expect([iso(date), date.toString(), date.isUtc]).toEqual([instant, written, written.endsWith('Z')]);
    // A Z in the text wins over the zone passed beside it, and that zone is then dropped.
    expect(date.timeZone).toBe(date.isUtc ? null : zone);
    expect(new DateTime(date).equals(date)).toBe(true);
  });

  // The pattern named in the error depends on the form of the text. Values out of range are
  // refused, not carried over: 30 February does not become 1 March, nor 24:00 the next day.
  test.each([
    ['20200115T0930', "yyyyMMdd'T'HHmmss"],
    ['20200230T093000Z', "yyyyMMdd'T'HHmmss'Z'"],
    ['2020-01-15', "yyyy'-'MM'-'dd'T'HH':'mm':'ss'Z'"],
    ['tomorrow', 'yyyyMMdd'],
    ['20200115T240000', "yyyyMMdd'T'HHmmss"],
    ['', 'yyyyMMdd'],
  ])('fails to parse "%s"', (text, pattern) => {
    expect(() => new DateTime(text)).toThrow(`Error at line 0:pattern:${pattern} value:${text}`);
  });

  test('keeps its instant when converted to another zone', () => {
    const date = new DateTime('20240404T120000Z');
    date.timeZone = NEW_YORK;
    expect([date.toString(), date.hour, date.timeZoneId, date.isUtc]).toEqual([
      '20240404T080000',
      8,
      NEW_YORK.id,
      false,
    ]);
    // Null stands for the user's zone, so 12:00Z shows as 20:00 in Shanghai.
    date.timeZone = null;
    expect([date.toString(), date.hour]).toEqual(['20240404T200000', 20]);
    date.isUtc = true;
    expect([date.toString(), date.hour, date.timeZone]).toEqual(['20240404T120000Z', 12, null]);
    expect(date.equals(new DateTime('20240404T120000Z'))).toBe(true);
  });

  test("defaults to the current second in the user's zone", () => {
    expect([new DateTime(), new DateTime(true), new DateTime(false)].map(String)).toEqual([
      '20240115T010000',
      '20240114T170000Z',
      '20240115T010000',
    ]);
    installHost({ timeZone: 'UTC', now: 0 });
    // When the user's own zone is UTC, the default is written with a Z as well.
    expect(String(new DateTime())).toBe('19700101T000000Z');
  });

  test('is parsed with a custom pattern', () => {
    const pattern = "dd'.'MM'.'yyyy HH':'mm";
    expect(iso(new DateTime('15.01.2020 09:30', pattern, NEW_YORK))).toBe('2020-01-15T14:30:00Z');
    expect(String(new DateTime('15.01.2020 09:30', pattern, true))).toBe('20200115T093000Z');
    expect(() => new DateTime('15.1.2020', pattern, true)).toThrow(ParserException);
  });
});

describe('a date', () => {
  test('is midnight UTC, wherever the user is', () => {
    const date = new ICalDate('20200115');
    expect([iso(date), String(date), date.day, date.hour]).toEqual(['2020-01-15T00:00:00Z', '20200115', 15, 0]);
    // All three give the 14th, the current day in UTC, although the user's calendar already shows
    // the 15th.
    expect([new ICalDate(), new ICalDate(null), new ICalDate(new DateTime())].map(String)).toEqual(
      Array(3).fill('20240114'),
    );
  });

  test('ignores the time that some programs append', () => {
    expect(['20200115T000000', '20200115T235959Z'].map((text) => String(new ICalDate(text)))).toEqual(
      Array(2).fill('20200115'),
    );
  });

  test('throws for an invalid string instead of becoming today', () => {
    // The T after a day is accepted only with a full time behind it, so "20200115T0" fails. Dashes
    // fail as well unless the hint in the next test is on.
    for (const text of ['', '2020011', '20200230', '20200115T0', '2020-01-15', 'none']) {
      expect(() => new ICalDate(text)).toThrow(ParserException);
    }
  });

  test('may have dashes where the hint allows it', () => {
    CompatibilityHints.setHintEnabled(CompatibilityHints.KEY_VCARD_COMPATIBILITY, true);
    try {
      expect(['2020-01-15', '20200115'].map((text) => String(new ICalDate(text)))).toEqual(['20200115', '20200115']);
    } finally {
      // The hint is shared by all code, so it must be cleared even after a failure, or later tests
      // would accept dashes.
      CompatibilityHints.clearHintEnabled(CompatibilityHints.KEY_VCARD_COMPATIBILITY);
    }
  });
});

test('a time of day ends in Z only in UTC', () => {
  const utc = TimeZones.utcTimeZone;
  // The clock gives 17:00 in UTC. Instant 0 falls at 19:00 on the evening before in New York, five
  // hours behind.
  expect(
    [new Time(utc), new Time(0, NEW_YORK), new Time('093000Z', utc), new Time('093000', NEW_YORK)].map(String),
  ).toEqual(['170000Z', '190000', '093000Z', '093000']);
  expect(() => new Time('9:30', utc)).toThrow(ParserException);
});

describe('counting from the end', () => {
  const day = (text: string) => new ICalDate(text);
  // Positive positions are returned as they are, and negative ones count back from the end:
  // February 2021 has 28 days, so -1 is 28, -28 is 1 and -29 is too far. Where tooFar is null, the
  // year already has the greatest possible length, 366 days or 53 weeks.
  test.each([
    ['month day', Dates.getAbsMonthDay, '20210201', { 5: 5, [-1]: 28, [-28]: 1 }, -29, 32],
    ['year day', Dates.getAbsYearDay, '20200615', { 366: 366, [-1]: 366, [-366]: 1 }, null, 367],
    ['week number', Dates.getAbsWeekNo, '20200106', { 7: 7, [-1]: 53, [-53]: 1 }, null, 54],
    ['week number', Dates.getAbsWeekNo, '20241230', { [-1]: 52, [-52]: 1 }, -53, 54],
  ] as const)('a %s', (what, count, date, expected, tooFar, invalid) => {
    // New York is behind UTC, so a count made in the user's zone would take 1 February, midnight
    // UTC, for 31 January and find 31 days.
    installHost({ timeZone: 'America/New_York', firstDayOfWeek: 2 });
    // Object keys are strings, hence the conversion back to numbers. The function is called
    // detached from Dates, so it must work without this.
    for (const [position, found] of Object.entries(expected)) expect(count(day(date), Number(position))).toBe(found);
    if (tooFar) expect(() => count(day(date), tooFar)).toThrow(`No ${what} ${tooFar}`);
    for (const position of [0, invalid])
      expect(() => count(day(date), position)).toThrow(`Invalid ${what} [${position}]`);
  });
});

test('rounding to a day gives midnight in the given zone', () => {
  const noon = Date.parse('2024-07-01T12:00:00Z');
  const cut = (zone: string) =>
    new Date(Dates.round(noon, Dates.PRECISION_DAY, ICalTimeZone.getTimeZone(zone))).toISOString();
  expect(cut('Etc/UTC')).toBe('2024-07-01T00:00:00.000Z');
  // Noon UTC is 21:00 on 1 July in Tokyo, whose day began at 15:00Z on 30 June. The zone is given
  // here by its Windows name.
  expect(cut('Tokyo Standard Time')).toBe('2024-06-30T15:00:00.000Z');
});
