/*
 * Checks the dates that the recurrence generator returns, and the errors it logs, for Gregorian,
 * extended and calendar-specific rules. The tables run through testSeries, which calls dates to
 * turn text into calendar values and fill in the arguments of occurrenceDatesOfRule; the later
 * tests call the other entry points directly. Before each test the clock is set to noon on
 * 2024-06-10 in Shanghai and the error list is emptied. The tests share one generator, and some
 * near the end give it another holiday source through init.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { MonthlyWorkDayIterator } from '#core/date/recurrence/MonthlyWorkDayIterator.ts';
import { RecurrenceGenerator } from '#recurrence/RecurrenceGenerator.ts';
import { RepeatUtils } from '#recurrence/RepeatUtils.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { Log } from '#task/util/Log.ts';
import { installHost, LAST_OFFICIAL_YEAR } from '../../../pages/main/host/index.ts';
import { officialDays } from '../../../pages/main/host/officialDays.ts';
import { at, dateText, dayText, timeText } from './dates.ts';

const SHANGHAI = 'Asia/Shanghai';
const NEW_YORK = 'America/New_York';
const SANTIAGO = 'America/Santiago';
/**
 * One instance serves the whole file, so an init call in one test acts on the object that the
 * others use too.
 */
const generator = RecurrenceGenerator.getInstance();
let errors: string[];

beforeEach(() => {
  // Noon is later than the 09:00 of most series, yet 06-10 still belongs to the dates from today,
  // because the cut is at the user's midnight and not at the current time.
  installHost({ timeZone: SHANGHAI, now: Date.parse('2024-06-10T12:00+08:00') });
  errors = [];
  // Replacing the whole array sends log lines only to errors, where a test can compare them.
  Log.logArray = [{ log: (line) => errors.push(line), sendErrorToServer() {} }];
});

/**
 * Options that a case leaves out take the defaults in dates or reach the generator as null or
 * undefined, which can differ from passing false.
 */
interface Options {
  /**
   * '0' repeats from the start date, '1' from the completion time, and '2' or null is the default
   * mode, which runs from today. With '1' and no completion time there are no dates.
   */
  from?: string | null;
  zone?: string;
  /**
   * Unless makeUpExceptions is false, the start is returned even if it is listed here.
   */
  except?: string[];
  /**
   * Dates before begin still use up COUNT: COUNT=5 from 01-01 with begin 01-03 ends on 01-05. In
   * the default mode counting starts today, so the dates between today and begin are used up as
   * well.
   */
  begin?: string;
  /**
   * Both ends are inclusive. A bare date means midnight, so a 09:00 occurrence on the end day is
   * already too late.
   */
  end?: string;
  completed?: string;
  /**
   * 0 sets no limit of the caller's own, and an endless series then stops at 3001 dates.
   */
  limit?: number;
  /**
   * The omitted start still counts toward COUNT: COUNT=3 from 01-01 returns only 01-02 and 01-03.
   */
  skipStart?: boolean;
  /**
   * When left out, excluded dates do not use up COUNT, so COUNT=3 without 01-02 runs on to 01-04.
   * When false they do: COUNT=4 from 01-01 without 01-01 and 01-04 leaves 01-02 and 01-03.
   */
  makeUpExceptions?: boolean;
  /**
   * False makes the default mode run from begin instead of from today.
   */
  overrideBegin?: boolean;
}

function dates(rule: string, start: string, options: Options = {}): OVCalendar[] {
  // These defaults replace undefined only, so a case can pass null for from and have it reach the
  // generator.
  const { from = '0', zone = SHANGHAI, except = [], limit = 5 } = options;
  // A missing text becomes null, the generator's value for an absent date.
  const date = (text?: string) => (text ? at(text, zone) : null);
  return generator.occurrenceDatesOfRule(
    rule,
    date(start),
    from,
    except.map((text) => at(text, zone)),
    date(options.begin),
    date(options.end),
    date(options.completed),
    limit,
    options.skipStart,
    zone,
    options.makeUpExceptions,
    options.overrideBegin,
  );
}

/** The days as "MM-DD", with the year in front where it isn't 2024. */
const days = (found: OVCalendar[]) => found.map((date) => dayText(date).replace('2024-', '')).join(' ');

