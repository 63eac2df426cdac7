/*
 * Date lists, ranges, periods and period lists are checked for parsing, zone changes, comparison
 * and set operations. Many cases use whole hours of one UTC day, so "1-3" stands for 01:00 to
 * 03:00: listOf turns such text into a list and hours turns a list back into text. The host's zone
 * is set to Shanghai before each test. As it differs from both UTC and New York, a result computed
 * in the wrong zone becomes visible.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { DateList, DateListComparator } from '#icalendar/model/DateList.ts';
import { DateRange } from '#icalendar/model/DateRange.ts';
import { Dur } from '#icalendar/model/Dur.ts';
import { DateTime, ICalDate } from '#icalendar/model/dateValues.ts';
import { ICalTimeZone } from '#icalendar/model/ICalTimeZone.ts';
import { Period, PeriodList } from '#icalendar/model/Period.ts';
import { ICalValue } from '#icalendar/model/parameter/ICalValue.ts';
import { installHost } from '../../../pages/main/host/index.ts';

const NEW_YORK = ICalTimeZone.getTimeZone('America/New_York');
/**
 * Padding gives the two digits that the format needs, so 5 becomes "20240404T050000Z".
 */
const hour = (value: number) => new DateTime(`20240404T${String(value).padStart(2, '0')}0000Z`);
const period = ([start, end]: [number, number]) => new Period(hour(start), hour(end));
const listOf = (text: string) => {
  const list = new PeriodList();
  // The pattern takes one digit on each side, so only the hours 0 to 9 can be written this way.
  // Whatever stands between the pairs is ignored.
  for (const [, start, end] of text.matchAll(/(\d)-(\d)/g)) list.add(period([Number(start), Number(end)]));
  return list;
};
/**
 * The hours are read in the zone of each period, so the text matches the input of listOf only
 * while the periods are in UTC.
 */
const hours = (list: PeriodList) => [...list].map(({ start, end }) => `${start.hour}-${end.hour}`).join(' ');

beforeEach(() => installHost({ timeZone: 'Asia/Shanghai' }));

describe('a list of dates', () => {
  test('keeps the zone of each parsed value', () => {
    const text = '20240404T090000,20240404T090000Z,20240405';
    // The given zone applies to the values without a Z, and a plain date becomes midnight in it.
    // The empty entries after the last comma are dropped.
    const list = new DateList(`${text},,`, null, NEW_YORK);
    expect(String(list)).toBe('20240404T090000,20240404T090000Z,20240405T000000');
    expect(list.get(0).timeZoneId).toBe(NEW_YORK.id);
    expect(String(new DateList('20240404,,20240405', ICalValue.DATE))).toBe('20240404,20240405');
    expect(new DateList(null, ICalValue.DATE).size()).toBe(0);
    // The message names the bad entry alone and not the whole text.
    expect(() => new DateList('20240404,soon', ICalValue.DATE)).toThrow('value:soon');
  });

  test('converts added values to its zone at the same instant', () => {
    const list = new DateList(ICalValue.DATE_TIME, NEW_YORK);
    list.add(hour(12));
    // A plain date counts as midnight UTC here. New York is four hours behind in April, so it
    // becomes 20:00 on the day before, as 12:00 UTC becomes 08:00.
    list.add(new ICalDate('20240404'));
    expect(String(list)).toBe('20240404T080000,20240403T200000');
    // The switch to UTC converts the values that are already in the list and also clears its zone.
    // Values added later are converted as well, and a repeated instant stays in the list.
    list.setUtc(true);
    list.add(new DateTime('20240404T080000', NEW_YORK));
    expect([String(list), list.getTimeZone()]).toEqual(['20240404T120000Z,20240404T000000Z,20240404T120000Z', null]);
    list.setTimeZone(NEW_YORK);
    expect([list.get(0).hour, list.isUtc()]).toEqual([8, false]);
    // The cast gets the string past the type checker, so that the check at run time is reached.
    expect(() => list.add('20240404' as never)).toThrow('Argument not a Date');
  });

  test('converts between DATE and DATE-TIME', () => {
    // 23:00 UTC is already 5 April in Shanghai. The result is 4 April, so the day isn't taken in
    // the host's zone.
    const days = new DateList(new DateList('20240404T230000Z', null), ICalValue.DATE);
    expect(String(days)).toBe('20240404');
    // A zone must not move plain dates: midnight UTC seen from New York would be 3 April.
    days.setTimeZone(NEW_YORK);
    expect(String(days)).toBe('20240404');
    // The new list doesn't take over New York from its source. Midnight UTC is shown in the host's
    // zone, where it is 08:00.
    expect(String(new DateList(days, ICalValue.DATE_TIME))).toBe('20240404T080000');
    expect(() => new DateList(days, ICalValue.PERIOD)).toThrow('Type must be either DATE or DATE-TIME');
  });

  test('equals a list with the same dates, type and zone', () => {
    const list = (zone: ICalTimeZone | null) => new DateList('20240404T090000Z', null, zone);
    // The Z fixes the same instant in each list, yet a different zone is enough to make the lists
    // unequal.
    expect([list(null).equals(list(null)), list(null).equals(list(NEW_YORK))]).toEqual([true, false]);
    expect(list(null).hashCode()).toBe(list(null).hashCode());
  });

  test('is sorted chronologically', () => {
    // In UTC these are 05:00, 00:00 and 03:00 on 4 April, so the New York value belongs in the
    // middle although its text shows an earlier day.
    const dates = [hour(5), new ICalDate('20240404'), new DateTime('20240403T230000', NEW_YORK)];
    // The sort gets the function without its comparator object, so compare has to work when it is
    // called on its own.
    expect(dates.sort(new DateListComparator().compare).map(String)).toEqual([
      '20240404',
      '20240403T230000',
      '20240404T050000Z',
    ]);
  });
});

