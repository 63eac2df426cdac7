/*
 * Tests the conversion between iCalendar text and value objects: rules, date lists, dates and
 * periods. Constructors or static methods parse the text, and most results are checked as text
 * again, through `toIcal` or `String`. Rules are serialized with their parts in a fixed order, so
 * differently written input can lead to the same text. Malformed input is mostly expected to throw
 * a `ParseException` that quotes what was rejected. The vCalendar cases cover a separate step that
 * turns the older short rule syntax into an RRULE or EXRULE line.
 */
import { beforeAll, describe, expect, test } from 'vitest';
import { DateTimeValueImpl, DateValueImpl } from '#ical/values/DateValue.ts';
import { Frequency } from '#ical/values/Frequency.ts';
import { IcalParseUtil } from '#ical/values/IcalParseUtil.ts';
import { RDateList } from '#ical/values/RDateList.ts';
import { RRule } from '#ical/values/RRule.ts';
import { VcalRewriter } from '#ical/values/VcalRewriter.ts';
import { Weekday } from '#ical/values/Weekday.ts';
import { WeekdayNum } from '#ical/values/WeekdayNum.ts';
import { installHost } from '../../../pages/main/host/index.ts';

beforeAll(() => installHost({ timeZone: 'Asia/Shanghai' }));

describe('RRule', () => {
  // Parsing is more lenient than iteration: 13 and -3 pass as months here, while 14 fails. Part
  // names and FREQ values are case-sensitive, but the rule name, weekdays and the "t" in UNTIL
  // aren't. An X- part is dropped from the output, yet repeating one is an error.
  test.each([
    ['RRULE:FREQ=WEEKLY;BYDAY=MO,WE;COUNT=4', 'RRULE:FREQ=WEEKLY;COUNT=4;BYDAY=MO,WE'],
    ['rrule:FREQ=DAILY;WKST=mo;BYDAY=-1SU,+2MO,TU', 'RRULE:FREQ=DAILY;WKST=MO;BYDAY=-1SU,2MO,TU'],
    ['EXRULE:FREQ=DAILY;UNTIL=20240105t093000;X-A=1', 'EXRULE:FREQ=DAILY;UNTIL=20240105T093000Z'],
    ['RRULE:FREQ=DAILY;UNTIL=20240105;INTERVAL=-1;COUNT=0', null],
    ['RRULE:FREQ=DAILY;UNTIL=20240105;INTERVAL=-1', 'RRULE:FREQ=DAILY;UNTIL=20240105;INTERVAL=-1'],
    ['RRULE:FREQ=YEARLY;BYMONTH=13,-3;BYMONTHDAY=+5', 'RRULE:FREQ=YEARLY;BYMONTH=13,-3;BYMONTHDAY=5'],
    ['RRULE;X-FOO="a:b";X-BAR=c:FREQ=DAI\r\n LY', 'RRULE;X-FOO="a:b";X-BAR=c:FREQ=DAILY'],
    ['RRULE:MP1 1+ 2- MO TU', 'RRULE:FREQ=MONTHLY;BYDAY=1MO,1TU,-2MO,-2TU'],
    ['RRULE:freq=DAILY', null],
    ['RRULE:FREQ=daily', null],
    ['RRULE:FREQ=DAILY;', null],
    ['RRULE:FREQ=DAILY; COUNT=2', null],
    ['RRULE:FREQ=DAILY;COUNT=x', null],
    ['RRULE:FREQ=DAILY;COUNT=2;COUNT=2', null],
    ['RRULE:FREQ=DAILY;X-A=1;X-A=1', null],
    ['RRULE:INTERVAL=2', null],
    ['RRULE:FREQ=DAILY;BYWEEKDAY=MO', null],
    ['RRULE:FREQ=DAILY;constructor=1', null],
    ['RRULE:FREQ=DAILY;BYMONTH=14', null],
    ['RRULE:FREQ=DAILY;BYMONTH=', null],
    ['RRULE:FREQ=DAILY;BYHOUR=24', null],
    ['RRULE:FREQ=DAILY;BYMONTHDAY=0', null],
    ['RRULE:FREQ=DAILY;BYDAY=0MO', null],
    ['RRULE:FREQ=DAILY;BYDAY=54MO', null],
    ['RDATE:20240101', null],
  ])('%j serializes as %j (null: parsing throws)', (text, serialized) => {
    if (serialized) {
      expect(new RRule(text).toIcal()).toBe(serialized);
      // Serialized text must parse back to itself, so that saving a rule repeatedly doesn't change
      // it.
      expect(new RRule(serialized).toIcal()).toBe(serialized);
    } else {
      const content = text.slice(text.indexOf(':') + 1);
      // `toThrow` looks for a substring, so the cut-off "[R" fits both RRULE and RDATE.
      expect(() => new RRule(text)).toThrow(`ParseException cannot parse content line [[${content}]] in [R`);
    }
  });

  // A line break continues a line only if whitespace follows. "DAI\nLY" has none, so it isn't
  // joined.
  test.each([
    ['FREQ=DAILY', 'cannot parse content line [[FREQ=DAILY]] in []'],
    ['RRULE:FREQ=DAI\nLY', 'cannot parse content line [[RRULE:FREQ=DAI\nLY]] in []'],
    ['RRULE;X-A=1;X-A=2:FREQ=DAILY', 'duplicate part [[X-A]] in []'],
    ['RRULE;FOO=1:FREQ=DAILY', 'parameter FOO has bad value [[1]] in [RRULE, rrulparam]'],
    ['RRULE;FOO:FREQ=DAILY', 'cannot parse [[;FOO]] in []'],
  ])('throws on the malformed line %j', (text, message) => {
    expect(() => new RRule(text)).toThrow(`ParseException ${message}`);
  });

  test('copies arrays in its setters, and drops invalid month days when serialized', () => {
    const rule = new RRule();
    const days = [5, 40, 0, -2];
    rule.setByMonthDay(days);
    // If the setter kept the caller's array, this 7 would show up in the output.
    days.push(7);
    rule.byDay = [new WeekdayNum(0, Weekday.MO), new WeekdayNum(-1, Weekday.FR)];
    rule.count = 5;
    rule.setName('LUNAR');
    expect(rule.toIcal()).toBe('LUNAR:FREQ=DAILY;COUNT=5;BYMONTHDAY=5,-2;BYDAY=MO,-1FR');
    expect(rule.getByMonthDay()).toEqual([5, -2]);
    rule.freq = null;
    expect(rule.toIcal()).toMatch(/^LUNAR:FREQ=NONE;/);
  });

  // Results are whole days, rounded down: three weekdays in 14 days give 4, two dates a year give
  // 182, and five hours give 0.
  test.each([
    ['WEEKLY;INTERVAL=2;BYDAY=MO,WE,FR', 4],
    ['MONTHLY;BYDAY=MO,1TU', 6],
    ['MONTHLY;BYMONTHDAY=1,15', 15],
    ['YEARLY', 365],
    ['YEARLY;BYMONTH=1,7;BYMONTHDAY=1', 182],
    ['YEARLY;BYYEARDAY=1,100', 182],
    ['HOURLY;INTERVAL=5', 0],
  ])('FREQ=%s repeats about every %i days', (text, days) => {
    expect(new RRule(`RRULE:FREQ=${text}`).approximateIntervalInDays()).toBe(days);
  });
});