/**
 * The last item has the form that days produces: "01-31 2025-02-28" means 2024-01-31 and
 * 2025-02-28, and an empty string means that no date is returned.
 */
type Case = [title: string, rule: string, startDay: string, options: Options, days: string];

/**
 * Gives each start the time 09:00, then checks the days, the time of day and the log separately,
 * so that a table row needs to spell out only days.
 */
function testSeries(cases: Case[]): void {
  test.each(cases)('%s', (_, rule, startDay, options, expected) => {
    const found = dates(rule, `${startDay} 09:00`, options);
    expect(days(found)).toBe(expected);
    // Comparing the odd ones with an empty list makes a failure show which dates lost their time.
    expect(found.filter((date) => timeText(date) !== '09:00')).toEqual([]);
    // After an error the generator returns the dates it has found so far, so a correct list alone
    // does not show that nothing failed.
    expect(errors).toEqual([]);
  });
}

// biome-ignore format: one case per line
describe('month ends', () => testSeries([
  ['day 31', 'FREQ=MONTHLY', '2024-01-31', {}, '01-31 02-29 03-31 04-30 05-31'],
  ['day 30', 'FREQ=MONTHLY;BYMONTHDAY=30', '2024-01-30', {}, '01-30 02-29 03-30 04-30 05-30'],
  ['days 15 and 31', 'FREQ=MONTHLY;BYMONTHDAY=31,15', '2024-01-31', {}, '01-31 02-15 02-29 03-15 03-31'],
  ['day 30 and the last', 'FREQ=MONTHLY;BYMONTHDAY=30,-1', '2024-01-30', {}, '01-30 01-31 02-29 03-30 03-31'],
  ['BYSETPOS', 'FREQ=MONTHLY;BYMONTHDAY=28,29,30;BYSETPOS=-1', '2024-01-30', {}, '01-30 02-29 03-30 04-30 05-30'],
  ['a weekday', 'FREQ=MONTHLY;BYDAY=-1WE', '2024-01-31', {}, '01-31 02-28 03-27 04-24 05-29'],
  ['29 February', 'FREQ=YEARLY;BYMONTH=2;BYMONTHDAY=29', '2024-02-29', { limit: 3 }, '02-29 2025-02-28 2026-02-28'],
  ['a yearly day without a month', 'FREQ=YEARLY;BYMONTHDAY=3', '2024-05-06', { limit: 2 }, '05-06 2025-05-06'],
  ['a yearly day without a month is kept if it restricts BYDAY', 'FREQ=YEARLY;BYDAY=FR;BYMONTHDAY=13', '2024-09-13', { limit: 3 }, '09-13 12-13 2025-06-13'],
]));

// biome-ignore format: one case per line
describe('COUNT', () => testSeries([
  ['includes the start', 'FREQ=DAILY;COUNT=3', '2024-01-01', {}, '01-01 01-02 01-03'],
  ['includes a start that the caller omits', 'FREQ=DAILY;COUNT=3', '2024-01-01', { skipStart: true }, '01-02 01-03'],
  ['includes a start that does not match the rule', 'FREQ=MONTHLY;COUNT=3;OV_WORKDAY=1', '2024-03-15', {}, '04-01 05-06'],
  ['of 1 gives no dates', 'FREQ=DAILY;COUNT=1', '2024-01-01', {}, ''],
  ['is not confused with OZ_COMPLETEDCOUNT', 'FREQ=DAILY;OZ_COMPLETEDCOUNT=2', '2024-01-01', { limit: 3 }, '01-01 01-02 01-03'],
  ['in the vCalendar form', 'RRULE:D2 #3', '2024-01-01', {}, '01-01 01-03 01-05'],
  ['of a task excludes exception dates, and the start is always returned', 'FREQ=DAILY;COUNT=3', '2024-01-01', { except: ['2024-01-01', '2024-01-02'] }, '01-01 01-03 01-04'],
  ['of an event includes exception dates', 'FREQ=DAILY;COUNT=4', '2024-01-01', { except: ['2024-01-01', '2024-01-04'], makeUpExceptions: false }, '01-02 01-03'],
  ['excludes skipped days', 'FREQ=DAILY;COUNT=3;OV_SKIP=WEEKEND', '2024-01-06', {}, '01-06 01-08 01-09'],
  ['includes dates before the window', 'FREQ=DAILY;COUNT=5', '2024-01-01', { begin: '2024-01-03' }, '01-01 01-03 01-04 01-05'],
  ['includes more than 3001 dates before the window', 'FREQ=DAILY;COUNT=3654', '2014-01-01', { begin: '2024-01-01', skipStart: true }, '01-01 01-02'],
  ['excludes dates before today in the default mode', 'FREQ=DAILY;COUNT=3', '2024-01-01', { from: '2' }, '06-10 06-11'],
  ['includes dates between today and the window', 'FREQ=DAILY;COUNT=4', '2024-01-01', { from: '2', begin: '2024-06-12' }, '06-12'],
  ['of a series that starts today', 'FREQ=DAILY;COUNT=3', '2024-06-10', { from: '2' }, '06-10 06-11 06-12'],
]));

