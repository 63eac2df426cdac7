/*
 * Checks how iCalendar properties that hold dates, lists of dates or durations are parsed,
 * changed, validated, copied and written back. Typically read turns one content line into a
 * property, and the test compares the line it writes and, for single dates, the instant behind it,
 * so that a wrong zone shows even where the text looks right. The host is installed once for all
 * tests, with a fixed clock and a user in Shanghai, eight hours ahead of UTC. Times with neither Z
 * nor TZID are expected to follow that user.
 */
import { describe, expect, test } from 'vitest';
import { DateList } from '#icalendar/model/DateList.ts';
import { Dur } from '#icalendar/model/Dur.ts';
import { DateTime, ICalDate } from '#icalendar/model/dateValues.ts';
import { ICalTimeZone } from '#icalendar/model/ICalTimeZone.ts';
import { ParameterList } from '#icalendar/model/ParameterList.ts';
import { Period, PeriodList } from '#icalendar/model/Period.ts';
import { ICalValue } from '#icalendar/model/parameter/ICalValue.ts';
import { ExDate, RDate } from '#icalendar/model/property/dateLists.ts';
import { type DateProperty, DtStart, Due, RecurrenceId } from '#icalendar/model/property/dates.ts';
import { PropertyDuration } from '#icalendar/model/property/PropertyDuration.ts';
import { Completed, Created, DtStamp, Trigger } from '#icalendar/model/property/utcDates.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { read } from './readProperty.ts';

// This has to run while the module loads, because a table below calls read during test collection,
// before any hook would run. Months count from zero, so 3 is April, and the clock stands at
// 05:06:07 UTC, which is 13:06:07 for the user.
installHost({ timeZone: 'Asia/Shanghai', now: Date.UTC(2024, 3, 4, 5, 6, 7) });
const berlin = ICalTimeZone.getTimeZone('Europe/Berlin');
const newYork = ICalTimeZone.getTimeZone('America/New_York');
/**
 * A property without a date gives an invalid Date, so the comparison fails as a plain mismatch
 * instead of an exception.
 */
const instant = (property: unknown) => new Date((property as DateProperty).getDate()?.getTimeInMillis() ?? Number.NaN);
const line = (property: unknown) => String(property).trimEnd();

describe('a date property', () => {
  // In April Berlin is two hours ahead of UTC and New York four behind, so 09:00 there means
  // 07:00Z and 13:00Z. The start with no zone is the user's noon, 04:00Z, while a DATE stands for
  // midnight UTC.
  test.each([
    ['DTSTART;VALUE=DATE:20240404', '2024-04-04T00:00:00Z'],
    ['DTSTART:20240404T120000Z', '2024-04-04T12:00:00Z'],
    ['DTSTART:20240404T120000', '2024-04-04T04:00:00Z'],
    ['DTEND;TZID=Europe/Berlin:20240404T090000', '2024-04-04T07:00:00Z'],
    ['DUE;TZID=America/New_York:20240404T090000', '2024-04-04T13:00:00Z'],
    ['RECURRENCE-ID;RANGE=THISANDFUTURE:20240404T090000Z', '2024-04-04T09:00:00Z'],
    ['DTSTAMP:20240404T120000Z', '2024-04-04T12:00:00Z'],
    ['TRIGGER;VALUE=DATE-TIME:20240404T120000Z', '2024-04-04T12:00:00Z'],
  ])('%s round-trips', (text, time) => {
    const property = read(text);
    property.validate();
    expect(instant(property)).toEqual(new Date(time));
    expect(line(property)).toBe(text);
    expect(property.copy().equals(property)).toBe(true);
    // Equal properties must have equal hash codes, or a copy could not be found in a hash-based
    // collection.
    expect(property.copy().hashCode()).toBe(property.hashCode());
  });

  // Without VALUE=DATE the value counts as a DATE-TIME, so a bare day gains a time when written.
  // With it there is no time to convert, and a zone would have no meaning.
  test.each([
    ["a date without VALUE=DATE is midnight in the user's zone", 'DTSTART:20240404', 'DTSTART:20240404T000000'],
    ['a DATE value drops its TZID', 'DTSTART;TZID=Europe/Berlin;VALUE=DATE:20240404', 'DTSTART;VALUE=DATE:20240404'],
  ])('%s', (_, text, written) => {
    expect(line(read(text))).toBe(written);
  });

  // One bad entry makes a whole list fail, as "later" does after a valid EXDATE value. An empty
  // DTSTAMP is refused too, although a property created in code may be empty.
  test.each([
    'DTSTART:tomorrow',
    'DTSTART;VALUE=DATE:2024',
    'DTSTAMP:',
    'EXDATE:20240404T090000Z,later',
    'TRIGGER:soon',
  ])('%s fails to parse', (text) => {
    expect(() => read(text)).toThrow('pattern:');
  });

  test('has the same instant in a copy, whatever zone it was in before', () => {
    const start = new DtStart(new DateTime('20240404T090000', berlin), false);
    // 09:00 in Berlin is 07:00Z and 15:00 in Shanghai. The zone is read after copying, which also
    // shows that the copy left the original's zone alone.
    expect([line(start.copy()), start.getTimeZone()]).toEqual(['DTSTART:20240404T150000', berlin]);
    const dates = read('EXDATE;TZID=Europe/Berlin:20240404T090000') as ExDate;
    dates.setUtc(false);
    expect(line(dates.copy())).toBe('EXDATE:20240404T150000');
  });
});

