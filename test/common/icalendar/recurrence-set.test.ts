/*
 * Turns short lists of iCalendar content lines into events and compares the occurrences that
 * calculateRecurrenceSet finds in a window with the expected start and end times. The Event class
 * does the parsing, and occurrences formats the resulting periods so that the table of cases stays
 * readable. Separate tests cover daylight saving changes, where the instant matters as well as the
 * printed time, and check that the calculation leaves the event as it was.
 */
import { beforeEach, expect, test } from 'vitest';
import { Component } from '#icalendar/model/Component.ts';
import { ICalTimeZone } from '#icalendar/model/ICalTimeZone.ts';
import { ParameterFactoryImpl } from '#icalendar/model/ParameterFactoryImpl.ts';
import { Period } from '#icalendar/model/Period.ts';
import { PropertyFactoryImpl } from '#icalendar/model/PropertyFactoryImpl.ts';
import type { DateProperty } from '#icalendar/model/property/dates.ts';
import { installHost } from '../../../pages/main/host/index.ts';

/** An event built from content lines that have at most one parameter each. */
class Event extends Component {
  constructor(lines: readonly string[]) {
    super('VEVENT');
    for (const line of lines) {
      // For 'EXDATE;TZID=Asia/Tokyo:20240402T190000' this gives the name EXDATE, the parameter
      // TZID with the text Asia/Tokyo, and the value 20240402T190000. A line that doesn't match
      // leaves the name empty.
      const [, name = '', parameter, text = '', value = ''] = /^(\w+)(?:;(\w+)=([^:]+))?:(.+)$/.exec(line) ?? [];
      const property = PropertyFactoryImpl.instance.createProperty(name);
      if (parameter === 'TZID') (property as DateProperty).setTimeZone(ICalTimeZone.getTimeZone(text));
      else if (parameter) property.getParameters().add(ParameterFactoryImpl.instance.createParameter(parameter, text));
      // The zone or parameter is set first, so that it is already in place when the value is
      // assigned.
      property.value = value;
      this.properties.add(property);
    }
  }

  /**
   * Checks nothing, so the events here can do without UID and DTSTAMP.
   */
  override validate(): void {}
}

/**
 * Slicing off six characters drops the year and month: 20240401T100000Z becomes 01T100000Z.
 * Results from different months would therefore look alike.
 */
const occurrences = (window: string, lines: readonly string[]) =>
  [...new Event(lines).calculateRecurrenceSet(new Period(window))].map(
    ({ start, end }) => `${String(start).slice(6)}-${String(end).slice(6)}`,
  );

beforeEach(() => installHost({ timeZone: 'America/New_York' }));

const MORNINGS = ['DTSTART:20240401T100000Z', 'DTEND:20240401T110000Z', 'RRULE:FREQ=DAILY;COUNT=4'];
const WEEK = '20240401T000000Z/P1W';
/**
 * Mapping gives a plain string array, so the cast to a tuple tells the type checker that all four
 * entries exist.
 */
const [FIRST, SECOND, THIRD, FOURTH] = [1, 2, 3, 4].map((day) => `0${day}T100000Z-0${day}T110000Z`) as [
  string,
  string,
  string,
  string,
];