// biome-ignore format: one case per line
describe('today and windows', () => testSeries([
  ['the default mode runs from today', 'FREQ=DAILY', '1990-01-01', { from: null, begin: '2024-02-01', limit: 2 }, '06-10 06-11'],
  ['the default mode runs from the window if overrideBeginDate is false', 'FREQ=DAILY', '1990-01-01', { from: '2', begin: '2024-02-01', overrideBegin: false, limit: 1 }, '02-01'],
  ["today begins at the user's midnight", 'FREQ=DAILY', '2024-01-01', { from: '2', zone: 'America/Los_Angeles', limit: 1 }, '06-09'],
  ["a date shortly before the user's midnight is omitted", 'FREQ=DAILY', '2024-01-01', { from: '2', zone: 'America/Denver', limit: 1 }, '06-10'],
  ['an old series reaches the window, whose ends are inclusive', 'FREQ=DAILY', '1700-01-01', { begin: '2024-02-01 09:00', end: '2024-02-02 09:00' }, '02-01 02-02'],
  ['custom dates do not run from today', 'ERULE:NAME=CUSTOM;BYDATE=20240301', '2024-01-01', { from: '2' }, '01-01 03-01'],
  ['an old forgetting curve', 'ERULE:NAME=FORGETTINGCURVE;CYCLE=5', '1874-01-01', { begin: '2024-01-01', limit: 2 }, '01-10 01-25'],
]));

/**
 * The completion at 18:00 lies after the 09:00 of the series, and the dates must keep 09:00.
 * Counting starts from the completed day and the rule's BY parts give way to it: a weekly Monday
 * rule completed on Wednesday 01-03 continues on Wednesday 01-10. A monthly rule completed on
 * 01-31 gives 02-29 and then 03-31, so the short month does not change the day for later ones.
 */
const completed = (day: string): Options => ({ from: '1', completed: `${day} 18:00`, skipStart: true, limit: 2 });
// biome-ignore format: one case per line
describe('from completion', () => testSeries([
  ['daily', 'FREQ=DAILY', '2024-01-01', completed('2024-01-05'), '01-06 01-07'],
  ['weekly', 'FREQ=WEEKLY;BYDAY=MO', '2024-01-01', completed('2024-01-03'), '01-10 01-17'],
  ['monthly', 'FREQ=MONTHLY;BYDAY=MO,TU;BYSETPOS=2', '2024-01-02', completed('2024-01-31'), '02-29 03-31'],
  ['yearly', 'FREQ=YEARLY;BYMONTH=1;BYYEARDAY=1;BYWEEKNO=1', '2024-01-01', completed('2024-02-29'), '2025-02-28 2026-02-28'],
  ['with a count', 'FREQ=DAILY;COUNT=2', '2024-01-01', completed('2024-01-05'), '01-06'],
  ['not completed', 'FREQ=DAILY', '2024-01-01', { from: '1' }, ''],
]));

