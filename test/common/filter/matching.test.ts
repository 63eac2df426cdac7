/*
 * Checks how due date conditions select calendar events, and which days have to be loaded so that
 * no selected event is missed. Conditions are written as rule text and parsed again, so the parser
 * is tested along with the matcher. Tables pin the boundaries first; a random test then joins both
 * halves, filtering events by a rule and requiring the day ranges computed for that rule to
 * overlap the events found. The host is installed before each test because the expected days count
 * from its clock.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { EntityIdentify } from '#task/constant/records.ts';
import { Filter } from '#task/filter/entity/Filter.ts';
import type { FilterConditionModel } from '#task/filter/FilterConditionModel.ts';
import * as FilterParseUtils from '#task/filter/FilterParseUtils.ts';
import { FilterData } from '#task/filter/filterInterface/data/FilterData.ts';
import { QueryFilterDataHelper } from '#task/filter/filterInterface/QueryFilterDataHelper.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { randomNumbers } from '../../random.ts';
import { advanced, and, date, due, keywords, list, NOT, OR, or, tag } from './conditions.ts';

// Thursday, 28 March 2024. The week begins on Monday, and the Sunday has 23 hours.
beforeEach(() => installHost({ timeZone: 'Europe/Berlin', now: Date.UTC(2024, 2, 28, 14), firstDayOfWeek: 2 }));

const HOUR = 3_600_000;
/**
 * Day and hour are local times in March 2024, as month 2 counts from zero, and days past 31 run on
 * into April: 34 is 3 April. The duration is in hours, and a null day stands for an event without
 * a date.
 */
const matches = (condition: FilterConditionModel, day: number | null, hour = 0, hours = 0) =>
  FilterParseUtils.matchDueDate(
    FilterParseUtils.parse(new Filter(null, advanced(condition))),
    day === null ? null : CalendarWrapperUtils.getInstance(2024, 2, day, hour),
    hours * HOUR,
  );

describe('an event', () => {
  // An event that ends exactly at midnight doesn't reach the next day. From 22:00 on the 27th,
  // three hours end at 01:00 and match today, while two hours end at midnight and are still
  // overdue.
  test.each([
    ['today', [28], [27, 22, 3]],
    ['overdue', [27], [27, 22, 2]],
    ['7days', [28], [34, 23]],
    ['2dayslater', [30], [29, 0, 25]],
    ['xdayslater', [28], [28, 1]],
    ['3daysfromtoday', [31], [31, 23]],
    ['-1daysfromtoday', [27], [26, 23, 2]],
    ['span(~0)', [28], [28, 22, 2]],
    ['span(1~)', [29], [28, 23, 2]],
    ['span(~)', [1], [60]],
    ['offset(1W)', [32], [38, 23]],
    ['offset(5X)', [1], [60]],
  ])('matches %s at its boundaries', (value, ...edges) => {
    for (const [day = 0, hour, hours] of edges) expect(matches(due(value), day, hour, hours)).toBe(true);
  });

  // The offset(1W) case starts on Sunday at noon and runs 48 hours into the next week, yet must
  // not match, so overlapping isn't enough for an offset. span(~0) likewise rejects an event that
  // ends an hour after today.
  test.each([
    ['today', [27, 22, 2], [29]],
    ['overdue', [28], [27, 22, 3]],
    ['7days', [27], [35]],
    ['2dayslater', [29, 0, 24], [29]],
    ['span(~0)', [29], [28, 22, 3]],
    ['span(1~)', [28], [28, 22, 2]],
    ['offset(1W)', [31, 12, 48], [39]],
    ['recurring', [28], [29]],
    ['Today', [28], [29]],
  ])('doesn’t match %s just outside its boundaries', (value, ...edges) => {
    for (const [day = 0, hour, hours] of edges) expect(matches(due(value), day, hour, hours)).toBe(false);
  });

  test('without a date matches only "nodue"', () => {
    expect(['nodue', 'today', 'span(~)'].map((value) => matches(due(value), null))).toEqual([true, false, false]);
    expect(matches(due('nodue'), 28)).toBe(false);
  });

  test('matches NOT exactly when it matches none of the values', () => {
    expect([27, 28, 29, null].map((day) => matches(due('today,tomorrow', NOT), day))).toEqual([
      true,
      false,
      false,
      true,
    ]);
  });

  test('matches a smart list that has no due date condition', () => {
    expect([matches(tag('a'), 28), matches(due(''), null)]).toEqual([true, true]);
    expect(FilterParseUtils.matchDueDate(null, null, 0)).toBe(true);
  });
});

