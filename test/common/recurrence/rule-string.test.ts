/*
 * Checks recurrence rules both as text and as parsed objects. RepeatUtils reads and replaces
 * single keys in the raw string, while OrvRRule parses the whole text, can be edited through its
 * setters and writes itself back in a normalised form. Later tests classify parsed rules, change
 * how they end and adapt them to a task's new date. One host in the Shanghai zone serves all of
 * them, and expected dates are midnights in that same zone.
 */
import { beforeAll, describe, expect, test, vi } from 'vitest';
import { OrvRRule } from '#core/date/recurrence/OrvRRule.ts';
import { DateTimeValueImpl } from '#ical/values/DateValue.ts';
import { Frequency } from '#ical/values/Frequency.ts';
import { RepeatUtils } from '#recurrence/RepeatUtils.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { Log } from '#task/util/Log.ts';
import { installHost } from '../../../pages/main/host/index.ts';

const ZONE = 'Asia/Shanghai';
beforeAll(() => installHost({ timeZone: ZONE }));

const rule = (parts: string) => new OrvRRule(`RRULE:${parts}`);
/**
 * The month is given from 1 to 12 and reduced by one for the calendar.
 */
const day = (year: number, month: number, date: number) => new OVCalendar(year, month - 1, date, 0, 0, 0, 0, ZONE);

describe('keys', () => {
  // 0 means that there is no COUNT, and -1 that the text contains COUNT without a usable value, be
  // it empty, not a number, part of a longer key or in a rule without a prefix. The first usable
  // part wins: COUNT=2=1 has two equals signs and is passed over, so the result is 3.
  test.each([
    ['RRULE:FREQ=DAILY', 0],
    ['RRULE:FREQ=DAILY;COUNT=2;COUNT=3', 2],
    ['RRULE:FREQ=DAILY;COUNT=2=1;COUNT=3', 3],
    ['RRULE:FREQ=DAILY;OZ_COMPLETEDCOUNT=2', -1],
    ['RRULE:FREQ=DAILY;COUNT=', -1],
    ['RRULE:FREQ=DAILY;COUNT=x', -1],
    ['RRULE:FREQ=DAILY;count=5', 0],
    ['FREQ=DAILY;COUNT=5', -1],
    [null, 0],
  ])('the count of %s is %i', (text, count) => {
    expect(RepeatUtils.getRepeatCount(text)).toBe(count);
  });

  test('a key matches only the beginning of a part', () => {
    const text = 'ERULE:NAME=FORGETTINGCURVE;CYCLE=3;OV_SKIP=HOLIDAY;OZ_COMPLETEDCOUNT=2;UNTIL=20240404';
    // SKIP does not match OV_SKIP. In the same way COUNT does not match OZ_COMPLETEDCOUNT, so the
    // next call returns its default of 7 and setRepeatCount finds nothing to replace.
    expect(RepeatUtils.getStringFromRRule('SKIP', text)).toBe('');
    expect(RepeatUtils.getIntFromRRule('COUNT', text, 7)).toBe(7);
    expect(RepeatUtils.setRepeatCount(text, 9)).toBe(text);
    expect(RepeatUtils.getRepeatUntil(text)).toBe('20240404');
    expect(RepeatUtils.getCycleCount(RepeatUtils.setCycleCount(text, 4))).toBe(4);
  });

  // Setting changes repeated COUNT parts alike, and removing drops them together. A rule that
  // consists of nothing but its COUNT keeps it on removal, and a text without a prefix comes back
  // unchanged.
  test.each([
    ['RRULE:COUNT=2;FREQ=DAILY;COUNT=3;', 'RRULE:COUNT=9;FREQ=DAILY;COUNT=9;', 'RRULE:FREQ=DAILY;'],
    ['RRULE:COUNT=3', 'RRULE:COUNT=9', 'RRULE:COUNT=3'],
    ['LUNAR:FREQ=YEARLY;COUNT=2:X', 'LUNAR:FREQ=YEARLY;COUNT=9', 'LUNAR:FREQ=YEARLY'],
    ['FREQ=DAILY;COUNT=2', 'FREQ=DAILY;COUNT=2', 'FREQ=DAILY;COUNT=2'],
  ])('sets and removes the count of %s', (text, replaced, removed) => {
    expect(RepeatUtils.setRepeatCount(text, 9)).toBe(replaced);
    expect(RepeatUtils.removeKeyValueFromRRule('COUNT', text)).toBe(removed);
  });
});

