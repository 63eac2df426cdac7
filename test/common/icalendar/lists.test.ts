/*
 * Checks the small list types that calendar properties use: bounded numbers, weekdays with an
 * ordinal, texts and addresses. Most cases parse a string and compare either the items or the
 * rewritten text, which may be tidier than the input. The types differ in how they treat empty
 * items, quotes and escapes, so each has its own table.
 */
import { describe, expect, test } from 'vitest';
import { NumberList } from '#icalendar/model/NumberList.ts';
import { AddressList, LocationTypeList, TextList } from '#icalendar/model/TextList.ts';
import { WeekDay, WeekDayList } from '#icalendar/model/WeekDay.ts';
import { CompatibilityHints } from '#icalendar/util/CompatibilityHints.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { installHost } from '../../../pages/main/host/index.ts';

describe('a list of numbers', () => {
  // The bounds are minimum, maximum and whether negatives are allowed. Negatives are checked by
  // size, so -1 passes within 1 to 31 while 0 and -32 fail.
  test.each([
    ['1,15,-1', [1, 31, true], '1,15,-1'],
    ['+5,,7', [0, 59, false], '5,7'],
    ['0', [-1, 366, true], '0'],
    ['0', [1, 31, true], 'Value not in range [1..31]: 0'],
    ['-32', [1, 31, true], 'Value not in range [1..31]: -32'],
    ['-5', [0, 59, false], 'Negative value not allowed: -5'],
    ['1,x', [0, 59, false], "Invalid number format: 'x'"],
  ])('%s within %j', (text, bounds, result) => {
    const read = () => String(new NumberList(text, ...(bounds as [number, number, boolean])));
    // A result made only of digits, commas and minus signs is expected output; anything else is an
    // error message.
    if (/^[-\d,]+$/.test(result)) expect(read()).toBe(result);
    else expect(read).toThrow(result);
  });

  test('checks its bounds on add', () => {
    const list = new NumberList(1, 12);
    expect(() => list.add(13)).toThrow('[1..12]: 13');
    expect(() => list.add('1' as never)).toThrow('Argument not a Int');
  });
});

describe('a weekday', () => {
  // Offset 0 stands for a weekday without an ordinal, and a plus sign isn't written back.
  test.each([
    ['MO', 'MO', 0, 'MO'],
    ['-1SU', 'SU', -1, '-1SU'],
    ['+2TU', 'TU', 2, '2TU'],
    ['10FR', 'FR', 10, '10FR'],
  ])('%s', (text, day, offset, written) => {
    expect({ ...new WeekDay(text) }).toEqual({ day, offset });
    expect(String(new WeekDay(text))).toBe(written);
  });

  test.each([
    ['mo', 'Invalid day: mo'],
    ['1XX', 'Invalid day: XX'],
    ['X', 'Invalid day: X'],
    ['1 MO', 'Invalid number format'],
  ])('fails to parse %s', (text, message) => {
    expect(() => new WeekDay(text)).toThrow(message);
  });

  // Day numbers run from Sunday as 1 to Saturday as 7. A number outside that gives null, but a
  // missing day falls back to Monday.
  test('converts to and from a day number', () => {
    const days = [1, 2, 3, 4, 5, 6, 7].map((day) => WeekDay.getDay(day) as WeekDay);
    expect(days.join()).toBe('SU,MO,TU,WE,TH,FR,SA');
    expect(days.map(WeekDay.getCalendarDay)).toEqual([1, 2, 3, 4, 5, 6, 7]);
    expect(WeekDay.getDay(8)).toBeNull();
    expect(new WeekDay('1MO').equals(new WeekDay(WeekDay.MO, 1))).toBe(true);
    expect(WeekDay.getWeekDay(null)).toBe(WeekDay.MO);
  });

  // Months count from 0, so the first row is 15 March 2024, the third of five Fridays and also the
  // third from the end.
  test.each([
    [[2024, 2, 15], '3FR', '-3FR'],
    [[2024, 2, 29], '5FR', '-1FR'],
    [[2024, 1, 23], '4FR', '-1FR'],
    [[2024, 1, 2], '1FR', '-4FR'],
  ])('has an ordinal in its month: %j', (date, fromStart, fromEnd) => {
    installHost({ timeZone: 'Asia/Shanghai' });
    const [year, month, day] = date as [number, number, number];
    const value = new OVCalendar(year, month, day, 0, 0, 0);
    expect(String(WeekDay.getMonthlyOffset(value))).toBe(fromStart);
    expect(String(WeekDay.getNegativeMonthlyOffset(value))).toBe(fromEnd);
  });

  test('may have spaces around it in a list, under the compatibility hint', () => {
    expect(String(new WeekDayList('1 MO, FR,'))).toBe('1MO,FR');
    expect(() => new WeekDayList().add('MO' as never)).toThrow('Argument not a WeekDay');
    // Cleared last, since the lenient reading above depends on the hint being on.
    CompatibilityHints.clearHintEnabled(CompatibilityHints.KEY_OUTLOOK_COMPATIBILITY);
    expect(() => new WeekDayList('MO, FR')).toThrow('Invalid number format');
  });
});

// A comma splits unless it is escaped; after an escaped backslash it splits again. Empty items are
// kept, so even an empty string gives one item, and writing the list and reading it back must give
// the same texts.
test.each([
  ['a,b', ['a', 'b']],
  ['a\\,b', ['a,b']],
  ['a\\\\,b', ['a\\', 'b']],
  ['a,,b,', ['a', '', 'b', '']],
  ['', ['']],
  ['a&quot;b,c', ['a&quot;b', 'c']],
  ['a\\;b\\nc', ['a;b\nc']],
])('TextList splits "%s"', (text, texts) => {
  const list = new TextList(text);
  expect([...list]).toEqual(texts);
  expect([...new TextList(String(list))]).toEqual(texts);
});

// Commas inside quotes don't split and empty items are dropped. A quote that is never closed
// counts as an ordinary character, so the comma after it splits.
test.each([
  ['"mailto:a","mailto:b"', ['mailto:a', 'mailto:b']],
  ['"mailto:a,b",,mailto:c', ['mailto:a,b', 'mailto:c']],
  ['"mailto:a,mailto:b', ['"mailto:a', 'mailto:b']],
  [null, []],
])('AddressList splits %s', (text, addresses) => {
  expect([...new AddressList(text)]).toEqual(addresses);
});

test('addresses are written in quotes, location types without', () => {
  expect(String(new AddressList('mailto:a,"b,c"'))).toBe('"mailto:a","b,c"');
  expect(new AddressList().add(null)).toBe(false);
  expect(String(new LocationTypeList(',,HOTEL,RESTAURANT,'))).toBe('HOTEL,RESTAURANT');
});
