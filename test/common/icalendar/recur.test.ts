/*
 * Recurrence rules are parsed, written back and expanded into dates here. Tables cover single
 * features and limits, and a larger test compares random rules with the result of expand, a
 * separate day-by-day expansion. Times without a Z are read in New York, while the host is in
 * Shanghai, so that the zones can't be confused unnoticed. The last test uses rules that would
 * take far too long if they were expanded step by step.
 */
import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { DateTime, ICalDate } from '#icalendar/model/dateValues.ts';
import { ICalTimeZone } from '#icalendar/model/ICalTimeZone.ts';
import { Period } from '#icalendar/model/Period.ts';
import { ICalValue } from '#icalendar/model/parameter/ICalValue.ts';
import { Recur } from '#icalendar/model/Recur.ts';
import { CompatibilityHints } from '#icalendar/util/CompatibilityHints.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { expand, formatRule, formatTime } from '../ical/expander.ts';
import { randomRule, signed, upTo } from '../ical/randomRules.ts';

const NEW_YORK = ICalTimeZone.getTimeZone('America/New_York');
const { DATE } = ICalValue;

beforeEach(() => installHost({ timeZone: 'Asia/Shanghai' }));
afterEach(() => CompatibilityHints.clearHintEnabled(CompatibilityHints.KEY_RELAXED_PARSING));

describe('the text of a rule', () => {
  // The parts are written in a fixed order, whatever their order in the input. An INTERVAL or
  // COUNT of 0 is dropped. A time in UNTIL gets a Z without being shifted, and a plain date stays
  // a date. UNTIL and COUNT are both kept if the text has both.
  test.each([
    ['BYDAY=MO,WE;FREQ=WEEKLY;WKST=SU', 'FREQ=WEEKLY;WKST=SU;BYDAY=MO,WE'],
    ['FREQ=DAILY;INTERVAL=0;COUNT=0', 'FREQ=DAILY'],
    [
      'FREQ=YEARLY;BYSETPOS=0,-1;BYSECOND=1;BYMINUTE=2;BYHOUR=3;BYDAY=-1FR;BYMONTHDAY=-4;BYYEARDAY=5;BYWEEKNO=6;BYMONTH=7;INTERVAL=8;UNTIL=20240101T000000',
      'FREQ=YEARLY;UNTIL=20240101T000000Z;INTERVAL=8;BYMONTH=7;BYWEEKNO=6;BYYEARDAY=5;BYMONTHDAY=-4;BYDAY=-1FR;BYHOUR=3;BYMINUTE=2;BYSECOND=1;BYSETPOS=0,-1',
    ],
    ['FREQ=WEEKLY;UNTIL=20240101;COUNT=3', 'FREQ=WEEKLY;UNTIL=20240101;COUNT=3'],
  ])('%s', (text, written) => {
    expect(String(new Recur(text))).toBe(written);
  });

  // Names of parts are case-sensitive, so "freq" is an unknown part. The messages quote the part,
  // value or token that failed.
  test.each([
    ['COUNT=3', 'A recurrence rule MUST contain a FREQ rule part.'],
    ['FREQ=FORTNIGHTLY', "Invalid FREQ rule part 'FORTNIGHTLY' in recurrence rule"],
    ['freq=DAILY', 'Invalid recurrence rule part: freq=DAILY'],
    ['FREQ=DAILY;COUNT', 'Missing expected token, last token: COUNT'],
    ['FREQ=DAILY;COUNT=x', "Invalid number format: 'x'"],
    ['FREQ=DAILY;BYSETPOS=367', 'Value not in range [-1..366]: 367'],
    ['FREQ=DAILY;BYHOUR=-1', 'Negative value not allowed: -1'],
    ['FREQ=DAILY;WKST=XX', 'Invalid day: XX'],
    ['FREQ=DAILY;UNTIL=soon', 'value:soon'],
  ])('%s fails', (text, message) => {
    expect(() => new Recur(text)).toThrow(message);
  });

  test('may have unknown parts where the hint allows them', () => {
    CompatibilityHints.setHintEnabled(CompatibilityHints.KEY_RELAXED_PARSING, true);
    const rule = new Recur('FREQ=DAILY;X-NAME=1');
    // The unknown part is kept in a map of its own and isn't written back with the rule.
    expect([String(rule), rule.getExperimentalValues().get('X-NAME')]).toEqual(['FREQ=DAILY', '1']);
  });

  test('can be built part by part', () => {
    const rule = new Recur('WEEKLY', 3);
    // The list belongs to the rule, so adding to it changes the rule directly.
    rule.getMonthList().add(5);
    rule.interval = 2;
    // Setting an end date removes the count of 3, and setCount below removes the date again. A
    // parsed rule, in contrast, may hold both.
    rule.setUntil(new ICalDate('20240101'));
    expect(String(rule)).toBe('FREQ=WEEKLY;UNTIL=20240101;INTERVAL=2;BYMONTH=5');
    rule.setCount(4);
    rule.setFrequency(Recur.MONTHLY);
    expect(String(rule)).toBe('FREQ=MONTHLY;COUNT=4;INTERVAL=2;BYMONTH=5');
    // The trailing space isn't trimmed, so the name doesn't match.
    expect(() => rule.setFrequency('HOURLY ')).toThrow('Invalid FREQ');
    // The list checks its range when a number is added, so a rule can't get a month 13 this way.
    expect(() => rule.getMonthList().add(13)).toThrow('Value not in range [1..12]: 13');
  });
});