// "LD" becomes -1 and "2-" becomes -2. Ordinals apply to each weekday that follows them, so "1+ 2-
// MO TU" makes four entries, and repeats are dropped. "#0" results in no COUNT. Text that can't be
// converted comes back unchanged.
test.each([
  ['RRULE:W2 MO WE #10', 'RRULE:FREQ=WEEKLY;INTERVAL=2;BYDAY=MO,WE;COUNT=10'],
  [' RRULE:MD1 1 15 LD 19991231\n', 'RRULE:FREQ=MONTHLY;BYMONTHDAY=1,15,-1;UNTIL=19991231'],
  ['RRULE:MD1 2- 19990101T090000', 'RRULE:FREQ=MONTHLY;BYMONTHDAY=-2;UNTIL=19990101T090000Z'],
  ['EXRULE:YM1 6 7 #0', 'EXRULE:FREQ=YEARLY;BYMONTH=6,7'],
  ['RRULE;X-A=1:YD3 1 100 #5', 'RRULE;X-A=1:FREQ=YEARLY;INTERVAL=3;BYYEARDAY=1,100;COUNT=5'],
  ['RRULE:D2 20240105T100000Z', 'RRULE:FREQ=DAILY;INTERVAL=2;UNTIL=20240105T100000Z'],
  ['RRULE:MP1 1+ 2- 1+ MO TU MO', 'RRULE:FREQ=MONTHLY;BYDAY=1MO,1TU,-2MO,-2TU'],
  ['RRULE:MP1 MO 1+ TU LD FR', 'RRULE:FREQ=MONTHLY;BYDAY=MO,1TU,-1FR'],
  ['RRULE:D1 MO,TU ', 'RRULE:D1 MO,TU '],
  ['rrule:D1', 'rrule:D1'],
])('the vCalendar rule %j is rewritten as %j', (text, rule) => {
  expect(VcalRewriter.rewriteRule(text)).toBe(rule);
});