describe('changing a date property', () => {
  test('converts it to another zone at the same instant', () => {
    const start = new DtStart('20240404T120000Z');
    // The changes add up, since each call works on the same start. Validating after each one
    // proves that TZID and the value were changed together: 12:00Z becomes 14:00 in Berlin, 20:00
    // for the user, then 12:00Z again.
    const seen = (change: () => void) => {
      change();
      start.validate();
      return line(start);
    };
    expect(seen(() => start.setTimeZone(berlin))).toBe('DTSTART;TZID=Europe/Berlin:20240404T140000');
    expect(seen(() => start.setTimeZone(null))).toBe('DTSTART:20240404T200000');
    expect(seen(() => (start.isUtc = true))).toBe('DTSTART:20240404T120000Z');
    expect(instant(start)).toEqual(new Date('2024-04-04T12:00:00Z'));
  });

  test('updates its parameters', () => {
    const start = new DtStart('20240404T090000', newYork);
    // A day has no zone, so the New York TZID must go when VALUE=DATE arrives; otherwise the
    // property would contradict itself.
    start.setDate(new ICalDate('20240405'));
    expect(line(start)).toBe('DTSTART;VALUE=DATE:20240405');
    expect(() => start.setTimeZone(berlin)).toThrow('TimeZone is not applicable to current value');
    start.setDate(new DateTime('20240404T090000Z'));
    // Once VALUE has been written, going back to a time changes it to DATE-TIME and does not
    // remove it.
    expect(line(start)).toBe('DTSTART;VALUE=DATE-TIME:20240404T090000Z');
    start.setDate(null);
    expect([start.value, start.hashCode()]).toEqual(['', 0]);
  });

  test('works through the constructor too', () => {
    const time = new DateTime('20240404T090000', berlin);
    // The flag asks for UTC, so 09:00 in Berlin is written as 07:00Z without a TZID.
    expect(line(new DtStart(time, true))).toBe('DTSTART:20240404T070000Z');
    expect(line(new DtStart(new ParameterList(), new ICalDate('20240404')))).toBe('DTSTART;VALUE=DATE:20240404');
    expect(line(new DtStart(berlin))).toBe('DTSTART;TZID=Europe/Berlin:');
  });
});

