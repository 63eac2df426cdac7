/*
 * Drives the calendar iterators directly, without the generator: their time of day, advanceTo,
 * tryGetNextDueDate and what happens at the end of a series. Most cases start on 2024-02-10, the
 * first day of a lunar year, so monthly dates fall on the first day of each lunar month.
 */
import { beforeEach, expect, test } from 'vitest';
import { LunarIterator, OrvRRule, ShakaIterator } from '#core/date/recurrence/index.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { installHost } from '../../../pages/main/host/index.ts';

const NEW_YORK = 'America/New_York';
/**
 * Takes months from 1 to 12 and passes them on from 0 to 11.
 */
const inNewYork = (year: number, month: number, day: number, hour: number, minute: number, second = 0, ms = 0) =>
  CalendarWrapperUtils.getInstance(year, month - 1, day, hour, minute, second, ms, NEW_YORK);
const monthlyFrom = (start: OVCalendar) => new LunarIterator(start, new OrvRRule('LUNAR:FREQ=MONTHLY'));

beforeEach(() => installHost({ timeZone: 'Asia/Shanghai', now: Date.UTC(2024, 0, 31) }));

test("dates keep the start's zone, hour and minute, even after that time falls in a DST gap", () => {
  const dates = monthlyFrom(inNewYork(2024, 2, 10, 2, 30, 45, 500));
  // New York has no 02:30 on 2024-03-10, so that date reads 03:30, and April must return to 02:30.
  // The start's 45.5 seconds are dropped.
  expect([dates.next(), dates.next()]).toEqual([inNewYork(2024, 3, 10, 3, 30), inNewYork(2024, 4, 9, 2, 30)]);
});

test.each([
  ['no target', () => null, 20240310],
  ['a target before the start', () => inNewYork(2020, 1, 1, 0, 0, 0, 0), 20240310],
  ['the instant of a date', () => inNewYork(2024, 4, 9, 9, 0, 0, 0), 20240409],
  ['a millisecond after a date', () => inNewYork(2024, 4, 9, 9, 0, 0, 1), 20240508],
])('advancing to %s', (_, target, expected) => {
  const dates = monthlyFrom(inNewYork(2024, 2, 10, 9, 0));
  // The next date is the first one at or after the target, so one extra millisecond moves it from
  // 9 April to 8 May.
  dates.advanceTo(target());
  expect(dates.next().dateInt).toBe(expected);
});

test('tryGetNextDueDate uses the given start and rule, and does not advance the iterator', () => {
  const dates = monthlyFrom(inNewYork(2024, 2, 10, 9, 0));
  const step = (rule: string) => dates.tryGetNextDueDate(inNewYork(2024, 9, 17, 8, 15), new OrvRRule(rule));
  expect(step('LUNAR:FREQ=YEARLY')).toEqual(inNewYork(2025, 10, 6, 8, 15));
  expect(step('LUNAR:FREQ=YEARLY;INTERVAL=100')).toBeNull();
  // The first date is still due, so the calls above left the position alone.
  expect(dates.next().dateInt).toBe(20240310);
});

test('an exhausted iterator stays exhausted, and next throws', () => {
  const lunar = monthlyFrom(inNewYork(2100, 2, 1, 9, 0));
  // Asking twice shows that a failed search is not resumed.
  expect([lunar.hasNext(), lunar.hasNext()]).toEqual([false, false]);
  expect(() => lunar.next()).toThrow('NoSuchElementException');
  const shaka = new ShakaIterator(inNewYork(2024, 1, 1, 9, 0), new OrvRRule('SHAKA:FREQ=YEARLY;INTERVAL=1001'));
  expect(() => shaka.next()).toThrow('在 ShakaIterator 中没有更多元素');
});