// Each row holds a title, a window, the event's lines and the expected periods. The window from
// 10:30 on 2 April to 10:00 on 3 April catches the end of the second morning, but not the third,
// which starts just as it ends. An RDATE equal to DTSTART isn't listed twice, and an RDATE period
// replaces the length of the occurrence with the same start. 19:00 in Tokyo is 10:00 UTC, so that
// EXDATE removes the second morning. The EXRULE removes 1 and 3 April, leaving only the fourth in
// its window.
test.each([
  ['empty without a start', WEEK, ['DTEND:20240401T110000Z'], []],
  ['each listed once, including the first', WEEK, MORNINGS, [FIRST, SECOND, THIRD, FOURTH]],
  ['those that overlap the window', '20240402T103000Z/20240403T100000Z', MORNINGS, [SECOND]],
  ['empty if one only ends as the window begins', '20240402T110000Z/PT1H', MORNINGS, []],
  [
    'inclusive of an instant at the start of the window',
    '20240401T100000Z/PT1H',
    ['DTSTART:20240401T100000Z'],
    ['01T100000Z-01T100000Z'],
  ],
  ['exclusive of an instant at the end of the window', '20240401T090000Z/PT1H', ['DTSTART:20240401T100000Z'], []],
  ['as long as DURATION', WEEK, ['DTSTART:20240401T100000Z', 'DURATION:PT30M'], ['01T100000Z-01T103000Z']],
  [
    'as long as from DTSTART to DUE',
    WEEK,
    ['DTSTART:20240401T100000Z', 'DUE:20240402T100000Z'],
    ['01T100000Z-02T100000Z'],
  ],
  [
    'extended by RDATE',
    WEEK,
    [...MORNINGS.slice(0, 2), 'RDATE:20240402T100000Z,20240401T100000Z,20240501T100000Z'],
    [FIRST, SECOND],
  ],
  [
    'extended by RDATE periods, with their own lengths',
    WEEK,
    [...MORNINGS, 'RDATE;VALUE=PERIOD:20240402T100000Z/PT3H,20240405T100000Z/PT1H'],
    [FIRST, '02T100000Z-02T130000Z', THIRD, FOURTH, '05T100000Z-05T110000Z'],
  ],
  [
    'reduced by an EXDATE in any zone',
    WEEK,
    [...MORNINGS, 'EXDATE;TZID=Asia/Tokyo:20240402T190000'],
    [FIRST, THIRD, FOURTH],
  ],
  ['reduced by an EXDATE for a whole day', WEEK, [...MORNINGS, 'EXDATE;VALUE=DATE:20240402,20240403'], [FIRST, FOURTH]],
  [
    "right during the user's repeated hour",
    '20241103T000000Z/P1D',
    ['DTSTART:20241102T063000Z', 'DURATION:PT15M', 'RRULE:FREQ=DAILY'],
    ['03T063000Z-03T064500Z'],
  ],
  ['reduced by EXRULE', '20240403T103000Z/P1W', [...MORNINGS, 'EXRULE:FREQ=DAILY;INTERVAL=2'], [FOURTH]],
])('the occurrences are %s', (_, window, lines, expected) => {
  expect(occurrences(window, lines)).toEqual(expected);
});

test('all-day occurrences last from midnight to midnight UTC, even across a daylight saving change', () => {
  const days = ['DTSTART;VALUE=DATE:20240309', 'DTEND;VALUE=DATE:20240310', 'RRULE:FREQ=DAILY'];
  const window = '20240309T000000Z/20240312T000000Z';
  // New York's 10 March 2024 has 23 hours, yet the periods stay at midnight UTC. The EXDATE has no
  // zone and isn't a DATE, but its midnight still removes that day.
  expect(occurrences(window, [...days, 'EXDATE:20240310T000000'])).toEqual([
    '09T000000Z-10T000000Z',
    '11T000000Z-12T000000Z',
  ]);
});

test('occurrences keep their local time, and date exceptions apply in their zone', () => {
  const evenings = ['DTSTART;TZID=America/New_York:20240309T220000', 'DURATION:PT1H', 'RRULE:FREQ=DAILY'];
  const event = new Event([...evenings, 'EXDATE;VALUE=DATE:20240310']);
  const found = event.calculateRecurrenceSet(new Period('20240309T000000Z/20240313T000000Z'));
  // The remainder after whole days, in hours, is the UTC hour: 22:00 in New York is 3:00 UTC
  // before the change on 10 March and 2:00 after it. The first occurrence falls on 10 March in
  // UTC, so it would vanish if the date exception were applied in UTC.
  expect([...found].map(({ start }) => `${start} ${(start.getTimeInMillis() % 86_400_000) / 3_600_000}`)).toEqual([
    '20240309T220000 3',
    '20240311T220000 2',
  ]);
});

test("calculating the occurrences doesn't modify the event", () => {
  const event = new Event([
    ...MORNINGS,
    'RDATE;VALUE=PERIOD:20240405T100000/PT1H',
    'EXDATE;TZID=Asia/Tokyo:20240402T190000',
  ]);
  // The text is taken before the calculation, because a changed zone or an added date would show
  // up in it.
  const before = String(event);
  event.calculateRecurrenceSet(new Period(WEEK));
  expect(String(event)).toBe(before);
});