// In 2024, 4 to 6 April were holidays (Thursday to Saturday), and Sunday 7 April was a working day.
// biome-ignore format: one case per line
describe('official days', () => testSeries([
  ['skipping holidays', 'FREQ=DAILY;OV_SKIP=HOLIDAY', '2024-04-03', { limit: 3 }, '04-03 04-07 04-08'],
  ['skipping weekends', 'FREQ=DAILY;OV_SKIP=WEEKEND', '2024-04-04', { limit: 3 }, '04-04 04-05 04-08'],
  ['skipping both keeps the official working days', 'FREQ=DAILY;OV_SKIP=HOLIDAY,WEEKEND', '2024-04-04', { limit: 2 }, '04-07 04-08'],
  ['skipping both in the default mode', 'FREQ=DAILY;OV_SKIP=HOLIDAY,WEEKEND', '2024-09-13', { from: '2', limit: 3 }, '09-13 09-14 09-18'],
  ['skipping both on a forgetting curve also drops a working Sunday', 'ERULE:NAME=FORGETTINGCURVE;OV_SKIP=HOLIDAY,WEEKEND', '2024-04-03', { limit: 2 }, '04-03 04-10'],
  ['skipping both at the Spring Festival of 2027', 'FREQ=DAILY;OV_SKIP=HOLIDAY,WEEKEND', '2027-02-04', { limit: 3 }, '2027-02-04 2027-02-14 2027-02-15'],
  ['skipping working days', 'FREQ=DAILY;OV_SKIP=OFFICIAL_WORKDAY', '2024-04-03', {}, '04-04 04-05 04-06 04-13 04-14'],
  ['skipping everything', 'FREQ=DAILY;OV_SKIP=HOLIDAY,WEEKEND,OFFICIAL_WORKDAY', '2024-04-03', {}, ''],
  ['the first working day', 'FREQ=MONTHLY;OV_WORKDAY=1', '2024-03-01', {}, '03-01 04-01 05-06 06-03 07-01'],
  ["a start after the month's first working day", 'FREQ=MONTHLY;INTERVAL=7;OV_WORKDAY=1', '2024-03-15', { limit: 2 }, '10-08 2025-05-06'],
  ['the last working day', 'FREQ=MONTHLY;OV_WORKDAY=-1', '2024-03-31', { zone: NEW_YORK, limit: 3 }, '04-30 05-31 06-28'],
  ['an interval above the limit', 'FREQ=MONTHLY;INTERVAL=12001;OV_WORKDAY=1', '2024-03-15', {}, ''],
]));

// biome-ignore format: one case per line
describe('extended rules', () => testSeries([
  ['custom dates', 'ERULE:NAME=CUSTOM;BYDATE=20240320,20240301,20240305,20240310,20240310,20240431,20241301', '2024-03-05', {}, '03-05 03-10 03-20'],
  ['custom dates with an end', 'ERULE:NAME=CUSTOM;BYDATE=20240310,20240311;UNTIL=20240310', '2024-03-05', {}, '03-05 03-10'],
  ['the forgetting curve', 'ERULE:NAME=FORGETTINGCURVE;CYCLE=0', '2024-01-01', { limit: 8 }, '01-01 01-02 01-03 01-05 01-08 01-16 01-31 02-15'],
  ['a later stage', 'ERULE:NAME=FORGETTINGCURVE;CYCLE=3;COUNT=4', '2024-03-01', { zone: NEW_YORK }, '03-01 03-04 03-12 03-27'],
  ['a negative stage', 'ERULE:NAME=FORGETTINGCURVE;CYCLE=-2', '2024-01-01', {}, '01-01 01-02 01-03 01-05 01-08'],
]));