describe('the dates of a rule', () => {
  // A text with a Z is in UTC and gets no zone. Any other is local time in New York.
  const at = (text: string) => new DateTime(text, text.endsWith('Z') ? null : NEW_YORK);
  // The columns are the rule, the start and end of the window, and the dates. 14:00 UTC is 09:00
  // in New York, so that UNTIL falls exactly on the second occurrence and includes it. A plain
  // date ends the rule at the start of the day, before 09:00. An interval of 12 hours from 09:00
  // gives 09:00 and 21:00. A year has at most 53 Mondays, so the search for a 54th must end
  // without a result.
  test.each([
    ['the end of the window is exclusive', 'FREQ=DAILY', '20240105T090000', '20240107T090000', '0105T0900 0106T0900'],
    [
      'COUNT includes occurrences before the window',
      'FREQ=DAILY;COUNT=4',
      '20240103T000000',
      '20240201T000000',
      '0103T0900 0104T0900',
    ],
    [
      'UNTIL is inclusive',
      'FREQ=DAILY;UNTIL=20240102T140000Z',
      '20240101T000000',
      '20240201T000000',
      '0101T0900 0102T0900',
    ],
    [
      'a date as UNTIL means the start of that day',
      'FREQ=DAILY;UNTIL=20240102',
      '20240101T000000',
      '20240201T000000',
      '0101T0900',
    ],
    [
      'months without the day are skipped',
      'FREQ=MONTHLY;BYMONTHDAY=31',
      '20240101T000000',
      '20240601T000000',
      '0131T0900 0331T0900 0531T0900',
    ],
    [
      'the local time stays the same across a daylight saving change',
      'FREQ=WEEKLY',
      '20240304T000000',
      '20240312T000000',
      '0304T0900 0311T0900',
    ],
    [
      'hours can be limited to weekdays',
      'FREQ=HOURLY;INTERVAL=12;BYDAY=MO',
      '20240102T000000',
      '20240109T000000',
      '0108T0900 0108T2100',
    ],
    [
      'BYSETPOS selects within an hour',
      'FREQ=HOURLY;INTERVAL=24;BYMINUTE=0,20,40;BYSETPOS=-1',
      '20240101T000000',
      '20240103T000000',
      '0101T0940 0102T0940',
    ],
    ['BYSETPOS=0 selects nothing', 'FREQ=MONTHLY;BYDAY=MO;BYSETPOS=0', '20240101T000000', '20250101T000000', ''],
    ['no year has a 54th Monday', 'FREQ=YEARLY;BYDAY=54MO', '20240101T000000', '20990101T000000', ''],
    [
      'BYWEEKNO alone uses the weekday of the start',
      'FREQ=YEARLY;BYWEEKNO=20',
      '20240101T000000',
      '20250101T000000',
      '0513T0900',
    ],
  ])('%s', (_, text, from, to, expected) => {
    // The seed is a Monday at 09:00, which supplies the weekday and time that a rule leaves open.
    // Week 20 of 2024 therefore gives Monday, 13 May.
    const dates = new Recur(text).getDates(at('20240101T090000'), at(from), at(to), null);
    // Characters 4 to 12 are month, day, hour and minute: "20240105T090000" becomes "0105T0900".
    expect(
      dates
        .toArrayList()
        .map((date) => String(date).slice(4, 13))
        .join(' '),
    ).toBe(expected);
  });

  // The number is the length of the tested span in days. It is shorter for dense rules to limit
  // the work: 0.1 days are 8640 seconds, and 4 days are 5760 minutes.
  test.each([
    ['SECONDLY', 0.1],
    ['MINUTELY', 4],
    ['HOURLY', 100],
    ['DAILY', 1000],
    ['WEEKLY', 2000],
    ['MONTHLY', 3000],
    ['YEARLY', 5000],
  ] as const)(
    'agree with a day-by-day expansion of random rules: %s',
    (freq, days) => {
      for (let i = 0; i < 100; i++) {
        const rule = randomRule(freq, days < 1000);
        // Positions are added here just for the frequencies below a day, which are the ones with a
        // span of less than 1000 days.
        if (days < 1000 && upTo(3) === 0) rule.BYSETPOS = [signed(4), signed(4)];
        // The standard numbers days and weeks of the year in yearly rules only, and not both at once.
        if (freq !== 'YEARLY') rule.BYYEARDAY = [];
        if (freq !== 'YEARLY' || rule.BYYEARDAY.length + rule.BYMONTHDAY.length > 0) rule.BYWEEKNO = [];
        // Times are in seconds, while Date.UTC gives milliseconds. A month above 11 carries over
        // into 2024, so leap years are covered too.
        const start = Date.UTC(2023, upTo(24), 1 + upTo(28), upTo(24), upTo(60), upTo(60)) / 1000;
        const end = start + days * 86_400;
        // The window starts at the seed if the first factor is 0 and can start later otherwise. In
        // the second case, COUNT and INTERVAL must still be reckoned from the seed.
        const from = start + upTo(2) * upTo(end - start);
        const at = (time: number) => new DateTime(`${formatTime(time)}Z`);
        const text = formatRule(rule).slice('RRULE:'.length);
        const dates = new Recur(text).getDates(at(start), at(from), at(end), null, 100);
        // This must come after the text is made. Recur gets the rule without a weekday and has to
        // take it from the seed, while the expansion it is compared with is told the weekday.
        if (rule.BYWEEKNO.length > 0 && rule.BYDAY.length === 0) rule.BYDAY = [[0, new Date(start * 1000).getUTCDay()]];
        // The expansion covers everything from the seed and is cut afterwards, so occurrences
        // before the window are counted.
        const expected = expand(rule, start, end).filter((time) => time >= from);
        // Random rules differ between runs, so the message holds the rule, the seed and the window
        // start needed to repeat a failure.
        expect(String(dates), `${text} from ${at(start)} in ${at(from)}`).toBe(
          expected.slice(0, 100).map(at).join(','),
        );
      }
    },
    30_000,
  );

  test('have the requested type, in the zone of the seed', () => {
    const rule = new Recur('FREQ=DAILY');
    // The window is one day in UTC, so a daily rule has a single date in it for each seed.
    const window = new Period(at('20240105T000000Z'), at('20240106T000000Z'));
    const dates = (seed: ICalDate, value: ICalValue | null) => String(rule.getDates(seed, window, value));
    expect(dates(new ICalDate('20240101'), DATE)).toBe('20240105');
    // Without a requested type, a plain date as the seed gives times in the host's zone: midnight
    // UTC is 08:00 in Shanghai.
    expect(dates(new ICalDate('20240101'), null)).toBe('20240105T080000');
    expect(dates(at('20240101T090000'), null)).toBe('20240105T090000');
    expect(dates(at('20240101T090000Z'), null)).toBe('20240105T090000Z');
    expect(String(rule.getDates(new ICalDate('20240105'), new ICalDate('20240107'), DATE))).toBe('20240105,20240106');
    // The last argument limits the number of dates, although the window reaches to 2099.
    expect(rule.getDates(window.start, window.start, at('20990101T000000Z'), null, 5).size()).toBe(5);
  });

  test('are stepped through by getNextDate', () => {
    const rule = new Recur('FREQ=MONTHLY;BYDAY=-1FR;COUNT=2');
    const seed = at('20240126T090000');
    // 26 January 2024 is the last Friday of its month, so without a previous date the seed itself
    // is the first result. Given a date, the result must be later than it, and after the second
    // Friday the COUNT of 2 is used up.
    const next = rule.getNextDate(seed, null);
    expect([next, rule.getNextDate(seed, next)].map(String)).toEqual(['20240126T090000', '20240223T090000']);
    expect(rule.getNextDate(seed, at('20240223T090000'))).toBeNull();
    expect(String(new Recur('FREQ=DAILY').getNextDate(new ICalDate('20200229'), new ICalDate('20240228')))).toBe(
      '20240229',
    );
  });

  test('are bounded, however dense or old the rule is', () => {
    const [seed, now, later] = ['17000101T000000Z', '20240101T000000Z', '20240201T000000Z'].map(at) as [
      DateTime,
      DateTime,
      DateTime,
    ];
    // The window has 31 days of 86,400 seconds, more than 2.6 million dates, so the result has to
    // be capped.
    expect(new Recur('FREQ=SECONDLY').getDates(seed, now, later, null).size()).toBeLessThanOrEqual(100_000);
    // Two billion seconds are about 63 years, so a rule from 1700 ends long before the window, and
    // this must be found without visiting each second.
    expect(new Recur('FREQ=SECONDLY;COUNT=2000000000').getDates(seed, now, later, null).size()).toBe(0);
    // The same position is repeated 100,000 times, which multiplies the work for each day unless
    // it is limited.
    const manyPositions = `FREQ=DAILY;COUNT=2000000000;BYSETPOS=${'1,'.repeat(100_000)}`;
    expect(new Recur(manyPositions).getDates(seed, now, later, null).size()).toBe(0);
    // February has no day 30, so a search by minutes would never find a date and must stop by
    // itself.
    expect(new Recur('FREQ=MINUTELY;BYMONTH=2;BYMONTHDAY=30').getDates(seed, now, later, null).size()).toBe(0);
    // The interval is exactly one day. The dates before the window have to be passed over quickly,
    // but those in January 2024 must still be complete.
    expect(new Recur('FREQ=SECONDLY;INTERVAL=86400').getDates(seed, now, later, null).size()).toBe(31);
  });
});
