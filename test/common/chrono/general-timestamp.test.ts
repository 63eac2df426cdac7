/*
 * Checks timestamps that join a calendar date with a wall time, and their conversion to moments
 * and back. One fixed date, the last day of Saka 1944, feeds the tests, so a carry past midnight
 * also crosses the year. Expected moments are built from the equivalent Gregorian date.
 */
import { expect, test } from 'vitest';
import { CalendarUnit } from '#chrono/CalendarUnit.ts';
import { IndianCalendar } from '#chrono/calendar/IndianCalendar.ts';
import { StartOfDay } from '#chrono/engine/StartOfDay.ts';
import { GeneralTimestamp } from '#chrono/GeneralTimestamp.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { PlainTime } from '#chrono/PlainTime.ts';
import { Timezone } from '#chrono/tz/Timezone.ts';
import { ZonalOffset } from '#chrono/tz/ZonalOffset.ts';

const date = IndianCalendar.of(1944, 12, 30);

test('a date of any calendar can be combined with a time of day', () => {
  const evening = date.atTime(19, 30);
  expect(evening.toString()).toBe('Saka-1944-12-30T19:30');
  expect([evening.get(IndianCalendar.DAY_OF_MONTH), evening.get(PlainTime.MINUTE_OF_HOUR)]).toEqual([30, 30]);
  expect(evening.getMaximum(PlainTime.MINUTE_OF_HOUR)).toBe(59);
  expect(evening.contains(PlainDate.DAY_OF_MONTH)).toBe(false);
  expect(() => date.at(undefined as never)).toThrow('Missing time.');
  expect(() => evening.getTimezone()).toThrow('Timezone not available: Saka-1944-12-30T19:30');
});

test('24:00 is the start of the next day', () => {
  const next = IndianCalendar.of(1945, 1, 1).at(PlainTime.MIN);
  expect(date.atTime(24, 0).equals(next)).toBe(true);
  expect(date.atTime(24, 0).hashCode()).toBe(next.hashCode());
  // Both sides name the same day and time, but equality also depends on the calendar of the date
  // part.
  expect(GeneralTimestamp.of(next.toDate().transform(PlainDate), PlainTime.MIN).equals(next)).toBe(false);
});

test.each([
  [StartOfDay.MIDNIGHT, '18:00', 0],
  [StartOfDay.EVENING, '17:59', 0],
  [StartOfDay.EVENING, '18:00', -1],
  [StartOfDay.MORNING, '05:59', 1],
  [StartOfDay.MORNING, '06:00', 0],
])('with %s, %s is offset from the civil day by %i', (startOfDay, text, days) => {
  const time = PlainTime.of(...(text.split(':').map(Number) as [number, number]));
  const offset = ZonalOffset.parse('+05:30');
  // With an evening start, 18:00 on this date falls on the previous civil day, hence -1. With a
  // morning start, 05:59 still belongs to the date that began at 06:00 the day before, hence 1.
  const civil = date.transform(PlainDate).plus(days, CalendarUnit.DAYS).at(time);
  const moment = date.at(time).at(offset, startOfDay);
  expect(String(moment)).toBe(String(civil.at(offset)));
  expect(date.at(time).in(Timezone.of(offset), startOfDay).equals(moment)).toBe(true);
  expect(moment.toGeneralTimestamp(IndianCalendar.axis(), offset, startOfDay).equals(date.at(time))).toBe(true);
});