// biome-ignore format: one case per line
describe('non-Gregorian rules', () => testSeries([
  ['keep the zone, and never yield the start', 'LUNAR:FREQ=YEARLY', '2024-09-17', { zone: 'Pacific/Honolulu', limit: 2 }, '2025-10-06 2026-09-25'],
  ['count the start toward COUNT', 'LUNAR:FREQ=MONTHLY;COUNT=3', '2024-02-10', {}, '03-10 04-09'],
  ['count the start only once when they run from today', 'LUNAR:FREQ=MONTHLY;COUNT=3', '2024-02-10', { from: '2' }, '07-06 08-04'],
  ['repeat from the completion day', 'LUNAR:FREQ=YEARLY;BYMONTH=1;BYMONTHDAY=1', '2024-02-10', completed('2024-09-17'), '2025-10-06 2026-09-25'],
  ['completed on day 30, use the last day of a shorter month', 'LUNAR:FREQ=MONTHLY;BYMONTHDAY=5', '2026-04-21', { ...completed('2026-05-16'), limit: 3 }, '2026-06-14 2026-07-13 2026-08-12'],
  ['completed on day 29 of a short leap month, stay on day 29', 'LUNAR:FREQ=MONTHLY;BYMONTHDAY=-1', '2025-07-24', completed('2025-08-22'), '2025-09-20 2025-10-20'],
  ['completed on day 30 before a short leap month, use its last day', 'LUNAR:FREQ=MONTHLY', '2025-07-01', completed('2025-07-24'), '2025-08-22 2025-09-21'],
  ['completed on day 30, do not skip a short Esfand', 'PERSIAN:FREQ=MONTHLY', '2024-02-01', { ...completed('2024-02-19'), limit: 1 }, '03-19'],
  ['reach a window more than 3001 dates away', 'SHAKA:FREQ=MONTHLY;BYMONTHDAY=1', '1700-01-01', { begin: '2024-03-01', limit: 2 }, '03-21 04-21'],
]));

// A date without a time includes that whole day in the series' zone, even an occurrence at
// 23:59:59. A time is an inclusive limit: 13:00 UTC is 09:00 in New York, so T130000Z keeps 06-12
// and T125959Z ends on 06-11. With T000000Z and T235959Z the start's time matters too: 21:00 in
// New York reaches 06-12, but 20:00 ends on 06-11. In Santiago the midnight after 09-07 falls in a
// DST gap, and 09-08 must still stay out. The 1969 row covers times before the Unix epoch, which
// are negative.
test.each([
  ['20240612', NEW_YORK, '2024-06-10 23:59:59', '06-12'],
  ['20240612T130000Z', NEW_YORK, '2024-06-10 09:00', '06-12'],
  ['20240612T125959Z', NEW_YORK, '2024-06-10 09:00', '06-11'],
  ['20240612T003000', NEW_YORK, '2024-06-10 09:00', '06-11'],
  ['20240612T000000Z', NEW_YORK, '2024-06-10 21:00', '06-12'],
  ['20240612T000000Z', NEW_YORK, '2024-06-10 20:00', '06-11'],
  ['20240612T235959Z', NEW_YORK, '2024-06-10 21:00', '06-12'],
  ['20240612T235959Z', NEW_YORK, '2024-06-10 20:00', '06-11'],
  ['20240612T235959Z', SHANGHAI, '2024-06-10 07:00', '06-12'],
  ['20240907', SANTIAGO, '2024-09-05 00:00', '09-07'],
  ['19691230', SHANGHAI, '1969-12-25 09:00', '1969-12-30'],
])('UNTIL=%s in %s ends a series from %s on %s', (until, zone, start, last) => {
  // With limit 0 only UNTIL ends the series, and slice keeps just its last date.
  expect(days(dates(`FREQ=DAILY;UNTIL=${until}`, start, { zone, limit: 0 }).slice(-1))).toBe(last);
});

// An UNTIL that cannot be read is ignored instead of ending the series or raising an error, so
// these rules behave like the one without UNTIL.
test.each(['', ';UNTIL=2024', ';UNTIL=2024010x', ';UNTIL=20240105T250000Z'])('FREQ=DAILY%s has 3001 dates', (until) => {
  expect(dates(`FREQ=DAILY${until}`, '2024-01-01', { limit: 0 })).toHaveLength(3001);
});