describe('dates', () => {
  // The date may be surrounded by other characters. Its last four digits are month and day, so
  // 120240105 is in the year 12024. 30 February 2024 rolls over to 1 March. Without a "Z", 09:30
  // is taken as Shanghai time and becomes 01:30 UTC.
  test.each([
    ['20240105', '20240105'],
    ['x20240230y', '20240301'],
    ['120240105', '120240105'],
    ['20240105T093000Z', '20240105T093000'],
    ['20240105T093000', '20240105T013000'],
    ['20240105T240000', '20240105'],
  ])('%s parses as %s', (text, value) => {
    expect(String(IcalParseUtil.parseDateValue(text, 'Asia/Shanghai'))).toBe(value);
  });

  test('need at least eight digits and a year that fits in 32 bits', () => {
    expect(() => IcalParseUtil.parseDateValue('2024015')).toThrow('ParseException');
    // The year here is 9,999,999,999, above the 32-bit maximum of 2,147,483,647.
    expect(() => IcalParseUtil.parseDateValue('99999999990101')).toThrow('Invalid number format');
  });

  // Both ends must be of the same kind and in order, and a duration such as P1D isn't accepted as
  // the end.
  test.each([
    ['20240101T100000Z/20240101T110000Z', '20240101T100000/20240101T110000'],
    ['20240101', 'ParseException 20240101, 8'],
    ['20240101/20240102T100000', 'ParseException 20240101/20240102T100000, 0'],
    ['20240102/20240101', 'ParseException 20240102/20240101, 17'],
    ['20240101/P1D', 'ParseException'],
  ])('parsing the period %s results in %s', (text, result) => {
    const parse = () => String(IcalParseUtil.parsePeriodValue(text));
    // The expression is anchored, so the whole message must match; for P1D it's the bare exception
    // name.
    if (result.startsWith('ParseException')) expect(parse).toThrow(new RegExp(`^${result}$`));
    else expect(parse()).toBe(result);
  });
});

describe('RDateList', () => {
  test('round-trips through toIcal', () => {
    const list = new RDateList('Asia/Shanghai');
    list.setDatesUtc([new DateTimeValueImpl(2024, 1, 1, 10, 0, 0)]);
    list.getExtParams().set('X-NOTE', 'a;b');
    // The date is written in UTC with a "Z" despite the TZID. The quotes keep the semicolon in
    // "a;b" from ending the parameter.
    const text = 'RDATE;TZID="Asia/Shanghai";VALUE=DATE-TIME;X-NOTE="a;b":20240101T100000Z';
    expect(list.toIcal()).toBe(text);
    expect(new RDateList(text, 'Asia/Shanghai').toIcal()).toBe(text);
  });

  test('takes its value type from its first date', () => {
    // VALUE contradicts the dates here; the first date, an all-day one, wins.
    const list = new RDateList('EXDATE;VALUE=date-time:20240101,20240105', '');
    expect(list.toIcal()).toBe('EXDATE;TZID="";VALUE=DATE:20240101,20240105');
    expect(list.getDatesUtc()).toEqual([new DateValueImpl(2024, 1, 1), new DateValueImpl(2024, 1, 5)]);
  });

  test.each([
    ['RDATE;TZID=Europe/Paris:20240101', 'parameter TZID has bad value [[Europe/Paris]] in [RDATE, rdtparam]'],
    ['RDATE:20240101,,20240105', 'cannot parse content line [[20240101,,20240105]] in [RDATE, rdtval]'],
    ['RRULE:FREQ=DAILY', 'cannot parse content line [[FREQ=DAILY]] in [RRULE, recur]'],
  ])('rejects %s', (text, message) => {
    expect(() => new RDateList(text, 'Asia/Shanghai')).toThrow(`ParseException ${message}`);
  });
});

test('a new rule repeats every day', () => {
  expect([new RRule().freq, new RRule().toIcal()]).toEqual([Frequency.DAILY, 'RRULE:FREQ=DAILY']);
});