describe('a range', () => {
  test('needs a start and an end, in order', () => {
    expect(() => new DateRange(null as never, hour(1))).toThrow('Range start is null');
    expect(() => new Period(hour(1), null as never)).toThrow('Range end is null');
    // Only a reversed range is refused. One with equal ends, such as 1-1, is valid and is used in
    // the cases below.
    expect(() => period([2, 1])).toThrow('Range start must be before range end');
  });

  test('includes its ends unless told otherwise', () => {
    const range = period([1, 3]);
    // Each setting is tried with the hours 1, 2 and 3 on the range 1-3. Leaving it out, 3 and true
    // include both ends, the two constants include one end each, and 0 and false leave just the 2.
    const included = [undefined, 3, true, DateRange.INCLUSIVE_START, DateRange.INCLUSIVE_END, 0, false].map((ends) =>
      [1, 2, 3].filter((at) => range.includes(hour(at), ends)).join(''),
    );
    expect(included).toEqual(['123', '123', '123', '12', '23', '2', '2']);
    expect(range.includes(null)).toBe(false);
  });

  // Ranges that only touch are adjacent and don't intersect. An empty range behaves differently at
  // the two ends of another: 1-1 intersects 1-2, but 2-2 doesn't.
  test.each([
    ['1-2', '2-3', 'adjacent'],
    ['1-3', '2-4', 'intersects'],
    ['1-4', '2-3', 'intersects contains'],
    ['1-2', '3-4', 'before'],
    ['1-2', '1-1', 'intersects adjacent contains'],
    ['1-2', '2-2', 'adjacent contains'],
    ['1-1', '1-1', 'adjacent contains'],
  ])('%s and %s: %s', (one, other, relations) => {
    const [a, b] = [one, other].map((text) => [...listOf(text)][0] as Period) as [Period, Period];
    // The second period moves to another zone while its instants stay the same, so a comparison of
    // local hours instead of instants would fail.
    b.setTimeZone(NEW_YORK);
    const names = ['intersects', 'adjacent', 'contains', 'before'] as const;
    expect(names.filter((name) => a[name](b)).join(' ')).toBe(relations);
    // The relations must also hold from the other side: intersects is symmetric, and before is the
    // mirror image of after.
    expect([a.intersects(b), a.before(b)]).toEqual([b.intersects(a), b.after(a)]);
  });
});