describe('validation rejects a date property', () => {
  // Changes the parameter list or the date directly, bypassing the property's own setters. That is
  // how its parameters and its value come to disagree, which the setters would prevent.
  const broken = (text: string, change: (property: DateProperty) => void) => {
    const property = read(text) as DateProperty;
    change(property);
    return property;
  };

  // The properties are built while the table is, so each line has to parse; a parse error here
  // would stop the file before a single test ran. Only validate may object. Parameter values are
  // compared by case: VALUE=date does not mark a day, and the value is taken as a DATE-TIME.
  test.each([
    [read('DTSTART;VALUE=DATE;VALUE=DATE:20240404'), 'Parameter [VALUE] must only be specified once'],
    [read('DTSTART;TZID=Europe/Berlin:20240404T090000Z'), 'Parameter [TZID] is not applicable'],
    [read('DTSTART;VALUE=date:20240404'), 'VALUE parameter [VALUE=date] is invalid for DATE-TIME instance'],
    [read('RECURRENCE-ID;RANGE=THISANDPRIOR;RANGE=THISANDPRIOR:20240404'), 'Parameter [RANGE] must only'],
    [
      broken('DTSTART;VALUE=DATE:20240404', (start) => start.getParameters().removeAll('VALUE')),
      'VALUE parameter [VALUE=DATE] must be specified for DATE instance',
    ],
    [
      broken('DTSTART:20240404T090000', (start) => ((start.getDate() as DateTime).timeZone = berlin)),
      'TZID parameter [null] does not match the timezone [Europe/Berlin]',
    ],
    [read('DTSTAMP:20240404T120000'), 'DTSTAMP: DATE-TIME value must be specified in UTC time'],
    [read('CREATED;VALUE=DATE:20240404'), 'Property must have a DATE-TIME value'],
    [read('EXDATE;VALUE=PERIOD:20240404T120000Z'), 'Parameter [VALUE] is invalid'],
    [read('TRIGGER:20240404T120000Z'), 'Duration value not specified'],
    [read('TRIGGER;VALUE=DATE-TIME:-PT15M'), 'DATE-TIME value not specified'],
    [read('TRIGGER;VALUE=DATE-TIME;RELATED=END:20240404T120000Z'), 'Parameter [VALUE=DATE-TIME] is invalid'],
  ])('%s', (property, message) => {
    expect(() => property.validate()).toThrow(message);
  });
});

test('new date properties are empty or default to now', () => {
  // DTSTART starts empty, while the others take the current time. RECURRENCE-ID writes it in the
  // user's zone, hence 13:06:07 and no Z.
  expect([new DtStart(), new Due(), new RecurrenceId(), new DtStamp(), new Trigger()].map(line)).toEqual([
    'DTSTART:',
    'DUE:20240404T050607Z',
    'RECURRENCE-ID:20240404T130607',
    'DTSTAMP:20240404T050607Z',
    'TRIGGER:20240404T050607Z',
  ]);
});

describe('a UTC property', () => {
  test("keeps the constructor's argument itself, but copies an assigned value", () => {
    const time = new DateTime('20240404T090000', berlin);
    const completed = new Completed();
    completed.dateTime = time;
    // 09:00 in Berlin is written as 07:00Z, yet time itself still reads 09:00. This must be
    // checked first, because the constructor call below converts that same object in place.
    expect([line(completed), String(time)]).toEqual(['COMPLETED:20240404T070000Z', '20240404T090000']);
    expect(new Completed(time).getDate()).toBe(time);
    expect(String(time)).toBe('20240404T070000Z');
  });

  test('rejects a time zone', () => {
    // Even null, which elsewhere means the user's zone, is refused. A TZID that comes with parsed
    // text is kept, however.
    expect(() => new Created().setTimeZone(null)).toThrow('Cannot set timezone for UTC properties');
    expect(line(read('DTSTAMP;TZID=Europe/Berlin:20240404T120000Z'))).toContain('TZID=Europe/Berlin');
  });
});