describe('OrvRRule', () => {
  // A row with one text expects it back as it was, and a second text gives the normalised form.
  // Values that cannot be read are dropped, skipped days are written in a fixed order,
  // OZ_SKIP=HOLIDAY becomes a skip of holidays and weekends, and an ERULE with an unknown name
  // becomes a daily rule that keeps its COUNT. A custom rule keeps the order of its dates but
  // loses duplicate commas, its completed count and the weekend skip.
  test.each([
    ['LUNAR:FREQ=YEARLY;INTERVAL=1;BYMONTH=8;BYMONTHDAY=15'],
    ['RRULE:FREQ=MONTHLY;INTERVAL=1;OV_WORKDAY=-1'],
    ['RRULE:FREQ=MONTHLY;OZ_COMPLETEDCOUNT=0;OV_SKIP=OFFICIAL_WORKDAY;OV_WORKDAY=1'],
    ['ERULE:NAME=FORGETTINGCURVE;CYCLE=3;COUNT=4;UNTIL=20240404'],
    ['RRULE:HEBCAL:FREQ=YEARLY;BYMONTH=13', 'HEBCAL:FREQ=YEARLY;BYMONTH=13'],
    ['RRULE:FREQ=DAILY;OZ_SKIP=HOLIDAY', 'RRULE:FREQ=DAILY;OV_SKIP=HOLIDAY,WEEKEND'],
    [
      'RRULE:FREQ=WEEKLY;OV_SKIP=WEEKEND,X,HOLIDAY;OZ_COMPLETEDCOUNT=3',
      'RRULE:FREQ=WEEKLY;OZ_COMPLETEDCOUNT=3;OV_SKIP=HOLIDAY,WEEKEND',
    ],
    ['RRULE:FREQ=DAILY;UNTIL=2024-04-04;OV_WORKDAY=0;OZ_COMPLETEDCOUNT=x;OZ_SKIP=WEEKEND', 'RRULE:FREQ=DAILY'],
    ['ERULE:NAME=custom;BYDATE=20250404, 20240404,,x', 'ERULE:NAME=CUSTOM;BYDATE=20250404,20240404'],
    [
      'ERULE:NAME=CUSTOM;BYDATE=20240404;OZ_COMPLETEDCOUNT=2;OV_SKIP=HOLIDAY,WEEKEND',
      'ERULE:NAME=CUSTOM;BYDATE=20240404;OV_SKIP=HOLIDAY',
    ],
    ['RRULE:ERULE:NAME=FORGETTINGCURVE;CYCLE=x;COUNT=y;UNTIL=2024040z', 'ERULE:NAME=FORGETTINGCURVE;CYCLE=0'],
    ['ERULE:NAME=OTHER;COUNT=3', 'RRULE:FREQ=DAILY;COUNT=3'],
  ])('reads and writes %s', (text, written = text) => {
    expect(new OrvRRule(text).toOrvaneIcal()).toBe(written);
    expect(`${new OrvRRule(text).deepCopy()}`).toBe(written);
  });

  // The two skip keys exclude each other, and so do COUNT and UNTIL in an ordinary rule. The
  // forgetting curve above accepts both of the latter.
  test.each([
    [null, 'iCalString is null 26'],
    ['', 'iCalString is null 26'],
    ['FREQ=DAILY', 'ParseException'],
    ['RRULE:FREQ=DAILY;OV_SKIP=HOLIDAY;OZ_SKIP=HOLIDAY', 'ParseException'],
    ['RRULE:FREQ=DAILY;COUNT=2;UNTIL=20240404', 'ParseException'],
  ])('rejects %j', (text, message) => {
    expect(() => new OrvRRule(text)).toThrow(message);
  });

  test.each(['Lunar', 'Korean', 'Hebcal', 'Shaka', 'Persian', 'Vietnam', 'Hijri', 'Kuwaiti', 'Saudi'] as const)(
    'switches to the %s calendar and back',
    (calendar) => {
      const edited = new OrvRRule();
      // The setter's name is built from the calendar's name. The tuple of literals lets the type
      // checker see that each such method exists.
      edited[`set${calendar}Frequency`](Frequency.MONTHLY);
      expect(`${edited}`).toBe(`${calendar.toUpperCase()}:FREQ=MONTHLY`);
      expect(edited.deepCopy()).toMatchObject({ [`is${calendar}Frequency`]: true, name: calendar.toUpperCase() });
      // Null removes the calendar but keeps the frequency, so the rule falls back to a plain
      // monthly RRULE.
      edited[`set${calendar}Frequency`](null);
      expect(`${edited}`).toBe('RRULE:FREQ=MONTHLY');
    },
  );

  test('a rule without a frequency is written as the marker for "never", and copying it does not throw', () => {
    // Copying a rule without a frequency logs an error and carries on. The mock swallows that one
    // message and lets the test check it.
    const logged = vi.spyOn(Log, 'e').mockImplementationOnce(() => {});
    expect(`${new OrvRRule().deepCopy()}`).toBe('RRULE:FREQ=NONE');
    expect(logged).toHaveBeenCalledWith('deepCopy', 'ignore', expect.any(Error));
  });

  test('an extended rule drops the time from UNTIL and keeps the date', () => {
    const custom = new OrvRRule('ERULE:NAME=CUSTOM;BYDATE=20250404,20240404;COUNT=1');
    // A custom rule ends with its list of dates, so its COUNT is not reported as a repeat end,
    // unlike that of a daily rule.
    expect([custom.hasRepeatEnd(), rule('FREQ=DAILY;COUNT=1').hasRepeatEnd()]).toEqual([false, true]);
    // 07:08:09 on 6 May 2025 comes back from the copy as midnight of that day.
    custom.until = new DateTimeValueImpl(2025, 5, 6, 7, 8, 9);
    expect(custom.deepCopy().untilDate).toEqual(day(2025, 5, 6));
    expect([custom.name, custom.toIcal(), `${custom.getCustomDateSorted()}`]).toEqual([
      'ERULE',
      '',
      '20240404,20250404',
    ]);
  });

  // Day 30 is labelled as the last day of the month, just like -1. Without BYMONTH the month is
  // left out, and without a day the label is empty.
  test.each([
    [';BYMONTH=8;BYMONTHDAY=15', '8月15'],
    [';BYMONTH=12;BYMONTHDAY=30', '12月最后一天'],
    [';BYMONTHDAY=-1', '最后一天'],
    ['', ''],
  ])('labels the lunar date %j', (parts, label) => {
    expect(new OrvRRule(`LUNAR:FREQ=YEARLY${parts}`).lunarDateString).toBe(label);
  });
});

