/*
 * Checks how the text of a due date condition becomes a type and a span of days, and how the
 * values of legacy rules are split. The spans depend on the host's clock, time zone and first day
 * of the week, which are fixed before the tests run. A span ends at the start of the day after its
 * last day, and null stands for an open end.
 */
import { beforeAll, expect, test } from 'vitest';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import {
  getDayCountOrZero,
  getDuedateTypeFromDueValue,
  getSpanOfDueValue,
  parseRelativeDaysFromRule,
} from '#task/filter/rules/dueValues.ts';
import { getKeywordBySeparator, parseItem, parsePriorities } from '#task/filter/rules/values.ts';
import { installHost } from '../../../pages/main/host/index.ts';

// A Saturday afternoon; the Sunday after it has 23 hours, and the week begins on Monday.
beforeAll(() => installHost({ timeZone: 'Europe/Berlin', now: Date.UTC(2024, 2, 30, 14), firstDayOfWeek: 2 }));

/**
 * Months count from 0. The hour is added if it isn't midnight, which reveals a span computed with
 * days of 24 hours: midnight on 3/31 plus 24 hours would be "4/1 1:00", because that Sunday is an
 * hour short.
 */
function wallClock(instant: number | null): string | null {
  if (instant === null) return null;
  const { month, day, hour } = CalendarWrapperUtils.getInstance(instant);
  return `${month + 1}/${day}${hour === 0 ? '' : ` ${hour}:00`}`;
}

// Both numbers of a span are inclusive: span(-2~5) runs from 3/28 through 4/4, so it ends at 4/5.
// An offset covers a whole calendar unit: offset(-1M) is all of February. An unknown unit or a
// huge count leaves both ends open.
test.each([
  ['today', 'today', ['3/30', '3/31']],
  ['tomorrow', 'tomorrow', ['3/31', '4/1']],
  ['thisweek', 'thisweek', ['3/25', '4/1']],
  ['nextweek', 'nextweek', ['4/1', '4/8']],
  ['thismonth', 'thismonth', ['3/1', '4/1']],
  ['7days', 'ndays', ['3/30', '4/6']],
  ['2dayslater', 'ndayslater', ['4/1', null]],
  ['2daysfromtoday', 'ndaysfromtoday', ['4/1', '4/2']],
  ['-2daysfromtoday', '-ndaysfromtoday', ['3/28', '3/29']],
  ['overdue', 'overdue', [null, '3/30']],
  ['span(-2~5)', 'span', ['3/28', '4/5']],
  ['span(3~)', 'span', ['4/2', null]],
  ['span(~0)', 'span', [null, '3/31']],
  ['span(~)', 'span', [null, null]],
  ['offset(-1D)', 'offset', ['3/29', '3/30']],
  ['offset(1W)', 'offset', ['4/1', '4/8']],
  ['offset(-1M)', 'offset', ['2/1', '3/1']],
  ['offset(5X)', 'offset', [null, null]],
  ['offset(99999999999D)', 'offset', [null, null]],
  ['nodue', 'nodue', null],
  ['Today', 'Today', null],
])('%s has the type %s and covers %j', (value, kind, span) => {
  expect(getDuedateTypeFromDueValue(value)).toBe(kind);
  // A null span means that there are no dates to cover, unlike [null, null], which is open at both
  // ends.
  expect(getSpanOfDueValue(value)?.map(wallClock) ?? null).toEqual(span);
});

test('an invalid day count throws, unless getDayCountOrZero parses it', () => {
  expect(() => getSpanOfDueValue('xdays')).toThrow("Invalid number format: 'x'");
  // The count becomes 0, so the span is empty: it starts and ends today.
  expect(getSpanOfDueValue('xdays', getDayCountOrZero)?.map(wallClock)).toEqual(['3/30', '3/30']);
  expect(() => parseRelativeDaysFromRule('span(99999999999~)')).toThrow('Invalid number format');
  // The lone minus sign makes both ends null, although 3 is a number.
  expect(parseRelativeDaysFromRule('span(-~3)')).toEqual([null, null]);
});

test('values are parsed from the parts of a legacy rule', () => {
  // The key ends at the first colon, so y:z stays whole. Blank parts are dropped, and trimming
  // also removes the control character.
  expect(parseItem('tag: x , ,y:z\u0001')).toEqual(['x', 'y:z']);
  expect(parseItem('x,y')).toEqual(['x', 'y']);
  expect(parsePriorities('priority: 3 , +5 ,')).toEqual([3, 5]);
  expect(() => parsePriorities('priority:high')).toThrow("Invalid number format: 'high'");
});

// Two spaces in a row yield an empty keyword, as does a leading space, but blank text yields none.
// The second a is dropped.
test.each([
  [null, []],
  ['  ', []],
  ['a  b a ', ['a', '', 'b']],
  [' a', ['', 'a']],
])('the keywords of %j are %j', (text, words) => {
  expect(getKeywordBySeparator(text)).toEqual(words);
});
