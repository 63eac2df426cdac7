/*
 * Checks the conversion between POSIX seconds, which ignore leap seconds, and UTC seconds since
 * 1972-01-01, which count them, and then the values of ΔT. enhance leads from POSIX to UTC seconds
 * and strip leads back; they undo each other except at an inserted or omitted second. The table is
 * one shared instance, so tests that register or parse events create their own.
 */
import { describe, expect, test } from 'vitest';
import { PlainDate } from '#chrono/PlainDate.ts';
import { LeapSeconds } from '#chrono/scale/LeapSeconds.ts';
import { DefaultLeapSecondProviderSPI } from '#chrono/scale/spi/DefaultLeapSecondProviderSPI.ts';
import { TimeScale } from '#chrono/scale/TimeScale.ts';

const table = LeapSeconds.getInstance();
const UTC_START = Date.UTC(1972, 0, 1) / 1000;
const START_OF_2017 = Date.UTC(2017, 0, 1) / 1000;

describe('leap seconds', () => {
  // The seconds by which TAI is ahead of UTC. The difference was 10 on 1972-01-01.
  test.each([
    ['1972-07-01', 11],
    ['1980-01-01', 19],
    ['1999-01-01', 32],
    ['2006-01-01', 33],
    ['2012-07-01', 35],
    ['2024-01-01', 37],
  ])('make up the difference between POSIX and UTC seconds on %s', (day, ahead) => {
    const posixTime = Date.parse(day) / 1000;
    expect(table.getCount({ posixTime, nanosecond: 0 })).toBe(ahead - 10);
    // 1972-07-01 is 15,724,800 seconds after the start, and one leap second makes it 15,724,801.
    // The 10 is taken off because the count starts in 1972 with that difference already in place.
    expect(table.enhance(posixTime)).toBe(posixTime - UTC_START + ahead - 10);
  });

  test('each insert one second without affecting the neighbouring ones', () => {
    expect(table.count).toBe(27);
    for (const event of table) {
      const utc = Number(event.utc());
      const midnight = (Date.parse(String(event.getDate())) / 1000 + 86_400) as number;
      // The middle one of the five is the leap second itself. POSIX time has no number for it, so
      // strip repeats the second before midnight and getShift tells the two apart. For the same
      // reason enhance jumps from utc - 1 to utc + 1 below.
      const around = [-2, -1, 0, 1, 2].map((step) => [table.strip(utc + step), table.getShift(utc + step)]);
      expect(around).toEqual([
        [midnight - 2, 0],
        [midnight - 1, 0],
        [midnight - 1, 1],
        [midnight, 0],
        [midnight + 1, 0],
      ]);
      expect([table.enhance(midnight - 1), table.enhance(midnight)]).toEqual([utc - 1, utc + 1]);
      expect(table.getNextEvent(utc - 1)).toBe(event);
      expect(table.getShift(event.getDate())).toBe(1);
    }
    expect(table.getNextEvent(table.enhance(START_OF_2017))).toBeNull();
    expect(table.getShift(PlainDate.of(2016, 12, 30))).toBe(0);
    expect([table.strip(0), table.enhance(0)]).toEqual([UTC_START, -UTC_START]);
  });

  test('can be registered, but only after the last known one', () => {
    const later = new LeapSeconds();
    expect(() => later.registerPositiveLS(2016, 12, 31)).toThrow('New leap second must be after last leap second.');
    later.registerPositiveLS(2050, 6, 30);
    later.registerNegativeLS(2060, 12, 31);
    // Iteration starts with the latest event, so the negative one comes first. The difference of
    // utc and raw is the sum of the shifts so far: 27 known ones and that of 2050 give 28, and the
    // negative one brings it back to 27.
    const [negative, positive] = [...later].map((event) => Number(event.utc()) - Number(event.raw()));
    expect([negative, positive]).toEqual([27, 28]);
    // The omitted second maps to the same UTC second as the one after it.
    const skipped = Date.UTC(2061, 0, 1) / 1000 - 1;
    expect(later.enhance(skipped)).toBe(later.enhance(skipped + 1));
    expect(later.strip(later.enhance(skipped))).toBe(skipped + 1);
    expect(table.count).toBe(27);
  });

  test('are listed by toString, with the provider and expiry date', () => {
    const short = new LeapSeconds(new DefaultLeapSecondProviderSPI('1972-06-30 , +\n@expires=2018-12-28'));
    // 182 days of 86,400 seconds, minus 1, give the raw value 15,724,799, the last ordinary second
    // of that day; utc adds the shift.
    const event = 'LeapSecondEvent[1972-6-30: utc=15724800, raw=15724799 (shift=1)]';
    expect(String(short)).toBe(`[PROVIDER=leapseconds.data,EXPIRES=2018-12-28,EVENTS=[${event}]]`);
    expect(String(table.dateOfExpiration)).toBe('2018-12-28');
  });

  test.each([
    ['1972-06-30, ?', 'Missing leap second sign.'],
    ['1972-06-30\n1972-06-30, -', 'Duplicate leap second event found.'],
    ['1972-06-31', 'DAY_OF_MONTH exceeds month length in given year: 1972-06-31'],
  ])('are rejected in a malformed table: %j', (data, message) => {
    expect(() => new DefaultLeapSecondProviderSPI(data)).toThrow(message);
  });
});

describe('ΔT', () => {
  // After the first row come pairs of neighbouring months, December and January, which pin the
  // value on both sides of a turn of the year to within 0.0005 seconds.
  test.each([
    [2000, 1, 63.874],
    [1799, 12, 13.774],
    [1800, 1, 13.706],
    [1960, 12, 33.531],
    [1961, 1, 33.595],
    [1985, 12, 54.848],
    [1986, 1, 54.896],
    [2050, 12, 98.362],
    [2051, 1, 150.817],
  ])('has the expected value in %i-%i', (year, month, seconds) => {
    expect(TimeScale.deltaT(year, month)).toBeCloseTo(seconds, 3);
  });

  // Espenak and Meeus, "Five Millennium Canon of Solar Eclipses", table of ΔT.
  test.each([
    [-500, 17_190, 20],
    [0, 10_580, 20],
    [500, 5710, 20],
    [1000, 1570, 10],
    [1600, 120, 2],
    [1700, 9, 1],
    [1750, 13, 1],
    [1850, 7.1, 0.5],
    [1900, -2.7, 0.5],
    [1920, 21.2, 0.5],
    [1950, 29.1, 0.2],
    [1975, 45.5, 0.2],
    [2005, 64.7, 1.2],
  ])('matches the published value for the year %i', (year, seconds, margin) => {
    expect(Math.abs(TimeScale.deltaT(PlainDate.of(year, 1, 1)) - seconds)).toBeLessThan(margin);
  });

  test('is defined from the year -2000 to 3000', () => {
    // For dates the lower limit is reached a day early: the last day of -2001 gets the value of
    // January -2000, and the day before it throws.
    expect(TimeScale.deltaT(PlainDate.of(-2001, 12, 31))).toBe(TimeScale.deltaT(PlainDate.of(-2000, 1, 1)));
    expect(() => TimeScale.deltaT(PlainDate.of(-2001, 12, 30))).toThrow('Year out of range: -2001');
    expect(() => TimeScale.deltaT(3001, 1)).toThrow('Year out of range: 3001');
    expect(() => TimeScale.deltaT(2000, 13)).toThrow('Month out of range: 13');
  });
});