describe('rule predicates and edits', () => {
  // The test for weekdays needs exactly the five working days. SU,SU has two entries but is no
  // weekend, and 2MO counts as a Monday despite its ordinal.
  test.each([
    ['MO,TU,WE,TH,FR', true, false, true],
    ['MO,TU,WE,TH,SA', false, false, true],
    ['SA,SU', false, true, false],
    ['SU,SU', false, false, false],
    ['2MO,FR', false, false, true],
  ])('classifies the weekdays %s', (days, weekdays, weekends, hasMonday) => {
    const { byDay } = rule(`FREQ=WEEKLY;BYDAY=${days}`);
    expect(RepeatUtils.isRRuleWeekdays(byDay)).toBe(weekdays);
    expect(RepeatUtils.isRRuleWeekends(byDay)).toBe(weekends);
    expect(RepeatUtils.isRepeatDaysInWeek(OVCalendar.MONDAY, byDay)).toBe(hasMonday);
  });

  // The answer can depend on the second argument as well as on the rule: skipping holidays and
  // weekends makes an official workday rule with '2' but not with '0'. An interval of 14 days
  // keeps the same weekday, yet it counts as needing no weekend skip with '1' and not with '0'.
  test.each([
    ['isCustomRepeatRule', 'RRULE:FREQ=DAILY;INTERVAL=1', '2', false],
    ['isCustomRepeatRule', 'RRULE:FREQ=DAILY;INTERVAL=2', '2', true],
    ['isCustomRepeatRule', 'RRULE:FREQ=DAILY', null, true],
    ['isCustomRepeatRule', 'ERULE:NAME=FORGETTINGCURVE', '0', false],
    ['isOfficialWorkDayRepeat', 'RRULE:FREQ=DAILY;OV_SKIP=HOLIDAY,WEEKEND', '2', true],
    ['isOfficialWorkDayRepeat', 'RRULE:FREQ=DAILY;OV_SKIP=HOLIDAY,WEEKEND', '0', false],
    ['isOfficialWorkDayRepeat', 'RRULE:FREQ=DAILY;OV_SKIP=HOLIDAY', '2', false],
    ['isOfficialRestDayRepeat', 'RRULE:FREQ=DAILY;OV_SKIP=OFFICIAL_WORKDAY', '2', true],
    ['isOfficialRestDayRepeat', 'RRULE:FREQ=DAILY;OV_SKIP=OFFICIAL_WORKDAY', '1', false],
    ['noNeedSkipWeekend', 'RRULE:FREQ=DAILY;INTERVAL=14', '1', true],
    ['noNeedSkipWeekend', 'RRULE:FREQ=DAILY;INTERVAL=14', '0', false],
    ['noNeedSkipWeekend', 'RRULE:FREQ=DAILY', '1', false],
    ['noNeedSkipWeekend', 'RRULE:FREQ=WEEKLY', '1', true],
    ['noNeedSkipWeekend', 'RRULE:FREQ=WEEKLY;BYDAY=MO', '0', true],
    ['noNeedSkipWeekend', 'RRULE:FREQ=MONTHLY;OV_WORKDAY=-1', '2', true],
  ] as const)('%s of %s from %s is %s', (question, text, repeatFrom, answer) => {
    expect(RepeatUtils[question](new OrvRRule(text), repeatFrom)).toBe(answer);
  });

  test('rewrites the yearly interval and the end of a rule', () => {
    // Taken out of the class like this, the methods are called without this and must not depend on
    // it.
    const { convertEveyYearsToYearly, setRepeatUntilReplaceCount } = RepeatUtils;
    // The interval of 3 becomes 1 in the yearly rule. The monthly rule keeps its 3 and merely
    // comes back in normalised order, while texts that do not parse give null.
    const texts = ['LUNAR:FREQ=YEARLY;INTERVAL=3', 'RRULE:INTERVAL=3;FREQ=MONTHLY', 'nonsense', ''];
    expect(texts.map(convertEveyYearsToYearly)).toEqual([
      'LUNAR:FREQ=YEARLY;INTERVAL=1',
      'RRULE:FREQ=MONTHLY;INTERVAL=3',
      null,
      null,
    ]);
    // A host written in JavaScript may pass undefined for a task without a rule.
    expect(convertEveyYearsToYearly(undefined as never)).toBeNull();
    const counted = ['RRULE:FREQ=DAILY;COUNT=10', 'ERULE:NAME=FORGETTINGCURVE;CYCLE=1;COUNT=3', 'nonsense', null];
    // UNTIL takes the place of COUNT, since a rule may not have both. Here a text that does not
    // parse is returned as it is, not as null.
    expect(counted.map((text) => setRepeatUntilReplaceCount(text, day(2024, 3, 5)))).toEqual([
      'RRULE:FREQ=DAILY;UNTIL=20240305',
      'ERULE:NAME=FORGETTINGCURVE;CYCLE=1;UNTIL=20240305',
      'nonsense',
      null,
    ]);
  });

  test('getUtilDate returns the UNTIL date unconverted for a task in another zone', () => {
    // 18:00 UTC on 5 March is already 02:00 on 6 March in Shanghai. With no zone given the exact
    // instant is returned, but with a task zone the written date counts, so the result is midnight
    // of 5 March.
    const ending = rule('FREQ=DAILY;UNTIL=20240305T180000Z');
    expect(RepeatUtils.getUtilDate(ending)?.getTimeInMillis()).toBe(Date.UTC(2024, 2, 5, 18));
    expect(RepeatUtils.getUtilDate(ending, null, 'Europe/Berlin')).toEqual(day(2024, 3, 5));
    expect(RepeatUtils.getUtilDate(rule('FREQ=DAILY'))).toBeNull();
  });
});