describe('a period', () => {
  // A period is written the way it was given, with an end or with a duration, and the other of the
  // two is calculated. From 18:00 to 07:00 on the next day makes PT13H.
  test.each([
    ['19970101T180000Z/PT5H30M', '19970101T233000Z', 'PT5H30M'],
    ['19970101T180000Z/19970102T070000Z', '19970102T070000Z', 'PT13H'],
    ['19970101T180000/P1D', '19970102T180000', 'P1D'],
  ])('%s', (text, end, duration) => {
    const value = new Period(text);
    expect([value, value.end, value.getDuration()].map(String)).toEqual([text, end, duration]);
    expect(new Period(text).equals(value)).toBe(true);
  });

  // The rows lack the slash, the end, a readable end and the start, and each gives the same kind
  // of error.
  test.each(['19970101T180000Z', '19970101T180000Z/', '19970101T180000Z/later', '/PT1H'])(
    'fails to parse %s',
    (text) => {
      expect(() => new Period(text)).toThrow('Error at line 0:pattern:');
    },
  );

  test('converts its end to the zone of its start, without modifying the arguments', () => {
    const [start, end] = [new DateTime('20240404T080000', NEW_YORK), hour(14)];
    // 14:00 UTC is 10:00 in New York, the zone of the start. The period must convert its own
    // copies, because the strings of both arguments are compared again after setUtc.
    const value = new Period(start, end);
    expect(String(value)).toBe('20240404T080000/20240404T100000');
    value.setUtc(true);
    expect([value, start, end].map(String)).toEqual([
      '20240404T120000Z/20240404T140000Z',
      '20240404T080000',
      '20240404T140000Z',
    ]);
  });

  test('with a duration differs from one with an end', () => {
    const [withEnd, withDuration] = [period([1, 2]), new Period(hour(1), new Dur('PT1H'))];
    // Both run from 01:00 to 02:00, so they sort as the same, but equals also looks at the form. A
    // comparison result of 0 therefore doesn't mean that two periods are equal.
    expect([withEnd.equals(withDuration), withEnd.compareTo(withDuration)]).toEqual([false, 0]);
    expect(() => withEnd.compareTo(null as never)).toThrow('Cannot compare this object to null');
  });
});

describe('a list of periods', () => {
  // Periods that overlap or touch are merged, in whatever order they were added. In the third row,
  // the end must stay at 6: taking the end of the last merged period would give 1-5. A period
  // without length disappears.
  test.each([
    ['1-3 2-6 5-7', '1-7'],
    ['3-5 1-3', '1-5'],
    ['1-6 2-3 4-5', '1-6'],
    ['2-2', ''],
  ])('%s is normalised to %s', (text, normalised) => {
    expect(hours(listOf(text).normalise())).toBe(normalised);
  });

  // The result is the list itself and not a copy, so a caller that changes the result changes the
  // source too.
  test('that has nothing to merge is normalised to itself', () => {
    const list = listOf('4-5 1-2');
    expect(list.normalise()).toBe(list);
    expect(list.subtract(new PeriodList())).toBe(list);
    expect(list.add(null)).toBe(list);
  });

  // The rows remove the middle, the start, the end and the whole of 1-5. Then 5-7 only touches it
  // and removes nothing, and two gaps at once leave two pieces.
  test.each([
    ['2-3', '1-2 3-5'],
    ['0-2', '2-5'],
    ['4-6', '1-4'],
    ['0-9', ''],
    ['5-7', '1-5'],
    ['2-3 4-5', '1-2 3-4'],
  ])('1-5 without %s is %s', (text, rest) => {
    expect(hours(listOf('1-5').subtract(listOf(text)))).toBe(rest);
  });

  test('is parsed, changes its zone as a whole, and drops duplicates', () => {
    // 08:00 in New York and 12:00 UTC are the same instant, but they count as two entries while
    // their zones differ. Once the list has one zone, they coincide and one is dropped.
    const list = new PeriodList('20240404T080000/PT1H,20240404T120000Z/PT1H', NEW_YORK);
    expect(list.size()).toBe(2);
    list.timeZone = NEW_YORK;
    expect([String(list), list.isUtc()]).toEqual(['20240404T080000/PT1H', false]);
    list.setUtc(true);
    expect(String(list)).toBe('20240404T120000Z/PT1H');
    // Adding a single period tells whether the list has changed, so a duplicate gives false.
    // Adding a list, as below, gives a list in which touching periods are merged.
    expect([list.add(new Period('20240404T120000Z/PT1H')), list.size()]).toEqual([false, 1]);
    expect(hours(listOf('1-2').add(listOf('2-3 5-6')))).toBe('1-3 5-6');
    expect(() => list.add('x' as never)).toThrow('Argument not a Period');
  });

  test('allows removal during iteration', () => {
    const list = listOf('5-6 1-2 3-4');
    // remove takes out the period that next returned last, and the walk must go on correctly after
    // it. The periods come in order of time, not in the order of adding.
    for (const walk = list.iterator(); walk.hasNext(); ) if (walk.next().start.hour === 3) walk.remove();
    expect(hours(list)).toBe('1-2 5-6');
    expect(list.equals(listOf('1-2 5-6'))).toBe(true);
    list.retainAll(listOf('5-6 7-8'));
    expect(hours(list)).toBe('5-6');
  });
});
