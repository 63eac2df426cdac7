/*
 * Tests the week elements and weekday numbering of `Weekmodel`, mainly by comparing the ISO model
 * with one whose weeks start on Sunday. A model sets the first day of the week and how many days a
 * first week must have in its year or month; the values and ranges of the elements follow from
 * that. The locale test installs its own host, since the first weekday comes from there.
 */
import { describe, expect, test } from 'vitest';
import { EpochDays } from '#chrono/engine/EpochDays.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { Weekday } from '#chrono/Weekday.ts';
import { Weekmodel } from '#chrono/Weekmodel.ts';
import { installHost } from '../../../pages/main/host/index.ts';

const { MONDAY, TUESDAY, WEDNESDAY, FRIDAY, SATURDAY, SUNDAY } = Weekday;
const ISO = Weekmodel.ISO;
const US = Weekmodel.of(SUNDAY, 1);

describe('weeks', () => {
  // After the date come week, minimum and maximum. 2021-01-01 is a Friday, so ISO counts it to
  // week 53 of 2020; the bounded element stays in 2021 and gives 0. Likewise Monday 2018-12-31 is
  // in week 1 of 2019, or in week 53 when bounded.
  test.each([
    [ISO.weekOfYear(), 2021, 1, 1, 53, 1, 53],
    [ISO.weekOfMonth(), 2021, 1, 1, 5, 1, 5],
    [ISO.boundedWeekOfYear(), 2021, 1, 1, 0, 0, 52],
    [ISO.boundedWeekOfMonth(), 2021, 1, 1, 0, 0, 4],
    [ISO.weekOfYear(), 2018, 12, 31, 1, 1, 52],
    [ISO.boundedWeekOfYear(), 2018, 12, 31, 53, 1, 53],
    [ISO.weekOfYear(), 2020, 6, 15, 25, 1, 53],
    [ISO.weekOfYear(), 2021, 6, 15, 24, 1, 52],
    [ISO.weekOfMonth(), 2024, 3, 1, 5, 1, 5],
    [US.weekOfMonth(), 2024, 6, 30, 1, 1, 4],
    [US.weekOfYear(), 2022, 1, 1, 1, 1, 53],
  ])('%s of %i-%i-%i is %i, with the range %i to %i', (element, year, month, day, week, minimum, maximum) => {
    const date = PlainDate.of(year, month, day);
    expect([date.get(element), date.getMinimum(element), date.getMaximum(element)]).toEqual([week, minimum, maximum]);
  });

  test('are set leniently, by adding whole weeks', () => {
    const date = PlainDate.of(2024, 6, 12);
    expect(date.isValid(ISO.weekOfMonth(), 5)).toBe(false);
    // June 2024 has four such weeks and the 12th is in the second, so week 5 means three weeks
    // later.
    expect(date.with(ISO.weekOfMonth(), 5).toString()).toBe('2024-07-03');
    expect(PlainDate.of(2021, 1, 1).with(ISO.boundedWeekOfYear(), 1).toString()).toBe('2021-01-08');
  });

  test('of the ISO model match ISO week dates', () => {
    // Steps of 3 days reach every weekday, as 3 and 7 share no factor.
    for (let day = 0; day < 20_000; day += 3) {
      const date = PlainDate.of(day, EpochDays.UTC);
      const week = date.get(ISO.weekOfYear());
      expect(date.weekOfYear).toBe(week);
      expect(PlainDate.of(date.get(PlainDate.YEAR_OF_WEEKDATE), week, date.dayOfWeek).daysSinceUTC).toBe(day);
    }
  });
});

test('setting the weekday stays within the model’s week', () => {
  // A Wednesday. Sunday ends the ISO week on the 19th but begins the other model's week on the
  // 12th.
  const wednesday = PlainDate.of(2024, 5, 15);
  expect(wednesday.with(ISO.localDayOfWeek(), SUNDAY).toString()).toBe('2024-05-19');
  expect(wednesday.with(US.localDayOfWeek(), SUNDAY).toString()).toBe('2024-05-12');
  expect(SUNDAY.getValue(US)).toBe(1);
  expect(Weekday.values(US)).toEqual([SUNDAY, ...Weekday.values().slice(0, 6)]);
  expect(Weekday.valueOf(7, US)).toBe(SATURDAY);
  expect(() => Weekday.valueOf(8, US)).toThrow('Weekday out of range: 8');
});

test('equal models have equal elements, and invalid models are rejected', () => {
  // Spelling out the ISO values returns the shared instance.
  expect(Weekmodel.of(MONDAY, 4, SATURDAY, SUNDAY)).toBe(ISO);
  expect(Weekmodel.of(SUNDAY, 1).weekOfYear().equals(US.weekOfYear())).toBe(true);
  expect(Weekmodel.of(SUNDAY, 1).weekOfYear().id).toBe(US.weekOfYear().id);
  expect(ISO.weekOfYear().id).not.toBe(US.weekOfYear().id);
  expect(ISO.toString()).toBe(
    'Weekmodel[firstDayOfWeek=MONDAY,minimalDaysInFirstWeek=4,startOfWeekend=SATURDAY,endOfWeekend=SUNDAY]',
  );
  expect(() => Weekmodel.of(MONDAY, 0)).toThrow('Minimal days in first week out of range: 0');
  expect(() => Weekmodel.of(MONDAY, 1, null as never, MONDAY)).toThrow('Missing start of weekend.');
  expect(() => Weekmodel.of(MONDAY, 1, MONDAY, null as never)).toThrow('Missing end of weekend.');
});

test.each([
  [1, SUNDAY],
  [2, MONDAY],
  [7, SATURDAY],
])('the host’s first day of the week %i maps to %s', (firstDayOfWeek, weekday) => {
  // The host counts from 1 for Sunday. A null locale ignores this setting and gives the ISO model.
  installHost({ firstDayOfWeek });
  expect(String(Weekmodel.of('zh_CN'))).toBe(String(Weekmodel.of(weekday, 1)));
  expect(Weekmodel.of(null)).toBe(ISO);
});

test('a weekend consists of only its start and end days', () => {
  const weekend = Weekmodel.of(SATURDAY, 1, MONDAY, WEDNESDAY).weekend();
  // Monday to Wednesday: Tuesday the 14th is between the two ends and still no weekend day.
  const days = [13, 14, 15].map((day) => PlainDate.of(2024, 5, day));
  expect(days.map((day) => day.matches(weekend))).toEqual([true, false, true]);
  expect(days[1]?.matches(TUESDAY.and(FRIDAY.negate()))).toBe(true);
});