describe('date lists', () => {
  test.each([
    ['EXDATE;VALUE=DATE:20240404,20250404'],
    ['EXDATE:20240404T090000Z,20250404T090000Z'],
    ['EXDATE;TZID=Europe/Berlin:20240404T090000,20250404T090000'],
    ['RDATE;VALUE=DATE:20240404'],
    ['RDATE;VALUE=PERIOD:19960403T020000Z/19960403T040000Z,19960404T010000Z/PT3H'],
    ['RDATE;VALUE=PERIOD;TZID=America/New_York:20240404T090000/PT1H'],
  ])('%s round-trip', (text) => {
    const property = read(text);
    property.validate();
    expect(line(property)).toBe(text);
    expect(property.copy().equals(property)).toBe(true);
  });

  // Periods move as a whole: the start goes from 12:00Z to 14:00 in Berlin, and the length of one
  // hour stays as it was.
  test('convert all their values to another zone', () => {
    const dates = read('EXDATE;TZID=Europe/Berlin:20240404T090000') as ExDate;
    dates.setUtc(true);
    expect(line(dates)).toBe('EXDATE:20240404T070000Z');
    const periods = read('RDATE;VALUE=PERIOD:20240404T120000Z/PT1H') as RDate;
    periods.setTimeZone(berlin);
    expect(line(periods)).toBe('RDATE;VALUE=PERIOD;TZID=Europe/Berlin:20240404T140000/PT1H');
    expect(() => (read('EXDATE;VALUE=DATE:20240404') as ExDate).setUtc(true)).toThrow('TimeZone is not applicable');
  });

  test('set VALUE and TZID from the values they are created with', () => {
    const dates = new DateList(ICalValue.DATE_TIME, berlin);
    // The list has a zone of its own, so the added 07:00Z is written as 09:00 in Berlin, and the
    // property takes its TZID from the list.
    dates.add(new DateTime('20240404T070000Z'));
    const periods = new PeriodList();
    periods.add(new Period(new DateTime('20240404T070000Z'), new Dur('PT1H')));
    expect(
      [new ExDate(dates), new RDate(periods), new RDate(new DateList('20240404', ICalValue.DATE))].map(line),
    ).toEqual([
      'EXDATE;TZID=Europe/Berlin:20240404T090000',
      'RDATE;VALUE=PERIOD:20240404T070000Z/PT1H',
      'RDATE;VALUE=DATE:20240404',
    ]);
  });
});

test.each([
  ['TRIGGER:-PT15M', '-PT15M'],
  ['TRIGGER;RELATED=END:PT5M', 'PT5M'],
  ['TRIGGER:15M', 'PT15M'],
  ['DURATION:P1W', 'P1W'],
  ['DURATION:-P2D', '-P2D'],
])('%s lasts %s', (text, written) => {
  const property = read(text);
  property.validate();
  // Only the value is compared, since the text need not survive unchanged: 15M lacks its prefix
  // and comes back as PT15M. Weeks stay weeks and are not turned into seven days.
  expect(property.value).toBe(written);
  expect(property.copy().equals(property)).toBe(true);
});

test('a trigger is a time or a duration, never both', () => {
  const trigger = new Trigger(new DateTime('20240404T120000Z'));
  expect(line(trigger)).toBe('TRIGGER;VALUE=DATE-TIME:20240404T120000Z');
  // Setting one kind clears the other and rewrites VALUE to match, so that the two cannot both be
  // present.
  trigger.setDuration(new Dur('-PT5M'));
  expect([line(trigger), trigger.dateTime]).toEqual(['TRIGGER;VALUE=DURATION:-PT5M', null]);
  // A trigger's time is kept in UTC, so 14:00 in Berlin comes out as 12:00Z.
  trigger.dateTime = new DateTime('20240404T140000', berlin);
  expect([line(trigger), trigger.getDuration()]).toEqual(['TRIGGER;VALUE=DATE-TIME:20240404T120000Z', null]);
  expect(() => (trigger.value = 'P1.5D')).toThrow('Invalid number format');
});

test('a duration can be created from a start and an end', () => {
  const [start, end] = [new DateTime('20240404T120000Z'), new DateTime('20240404T133000Z')];
  expect(line(new PropertyDuration(start, end))).toBe('DURATION:PT1H30M');
});