describe('times of day', () => {
  test('half-hourly dates stay in ascending order across a DST gap', () => {
    const found = dates('FREQ=MINUTELY;INTERVAL=30', '2024-03-10 01:30', { zone: NEW_YORK });
    // The clock goes from 02:00 straight to 03:00, so half an hour after 01:30 it reads 03:00. No
    // date may appear twice or step backwards.
    expect(found.map(timeText)).toEqual(['01:30', '03:00', '03:30', '04:00', '04:30']);
  });

  test('a window that starts in a DST gap at midnight includes the occurrence on that day', () => {
    const found = dates('FREQ=DAILY', '2024-01-01', { zone: SANTIAGO, begin: '2024-09-08', limit: 2 });
    // On 2024-09-08 the day begins at 01:00 in Santiago. The window's midnight and the occurrence
    // both move there, and since begin is inclusive the date stays. The next day is back at 00:00.
    expect(found.map(dateText)).toEqual(['2024-09-08 01:00', '2024-09-09 00:00']);
  });

  test('completing a task on a day when its time is in a DST gap keeps the time of day', () => {
    const found = dates('FREQ=DAILY', '2024-03-09 02:30', { ...completed('2024-03-10'), zone: NEW_YORK, limit: 1 });
    // On the completion day 02:30 would read 03:30. Taking the hour from that moved time would
    // carry 03:30 into the following days.
    expect(found.map(dateText)).toEqual(['2024-03-11 02:30']);
  });

  test('a series that starts in a DST gap has its original time again the next day', () => {
    const found = dates('FREQ=DAILY', '2024-03-10 02:30', { zone: NEW_YORK, limit: 2 });
    // The start already reads 03:30 when it is built, so the 02:30 asked for has to be remembered
    // beyond the first date.
    expect(found.map(dateText)).toEqual(['2024-03-10 03:30', '2024-03-11 02:30']);
  });

  test('a start with seconds and milliseconds is the first date', () => {
    const first = (rule: string) => dates(rule, '2024-03-01 09:00:45.500', { limit: 1 }).map(dateText);
    expect(first('FREQ=DAILY')).toEqual(['2024-03-01 09:00:45']);
    // A working-day rule sets the seconds to 0, which puts its first date slightly before the
    // start. It must still count as the start's own date and not be dropped as too early.
    expect(first('FREQ=MONTHLY;OV_WORKDAY=1')).toEqual(['2024-03-01 09:00']);
  });

  test('an exception date excludes the calendar day in its own zone, not in the task’s', () => {
    // The 2nd of January in New York lasts from 13:00 on the 2nd to 13:00 on the 3rd in Shanghai,
    // so it removes the occurrence at 09:00 on the 3rd and leaves the one on the 2nd. The second
    // exception removes the 5th although its 23:00 differs from the task's 09:00.
    const exDates = [at('2024-01-02', NEW_YORK), at('2024-01-05 23:00', SHANGHAI)];
    const task = { repeatFlag: 'FREQ=DAILY', startDate: at('2024-01-01 09:00', SHANGHAI), exDates, timeZoneId: null };
    expect(days(generator.occurrenceDatesOfRecurrentObject(task, 4))).toBe('01-01 01-02 01-04 01-06');
  });
});

