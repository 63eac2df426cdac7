/*
 * Covers the components of a calendar: what their constructors add, how an event derives its end
 * and occurrences, how deep copies go, which names the factory accepts, and which offsets a
 * declared time zone yields. Components are parsed from lines or constructed directly, then
 * compared as serialised lines. The clock is fixed, so generated timestamps are predictable, and
 * the user's zone is Berlin, which shows up where a result is printed in local time.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { CalendarBuilder } from '#icalendar/data/CalendarBuilder.ts';
import { ComponentFactory } from '#icalendar/model/ComponentFactory.ts';
import { VAlarm } from '#icalendar/model/component/VAlarm.ts';
import { VAvailability } from '#icalendar/model/component/VAvailability.ts';
import { VEvent } from '#icalendar/model/component/VEvent.ts';
import { VJournal } from '#icalendar/model/component/VJournal.ts';
import type { VTimeZone } from '#icalendar/model/component/VTimeZone.ts';
import { VToDo } from '#icalendar/model/component/VToDo.ts';
import { Dur } from '#icalendar/model/Dur.ts';
import { DateTime, ICalDate } from '#icalendar/model/dateValues.ts';
import { PropertyList } from '#icalendar/model/PropertyList.ts';
import { CompatibilityHints } from '#icalendar/util/CompatibilityHints.ts';
import { utcTime } from '#icalendar/util/Dates.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { installHost } from '../../../pages/main/host/index.ts';

beforeEach(() => installHost({ timeZone: 'Europe/Berlin', now: Date.parse('2025-04-04T12:00:00Z') }));

const componentsOf = (...lines: string[]) =>
  new CalendarBuilder().build(['BEGIN:VCALENDAR', ...lines, 'END:VCALENDAR'].join('\r\n')).components;
const eventOf = (...lines: string[]) => componentsOf('BEGIN:VEVENT', ...lines, 'END:VEVENT').get(0) as VEvent;
const linesOf = (component: unknown) => String(component).trimEnd().split('\r\n');

describe('an event', () => {
  test('is created from its times and summary, with a DTSTAMP', () => {
    const start = new DateTime('20250404T100000Z');
    expect(linesOf(new VEvent(start, new Dur('PT1H'), 'Lunch'))).toEqual([
      ...['BEGIN:VEVENT', 'DTSTAMP:20250404T120000Z', 'DTSTART:20250404T100000Z', 'DURATION:PT1H', 'SUMMARY:Lunch'],
      'END:VEVENT',
    ]);
    expect(linesOf(new VToDo(start, new ICalDate('20250405'), 'Tidy')).slice(3)).toEqual([
      ...['DUE;VALUE=DATE:20250405', 'SUMMARY:Tidy', 'END:VTODO'],
    ]);
    // Without arguments a component receives its DTSTAMP, but a property list that is passed in is
    // used as it stands, even if empty.
    expect([new VJournal().properties.getSize(), new VEvent(new PropertyList()).properties.getSize()]).toEqual([1, 0]);
  });

  // An explicit DTEND wins over DURATION. Without either, an all-day event ends on the next day,
  // as the end is exclusive, and a timed event ends when it starts. In the zone row, 10:00 in New
  // York plus one hour is 15:00 UTC, printed as 17:00 in the user's zone without a TZID. Without a
  // DTSTART there is nothing to derive an end from.
  test.each([
    ['a day', ['DTSTART;VALUE=DATE:20250404'], 'DTEND;VALUE=DATE:20250405'],
    ['a time', ['DTSTART:20250404T100000Z'], 'DTEND:20250404T100000Z'],
    ['a duration', ['DTSTART:20250404T100000Z', 'DURATION:-PT1H'], 'DTEND:20250404T090000Z'],
    [
      'a duration in a zone',
      ['DTSTART;TZID=America/New_York:20250404T100000', 'DURATION:PT1H'],
      'DTEND:20250404T170000',
    ],
    ['an end', ['DTSTART:20250404T100000Z', 'DTEND:20250404T113000Z', 'DURATION:PT1H'], 'DTEND:20250404T113000Z'],
    ['nothing', ['SUMMARY:x'], null],
  ])('with %s has the right end', (_, lines, end) => {
    expect(
      eventOf(...lines)
        .endDate?.toString()
        .trimEnd() ?? null,
    ).toBe(end);
  });

  test('returns null for a missing optional property, and throws for a required one', () => {
    const event = eventOf('SUMMARY:x', 'GEO:1;2');
    // GEO holds latitude and then longitude, hence 2.
    expect([event.summary?.value, event.description, event.geographicPos.longitude]).toEqual(['x', null, 2]);
    expect(() => event.uid).toThrow('There is no UID');
  });

  test('is copied with its alarms', () => {
    const event = eventOf('UID:1', 'BEGIN:VALARM', 'ACTION:DISPLAY', 'END:VALARM');
    const copy = event.copy() as VEvent;
    // The copy prints the same text as the event but isn't equal to it. Clearing the copied alarm
    // then shows that nested components are copied too, not shared.
    expect([String(copy), copy.equals(event), copy.equals(copy)]).toEqual([String(event), false, true]);
    copy.alarms.get(0).properties.clear();
    expect(event.alarms.get(0).properties.getSize()).toBe(1);
  });

  const weekly = (...lines: string[]) =>
    eventOf('DTSTART;TZID=Europe/Paris:20250401T190000', 'DURATION:PT2H', 'RRULE:FREQ=WEEKLY', ...lines);

  test('occupies the time of its occurrences, unless it is transparent', () => {
    // Occurrences last from 17:00 to 19:00 UTC on Tuesdays. The range starts in the middle of the
    // one on 8 April and ends in the middle of the one on 15 April, and both are reported in full
    // length, in the user's zone.
    const range = [new DateTime('20250408T180000Z'), new DateTime('20250415T173000Z')] as const;
    expect(String(weekly().getConsumedTime(...range))).toBe('20250408T190000/PT2H,20250415T190000/PT2H');
    expect(
      weekly('TRANSP:TRANSPARENT')
        .getConsumedTime(...range)
        .isEmpty(),
    ).toBe(true);
  });

  test('has an occurrence only at the times when it starts', () => {
    const day = eventOf('DTSTART;VALUE=DATE:20250401', 'RRULE:FREQ=DAILY');
    // 19:00 in Paris is 17:00 UTC, so the first lookup matches and the one a second later doesn't.
    // A plain date matches the all-day event but not the timed one. The RECURRENCE-ID takes the
    // form of the argument, a UTC time or a date.
    const occurrences = [
      weekly().getOccurrence(new DateTime('20250415T170000Z')),
      day.getOccurrence(new ICalDate('20250410')),
      weekly().getOccurrence(new DateTime('20250415T170001Z')),
      weekly().getOccurrence(new ICalDate('20250415')),
    ];
    expect(occurrences.map((event) => event?.recurrenceId.toString().trimEnd())).toEqual([
      ...['RECURRENCE-ID:20250415T170000Z', 'RECURRENCE-ID;VALUE=DATE:20250410', undefined, undefined],
    ]);
  });
});

test('an alarm triggers at an offset or at an absolute time', () => {
  expect(linesOf(new VAlarm(new Dur('-PT15M')))[1]).toBe('TRIGGER:-PT15M');
  // A trigger is a duration by default, so an absolute time must state its type.
  expect(linesOf(new VAlarm(new DateTime('20250404T100000Z')))[1]).toBe('TRIGGER;VALUE=DATE-TIME:20250404T100000Z');
  expect(new VAlarm().properties.isEmpty()).toBe(true);
});

test('an availability is copied with its nested components', () => {
  const [availability] = componentsOf(
    ...['BEGIN:VAVAILABILITY', 'UID:1', 'BEGIN:AVAILABLE', 'UID:2', 'END:AVAILABLE', 'END:VAVAILABILITY'],
  ).toArrayList() as [VAvailability];
  expect(String(availability.copy())).toBe(String(availability));
  expect(new VAvailability().properties.getSize()).toBe(1);
});

test('components are created by case-sensitive name', () => {
  const { instance } = ComponentFactory;
  const event = instance.createComponent('VEVENT', undefined, componentsOf('BEGIN:VALARM', 'END:VALARM')) as VEvent;
  expect([event.alarms.getSize(), instance.createComponent('X-A').name]).toEqual([1, 'X-A']);
  // The alarm list accepted for a VEVENT is refused for a VTODO, although the name itself is
  // legal.
  expect(() => instance.createComponent('VTODO', undefined, event.alarms)).toThrow('Illegal component [VTODO]');
  for (const name of ['vevent', 'X-']) {
    expect(() => instance.createComponent(name)).toThrow(`Illegal component [${name}]`);
    // The hint is global state. It must be cleared before the next name is tried, or the strict
    // check at the top of the loop would no longer throw.
    CompatibilityHints.setHintEnabled(CompatibilityHints.KEY_RELAXED_PARSING, true);
    expect(instance.createComponent(name).name).toBe(name);
    CompatibilityHints.clearHintEnabled(CompatibilityHints.KEY_RELAXED_PARSING);
  }
});

describe('a time zone', () => {
  /** Builds a VTIMEZONE. Each observance has a type, a start, the offsets before and after, and an optional rule. */
  const declare = (id: string, ...observances: [string, string, string, string, string?][]) =>
    componentsOf(
      ...['BEGIN:VTIMEZONE', `TZID:${id}`],
      ...observances.flatMap(([name, start, from, to, rule]) => [
        ...[`BEGIN:${name}`, `DTSTART:${start}`, `TZOFFSETFROM:${from}`, `TZOFFSETTO:${to}`],
        ...[...(rule ? [rule] : []), `END:${name}`],
      ]),
      'END:VTIMEZONE',
    ).get(0) as VTimeZone;

  const berlin = () =>
    declare(
      'Europe/Berlin',
      ['DAYLIGHT', '19810329T020000', '+0100', '+0200', 'RRULE:FREQ=YEARLY;BYMONTH=3;BYDAY=-1SU'],
      ['STANDARD', '19961027T030000', '+0200', '+0100', 'RRULE:FREQ=YEARLY;BYMONTH=10;BYDAY=-1SU'],
    );
  // Onsets are local times in the offset that applied before them, whereas UNTIL is in UTC: 23:00
  // UTC on 27 March 2010 is 02:00 at +0300 on the 28th, so the rule still includes that last
  // onset. The single observance of 2011 then moves the zone to +0400.
  const moscow = () =>
    declare(
      'Europe/Moscow',
      [
        'DAYLIGHT',
        '19930328T020000',
        '+0300',
        '+0400',
        'RRULE:FREQ=YEARLY;UNTIL=20100327T230000Z;BYMONTH=3;BYDAY=-1SU',
      ],
      [
        'STANDARD',
        '19961027T030000',
        '+0400',
        '+0300',
        'RRULE:FREQ=YEARLY;UNTIL=20101030T230000Z;BYMONTH=10;BYDAY=-1SU',
      ],
      ['STANDARD', '20110327T020000', '+0300', '+0400'],
      ['STANDARD', '20130101T000000', '+0400', '+0300', 'RDATE:20141026T020000'],
    );

  // Each comparison runs from 1997, after the rules above have begun, to the given year. For
  // Moscow that is 2012, before the last observance starts.
  test.each([
    ['Europe/Berlin', berlin, 2040],
    ['Europe/Moscow', moscow, 2012],
  ])('%s has the same offsets as the platform', (id, zone, lastYear) => {
    const declared = zone();
    const HOUR = 3_600_000;
    for (let year = 1997; year <= lastYear; year++) {
      // Every hour of the weeks in which the transitions fall.
      for (const month of [2, 9]) {
        // Months count from 0 here, so 2 and 9 are March and October. Both have 31 days, so their
        // last Sunday falls on the 25th or later, and starting at the 24th covers the hours on
        // either side of a transition.
        for (let hour = Date.UTC(year, month, 24); hour < Date.UTC(year, month + 1, 1); hour += HOUR) {
          const { offset } = declared.getApplicableObservance(utcTime(hour))?.offsetTo ?? {};
          // Including the hour on both sides makes a failure show the instant at which the offsets
          // differ.
          expect([hour, offset?.offset]).toEqual([hour, CalendarWrapperUtils.getZoneOffset(id, hour)]);
        }
      }
    }
  });

  test("keeps its onset times, even one that the user's own zone skips", () => {
    // Clocks in Berlin went from 02:00 to 03:00 on 29 March 1981. Read in the user's zone, this
    // onset would fall in the gap and be moved, so it has to stay a local time without a zone.
    const zone = berlin();
    expect(linesOf(zone)).toContain('DTSTART:19810329T020000');
    expect(() => zone.validate()).not.toThrow();
  });
});