describe('moving a task', () => {
  // 23 May 2024 is a Thursday, which replaces a single weekday but leaves a list of several alone.
  // 28 May is the fourth Tuesday and gives 4TU, whereas 30 May is a fifth Thursday and is written
  // as the last one, -1TH. BYSETPOS is folded into such an ordinal. 22 March 2023 opens a leap
  // second month and yields plain month 2. 17 February 2007 was new year in Vietnam, one day ahead
  // of China, and the Hijri and Kuwaiti rows differ by a day for the same date.
  test.each([
    ['RRULE:FREQ=WEEKLY;BYDAY=MO', day(2024, 5, 23), 'RRULE:FREQ=WEEKLY;BYDAY=TH'],
    ['RRULE:FREQ=WEEKLY;BYDAY=MO,WE', day(2024, 5, 23), 'RRULE:FREQ=WEEKLY;BYDAY=MO,WE'],
    ['RRULE:FREQ=DAILY;BYDAY=MO', day(2024, 5, 23), 'RRULE:FREQ=DAILY;BYDAY=MO'],
    ['RRULE:FREQ=MONTHLY;BYDAY=2TU', day(2024, 5, 28), 'RRULE:FREQ=MONTHLY;BYDAY=4TU'],
    ['RRULE:FREQ=MONTHLY;BYDAY=MO,TU;BYSETPOS=2', day(2024, 5, 30), 'RRULE:FREQ=MONTHLY;BYDAY=-1TH'],
    ['RRULE:FREQ=MONTHLY;BYMONTH=1,7;BYMONTHDAY=15', day(2024, 1, 31), 'RRULE:FREQ=MONTHLY;BYMONTH=1,7;BYMONTHDAY=31'],
    ['RRULE:FREQ=YEARLY', day(2024, 2, 29), 'RRULE:FREQ=YEARLY;BYMONTH=2;BYMONTHDAY=29'],
    ['RRULE:FREQ=YEARLY;BYMONTH=5;BYDAY=SU;BYSETPOS=2', day(2024, 6, 15), 'RRULE:FREQ=YEARLY;BYMONTH=6;BYDAY=3SA'],
    ['LUNAR:FREQ=YEARLY', day(2023, 3, 22), 'LUNAR:FREQ=YEARLY;BYMONTH=2;BYMONTHDAY=1'],
    ['LUNAR:FREQ=MONTHLY;BYDAY=MO', day(2024, 9, 17), 'LUNAR:FREQ=MONTHLY;BYMONTHDAY=15;BYDAY=MO'],
    ['KOREAN:FREQ=YEARLY', day(2024, 9, 17), 'KOREAN:FREQ=YEARLY;BYMONTH=8;BYMONTHDAY=15'],
    ['VIETNAM:FREQ=YEARLY', day(2007, 2, 17), 'VIETNAM:FREQ=YEARLY;BYMONTH=1;BYMONTHDAY=1'],
    ['HEBCAL:FREQ=YEARLY', day(2025, 4, 13), 'HEBCAL:FREQ=YEARLY;BYMONTH=8;BYMONTHDAY=15'],
    ['SHAKA:FREQ=YEARLY', day(2024, 3, 21), 'SHAKA:FREQ=YEARLY;BYMONTH=1;BYMONTHDAY=1'],
    ['PERSIAN:FREQ=YEARLY', day(2024, 3, 21), 'PERSIAN:FREQ=YEARLY;BYMONTH=1;BYMONTHDAY=2'],
    ['HIJRI:FREQ=MONTHLY', day(2024, 7, 10), 'HIJRI:FREQ=MONTHLY;BYMONTHDAY=3'],
    ['KUWAITI:FREQ=MONTHLY', day(2024, 7, 10), 'KUWAITI:FREQ=MONTHLY;BYMONTHDAY=4'],
    ['SAUDI:FREQ=YEARLY', day(2024, 3, 11), 'SAUDI:FREQ=YEARLY;BYMONTH=9;BYMONTHDAY=1'],
  ])('adjusts %s', (text, date, moved) => {
    expect(`${RepeatUtils.updateRRuleWhenDateChanged(new OrvRRule(text), date, null)}`).toBe(moved);
  });

  test("reads the date in the task's zone", () => {
    const monthly = rule('FREQ=MONTHLY');
    // Midnight of 1 March in Shanghai is 17:00 on 29 February in Berlin, hence day 29. The rule is
    // changed in place and returned, so a caller that needs the old rule has to copy it first.
    expect(RepeatUtils.updateRRuleWhenDateChanged(monthly, day(2024, 3, 1), 'Europe/Berlin')).toBe(monthly);
    expect(monthly.byMonthDay).toEqual([29]);
  });

  test.each(['LUNAR', 'SAUDI'])('keeps a %s rule if the date is missing or beyond its calendar', (name) => {
    const text = `${name}:FREQ=YEARLY;BYMONTH=8;BYMONTHDAY=15`;
    // With no log targets, a failure reported while handling these dates is not passed on to one.
    Log.logArray = [];
    for (const date of [null, day(2300, 1, 1)]) {
      expect(`${RepeatUtils.updateRRuleWhenDateChanged(new OrvRRule(text), date, null)}`).toBe(text);
    }
  });
});