describe('entry points', () => {
  const day = (text: string) => at(text, SHANGHAI);
  const task = { repeatFlag: 'RRULE:FREQ=DAILY', startDate: day('2024-01-01 09:00'), timeZoneId: null };

  test('that take a RecurringObject', () => {
    const overdue = { ...task, repeatFrom: '2' };
    const done = { ...task, repeatFrom: '1', completedTime: day('2024-01-05 18:00') };
    // The single-date method leaves out the start: the plain task gives 01-02, the overdue one
    // today, and the completed one the day after completion. The cast is needed because the method
    // can return null, as for the missing rule below.
    const next = [task, overdue, done].map((each) => generator.occurrenceDateOfRecurrentObject(each) as OVCalendar);
    expect(days(next)).toBe('01-02 06-10 01-06');
    expect(generator.occurrenceDateOfRecurrentObject({ ...task, repeatFlag: null })).toBeNull();
    // Without a limit three dates are returned, the start among them.
    expect(days(generator.occurrenceDatesOfRecurrentObject(task))).toBe('01-01 01-02 01-03');
    expect(days(generator.occurrenceDatesOfRecurrentObject(task, 1, day('2024-02-01')))).toBe('02-01');
    // A window passed as two dates takes precedence over today, even in the default mode. It ends
    // at midnight on 02-03, before that day's 09:00 occurrence.
    expect(days(generator.occurrenceDatesOfRecurrentObject(overdue, day('2024-02-01'), day('2024-02-03')))).toBe(
      '02-01 02-02',
    );
  });

  test('that take a rule string', () => {
    const { repeatFlag, startDate } = task;
    const exDates = [day('2024-01-02')];
    const inWindow = generator.occurrenceDatesOfRRule(
      repeatFlag,
      startDate,
      '0',
      exDates,
      null,
      day('2024-01-04'),
      null,
    );
    // The window overload includes the start, while occurrenceDatesOfRRule1 below leaves it out
    // and returns the next two dates that are not excluded.
    expect(days(inWindow)).toBe('01-01 01-03');
    expect(days(generator.occurrenceDatesOfRRule1(repeatFlag, startDate, exDates, '0', null, 2, null))).toBe(
      '01-03 01-04',
    );
  });

  test.each([
    [undefined, '2023-03-22 03-10'],
    [false, '03-10'],
  ])('with isLunarLeapMonthRepeat %s, both window overloads give %s', (flag, expected) => {
    // The start is the first day of the second lunar month, which 2023 has twice. Leaving out the
    // flag counts as true, so the leap month's 2023-03-22 is included; the start itself is not
    // returned.
    const [repeatFlag, startDate, end] = ['LUNAR:FREQ=YEARLY', day('2023-02-20'), day('2024-12-31')];
    const event = { repeatFlag, startDate, timeZoneId: null };
    expect(days(generator.occurrenceDatesOfRecurrentObject(event, null, end, true, flag))).toBe(expected);
    expect(days(generator.occurrenceDatesOfRRule(repeatFlag, startDate, '0', [], null, end, null, flag))).toBe(
      expected,
    );
  });

  // DST starts on the day before the window. In Santiago the gap is at midnight.
  test.each([
    [NEW_YORK, '2024-03-11', '2024-03-12'],
    [SANTIAGO, '2024-09-09', '2024-09-10'],
  ])('a rule without a start, in %s, runs from the day before the window and omits that day', (zone, first, last) => {
    // No zone is passed to the call below, so the user's zone has to be that of the row.
    installHost({ timeZone: zone });
    const [begin, end] = [at(first, zone), at(`${last} 15:00`, zone)];
    // The implied start must be one calendar day before the window, not 24 hours: the day of the
    // change has 23 hours, so 24 hours before midnight on 03-11 in New York is 23:00 on 03-09, and
    // the dates would then fall at 23:00.
    const found = generator.occurrenceDatesOfRRule('RRULE:FREQ=DAILY;COUNT=9', begin, end);
    expect(found.map(dateText)).toEqual([`${first} 00:00`, `${last} 00:00`]);
    // The call moves the caller's own end object to midnight. A caller that needs the 15:00
    // afterwards must keep a copy.
    expect(dateText(end)).toBe(`${last} 00:00`);
  });

  test('counts the dates before a date', () => {
    // The method is called here without its class, so it must not depend on this.
    const count = RepeatUtils.getRecursionCountFromStartToNow;
    // The end is exclusive: 01-01 to 01-09 makes 9, without the occurrence at exactly 09:00 on
    // 01-10. The count stops at 1000, and a null end gives 0.
    expect([day('2024-01-10 09:00'), day('2030-01-01'), null].map((end) => count(task, end))).toEqual([9, 1000, 0]);
    // The default mode counts from today, so only 06-10 and 06-11 come before midnight on 06-12.
    expect(count({ ...task, repeatFrom: '2' }, day('2024-06-12'))).toBe(2);
    const upTo = (limit: number) =>
      count(task.repeatFlag, task.startDate, '0', [], day('2029-01-01'), day('2030-01-01'), null, limit, null);
    // A limit of 0 means the maximum of 1000, and a larger limit does not raise it.
    expect([4, 0, 2000].map(upTo)).toEqual([4, 1000, 1000]);
  });

  // A task repeats only if a date other than its start, 2024-01-01, can follow. So COUNT=1, an
  // UNTIL on the start day, and custom dates that hold only the start all give false. With '1' the
  // comparison is with today: UNTIL=20240610 leaves nothing after 06-10, while 20240611 leaves one
  // day.
  test.each([
    ['RRULE:FREQ=DAILY', '0', true],
    ['RRULE:FREQ=DAILY', '', false],
    ['RRULE:FREQ=NONE', '0', false],
    ['RRULE:FREQ=DAILY;COUNT=1', '0', false],
    ['FREQ=DAILY;COUNT=1', '1', false],
    ['RRULE:FREQ=DAILY;COUNT=2', '1', true],
    ['RRULE:FREQ=DAILY;OZ_COMPLETEDCOUNT=2', '1', true],
    ['RRULE:FREQ=DAILY;UNTIL=20240101', '0', false],
    ['RRULE:FREQ=DAILY;UNTIL=20240610', '0', true],
    ['RRULE:FREQ=DAILY;UNTIL=20240610', '1', false],
    ['RRULE:FREQ=DAILY;UNTIL=20240611', '1', true],
    ['ERULE:NAME=custom;BYDATE=20240101', '2', false],
    ['ERULE:NAME=CUSTOM;BYDATE=20240102', '2', true],
  ])('isRepeatTask of %s from %j is %s', (rule, from, repeats) => {
    expect(RepeatUtils.isRepeatTask(rule, task.startDate, from, null, [], null)).toBe(repeats);
  });
});