// Ranges are days relative to today with an exclusive end, so today is [0, 1]. A list of values
// gives one pair that spans them, or null if nothing in it sets a limit; a filter gives a list of
// pairs.
describe('the day ranges to load events for', () => {
  test.each([
    [
      ['today', 'nextweek'],
      [0, 14],
    ],
    [
      ['nextweek', 'today'],
      [0, 14],
    ],
    [['nextweek'], [4, 14]],
    [['thisweek'], [-3, 4]],
    [['thismonth'], [-27, 4]],
    [['overdue'], [-360, 0]],
    [
      ['today', 'overdue'],
      [-360, 1],
    ],
    [['-3daysfromtoday'], [-3, 0]],
    [
      ['offset(-1D)', 'tomorrow'],
      [-1, 2],
    ],
    [
      ['nodue', 'tomorrow'],
      [1, 2],
    ],
    [['span(-400~200)'], [-360, 90]],
    [['7dayslater'], [7, 90]],
    [['recurring'], null],
    [[], null],
  ])('for %j are %j', (values, days) => {
    expect(FilterParseUtils.parseToDueDateSpanForEvents(-30, values)).toEqual(days);
  });

  // This is the whole window, expected when another condition or value could select an event on
  // some other day. Ranges that touch are merged, as [1, 2] and [2, 3] become [1, 3], and NOT
  // leaves the rest of the window.
  const all = [[-30, 90]];
  test.each([
    [advanced(due('today'), and, due('tomorrow', NOT)), [[0, 1]]],
    [
      advanced(due('tomorrow'), or, due('7daysfromtoday')),
      [
        [1, 2],
        [7, 8],
      ],
    ],
    [advanced(due('tomorrow'), or, due('2daysfromtoday')), [[1, 3]]],
    [
      advanced(due('today', NOT)),
      [
        [-30, 0],
        [1, 90],
      ],
    ],
    [advanced(due('overdue')), [[-30, 0]]],
    [
      advanced(due('offset(-1D)', NOT)),
      [
        [-30, -1],
        [0, 90],
      ],
    ],
    [advanced(due('today'), or, list('x', NOT)), all],
    [advanced(due('today,recurring')), all],
    [advanced(due('recurring')), all],
    [advanced(due('nodue', NOT)), all],
    [advanced(due('today'), or, keywords('x')), all],
    [advanced(due('today'), and, list(EntityIdentify.FILTER_CALENDAR_ID)), [[0, 1]]],
    [advanced(tag('a')), all],
    [advanced(keywords('x')), all],
    ['', all],
  ])('for %s are %j', (rule, days) => {
    expect(FilterParseUtils.parseToDueDateSpanForEvents(-30, new Filter(null, rule))).toEqual(days);
  });

  test('cover every event that a random rule selects', () => {
    const random = randomNumbers();
    const pick = <T>(values: readonly T[]) => values[random(values.length)] as T;
    const values = `today tomorrow thisweek nextweek thismonth nodue overdue recurring someday 0days 3days 2dayslater
      95dayslater 1daysfromtoday -2daysfromtoday offset(-1D) offset(1W) offset(-1M) offset(5X) span(-1~1) span(5~3)
      span(1~) span(~-2) span(~) span(-20~-12)`.split(/\s+/);
    const dueValues = () => Array.from({ length: 1 + random(2) }, () => pick(values)).join();
    const condition = () => {
      const logic = pick([OR, NOT]);
      const dated = due(dueValues(), logic);
      return pick([dated, dated, dated, date(dueValues()), list('x', logic), tag('!tag'), keywords('a')]);
    };
    // Counting in calendar days keeps midnight at midnight across the 23-hour Sunday, where adding
    // multiples of 24 hours would be off by one hour. Hour 24 gives the end of the day.
    const at = (day: number, hour = 0) => CalendarWrapperUtils.getInstance(2024, 2, 28 + day, hour).getTimeInMillis();
    const events = Array.from({ length: 300 }, () => {
      const [day, hour] = [pick([random(30) - 20, random(120) - 25]), pick([0, 9])];
      const [start, end] = [at(day, hour), at(day + pick([0, 0, 1, 2, 12]), pick([hour, 24]))];
      const repeat = pick([null, 'RRULE:FREQ=DAILY']);
      return FilterData.createCalendarEvent('', EntityIdentify.FILTER_CALENDAR_ID, start, end, repeat, 'a');
    });
    const overlaps = ({ startDate, dueDate }: FilterData, from: number, to: number) =>
      (startDate ?? 0) < to && (dueDate === null ? (startDate ?? 0) >= from : dueDate > from);
    const [windowStart, windowEnd] = [at(-10), at(90)];

    let selected = 0;
    for (let i = 0; i < 1500; i++) {
      const more = Array.from({ length: random(3) }, () => [pick([and, or]), condition()]);
      const rule = advanced(condition(), ...more.flat());
      const days = FilterParseUtils.parseToDueDateSpanForEvents(-10, new Filter(null, rule));
      const spans = days.map(([first, second]) => [at(first), at(second)] as const);
      const [found = []] = QueryFilterDataHelper.filterData(events, [rule]);
      const inWindow = found.filter((event) => overlaps(event, windowStart, windowEnd));
      selected += inWindow.length;
      // Coverage is checked in one direction: the ranges may be wider than needed, but an event
      // found inside the window must overlap one of them. The rule is the message that a failure
      // shows.
      expect(
        inWindow.filter((event) => !spans.some((span) => overlaps(event, ...span))),
        rule,
      ).toEqual([]);
    }
    // Without a lower limit the loop could pass with rules that select nothing. The 1500 rules and
    // 300 events allow at most 450,000 selections.
    expect(selected).toBeGreaterThan(50_000);
  });
});