describe('failures', () => {
  test.each([
    ['RRULE:FREQ=NONE', []],
    ['FREQ=SOMETIMES', ['Get next due_date OutOfMemoryError: repeatFlag = FREQ=SOMETIMES, dueDates.size = 0  :']],
    [
      'LUNAR:FREQ=MONTHLY;BYMONTHDAY=31',
      ['occurrenceDatesOfRRule LUNAR:FREQ=MONTHLY;BYMONTHDAY=31 is invalid day date'],
    ],
  ])('%s has no dates', (rule, messages) => {
    expect(dates(rule, '2024-01-01')).toEqual([]);
    // The lists are compared as a whole, so an additional log line fails the test as well. For
    // FREQ=NONE the log must stay empty.
    expect(errors).toEqual(messages.map((message) => expect.stringContaining(`[RecurrenceGenerator] ${message}`)));
  });

  test('the dates found before the host throws are returned', () => {
    const asked: string[] = [];
    generator.init({
      isWorkday: () => false,
      isRest(day) {
        // push returns the new length, so the third question throws, after two days have been
        // accepted.
        if (asked.push(dateText(day)) === 3) throw new Error('no data');
        return false;
      },
    });
    expect(days(dates('FREQ=DAILY;OV_SKIP=HOLIDAY', '2024-01-01 09:00'))).toBe('01-01 01-02');
    // The holiday source is asked about the day at midnight, not about the 09:00 occurrence.
    expect(asked[0]).toBe('2024-01-01 00:00');
    expect(errors).toEqual([expect.stringContaining('dueDates.size = 2  :null')]);
  });

  test('a workday iterator ends if there is no working day, or its position is invalid', () => {
    const start = at('2024-01-01', 'Etc/UTC');
    // With a callback that rejects every day, the search has to give up by itself.
    expect(new MonthlyWorkDayIterator(start, 1, 0, () => false).hasNext()).toBe(false);
    // Here every day is a working day, so only the constructor's arguments can leave the iterator
    // without a date.
    expect(() => new MonthlyWorkDayIterator(start, 1, 2, () => true).next()).toThrow('NoSuchElementException');
  });
});

test('without holiday data, or after its last year, Monday to Friday are the working days', () => {
  const newYear = (year: number) => at(`${year}-01-01`, SHANGHAI);
  // 1 January is a day off in the last year with data. A year later the source no longer reports
  // it, although it is the same holiday.
  expect([LAST_OFFICIAL_YEAR, LAST_OFFICIAL_YEAR + 1].map(newYear).map(officialDays.isRest)).toEqual([true, false]);
  // Called without a source, init drops the holiday data. Thursday 04-04 and Friday 04-05 then
  // count as working days and only the weekend is skipped, whereas with the data the same rule
  // starts on Sunday 04-07.
  generator.init();
  expect(days(dates('FREQ=DAILY;OV_SKIP=HOLIDAY,WEEKEND', '2024-04-04', { limit: 3 }))).toBe('04-04 04-05 04-08');
});
