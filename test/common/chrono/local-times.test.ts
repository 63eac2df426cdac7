/*
 * Checks how local dates and times turn into instants and back: in zones and at offsets, in gaps
 * where clocks go forward, for the current time, and for the start of a day. The host must be
 * installed before the tests run, since it supplies the system zone and clock. Its clock stands at
 * 03:30 UTC on 1 July 2024, which is 23:30 on 30 June in New York, so mixing up the two dates
 * shows. The zone provider registered in one test is not removed afterwards.
 */
import { beforeAll, describe, expect, test } from 'vitest';
import { ClockUnit } from '#chrono/ClockUnit.ts';
import { IndianCalendar } from '#chrono/calendar/IndianCalendar.ts';
import { BasicElement } from '#chrono/engine/BasicElement.ts';
import { ChronoFunction } from '#chrono/engine/ChronoFunction.ts';
import { StartOfDay } from '#chrono/engine/StartOfDay.ts';
import { INTEGER } from '#chrono/engine/ValueType.ts';
import { Attributes } from '#chrono/format/Attributes.ts';
import { Leniency } from '#chrono/format/Leniency.ts';
import { Meridiem } from '#chrono/Meridiem.ts';
import { Moment } from '#chrono/Moment.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { PlainTime } from '#chrono/PlainTime.ts';
import { PlainTimestamp } from '#chrono/PlainTimestamp.ts';
import { NamedID } from '#chrono/tz/NamedID.ts';
import { Timezone } from '#chrono/tz/Timezone.ts';
import type { TransitionHistory } from '#chrono/tz/TransitionHistory.ts';
import { ZonalOffset } from '#chrono/tz/ZonalOffset.ts';
import { ZonalTransition } from '#chrono/tz/ZonalTransition.ts';
import { installHost } from '../../../pages/main/host/index.ts';

const BERLIN = new NamedID('Europe/Berlin');

beforeAll(() => installHost({ timeZone: 'America/New_York', now: Date.UTC(2024, 6, 1, 3, 30) }));

test('a local time in a gap is invalid in that zone', () => {
  // Clocks in Berlin go from 2:00 to 3:00 on this day, so 2:30 does not exist and 3:00 is the
  // first time after the gap. Without a zone the answer is false.
  expect(PlainDate.of(2024, 3, 31).atTime(2, 30).isValid(BERLIN)).toBe(false);
  expect(PlainDate.of(2024, 3, 31).atTime(3, 0).isValid(BERLIN)).toBe(true);
  expect(PlainDate.of(2024, 3, 31).atTime(3, 0).isValid(null)).toBe(false);
});

test.each(['Europe/Berlin', 'America/St_Johns', 'Australia/Lord_Howe', 'Asia/Kathmandu'])(
  'local times in %s convert to the instants for which Intl shows them',
  (id) => {
    const zone = Timezone.of(id);
    const fields = { dateStyle: 'short', timeStyle: 'medium' } as const;
    const platform = new Intl.DateTimeFormat('sv-SE', { timeZone: id, ...fields });
    // 97 hours and some minutes apart, over 27 years.
    for (let i = 0; i < 2500; i++) {
      // The step is 97 hours and 7 minutes, so the time of day moves on by 1:07 each round and the
      // samples spread over the whole day.
      const timestamp = PlainTimestamp.of(1999, 1, 1, 0, 0).plus(i * 5827, ClockUnit.MINUTES);
      const moment = timestamp.in(zone);
      const [hour, minute] = [timestamp.getHour(), timestamp.getMinute()].map((part) => String(part).padStart(2, '0'));
      if (timestamp.isValid(zone.iD)) {
        // The sv-SE format writes year-month-day and a 24-hour time, like the text built here. A
        // time that occurs twice passes with either offset, as both show the same local time. A
        // time in a gap has to come out later instead.
        expect(platform.format(moment.posixTime * 1000)).toBe(`${timestamp.calendarDate} ${hour}:${minute}:00`);
        expect(moment.in(zone).equals(timestamp)).toBe(true);
      } else expect(moment.in(zone).isAfter(timestamp)).toBe(true);
    }
  },
);

test('a local time converts to an instant at any offset, to the nanosecond', () => {
  const timestamp = PlainDate.of(1970, 1, 1).at(PlainTime.of(5, 30, 0, 5));
  expect(String(timestamp.at(ZonalOffset.parse('+05:30')))).toBe('1970-01-01T00:00:00,000000005Z');
  // The second argument counts nanoseconds. Taking 6 from 5 leaves -1, so a second must be
  // borrowed, which gives 05:29:59,999999999.
  expect(String(timestamp.at(ZonalOffset.ofTotalSeconds(0, 6)))).toBe('1970-01-01T05:29:59,999999999Z');
  expect(String(timestamp.atUTC())).toBe('1970-01-01T05:30:00,000000005Z');
  expect(timestamp.inStdTimezone().equals(timestamp.at(ZonalOffset.parse('-05:00')))).toBe(true);
  // 23:00 at two hours behind UTC is 01:00 UTC on the next day, past the last supported one.
  expect(() => PlainDate.MAX.atTime(23, 0).at(ZonalOffset.parse('-02:00'))).toThrow('out of supported range');
  const strict = Timezone.of(BERLIN).with(Timezone.STRICT_MODE);
  expect(() => PlainDate.of(2024, 3, 31).atTime(2, 30).in(strict)).toThrow('Invalid local timestamp due to timezone');
});

test('local elements can be read from an instant only with a zone', () => {
  const moment = PlainTimestamp.of(2024, 12, 31, 23, 30).atUTC();
  expect(moment.get(PlainDate.YEAR.atUTC())).toBe(2024);
  // 23:30 UTC is already 00:30 on 1 January in Berlin and at +01:00, but still 18:30 in the host's
  // zone. The plain element at the end has no zone to decide by and is refused.
  expect(moment.get(PlainDate.CALENDAR_DATE.inTimezone(BERLIN)).toString()).toBe('2025-01-01');
  expect(moment.get(PlainTime.WALL_TIME.inStdTimezone()).toString()).toBe('T18:30');
  expect(moment.get(PlainTime.AM_PM_OF_DAY.at(ZonalOffset.parse('+01:00')))).toBe(Meridiem.AM);
  expect(() => moment.get(PlainDate.YEAR)).toThrow('Accessing the local element [YEAR] from a global type');
});

test('an element that is not local may be used with instants', () => {
  class GlobalElement extends BasicElement<number> {
    constructor() {
      super('GLOBAL', INTEGER, 0, 1);
    }

    override isLocal(): boolean {
      return false;
    }
  }
  expect(new GlobalElement().getVeto(Moment.axis())).toBeNull();
});

describe('the current date and time', () => {
  test('come from the host’s clock and zone', () => {
    const now = [PlainTimestamp, PlainDate, PlainTime, IndianCalendar].map((type) => type.nowInSystemTime().toString());
    expect(now).toEqual(['2024-06-30T23:30', '2024-06-30', 'T23:30', 'Saka-1946-04-09']);
  });

  // This clock agrees with the host's except for the half second, so the 500 in the expected texts
  // shows that the time came from this source.
  const source = { currentTime: () => ({ posixTime: Date.UTC(2024, 6, 1, 3, 30) / 1000, nanosecond: 5e8 }) };
  const newBuilder = () => new Attributes.Builder();

  // The rows hold functions, so the attributes are built in the test itself, after the host has
  // been installed. With neither a zone nor a leniency there is no timestamp, and the date is 1
  // July as at UTC, not the host's 30 June.
  test.each([
    ['in a zone', () => newBuilder().setTimezone(BERLIN), '2024-07-01', '2024-07-01T05:30:00,500'],
    ['at an offset', () => newBuilder().setTimezone('-08:00'), '2024-06-30', '2024-06-30T19:30:00,500'],
    ['in the host’s zone', () => newBuilder().set(Leniency.KEY, Leniency.LAX), '2024-06-30', '2024-06-30T23:30:00,500'],
    ['without a word on the zone', newBuilder, '2024-07-01', undefined],
  ])('%s', (_, make, date, timestamp) => {
    const attributes = make().build();
    expect(PlainDate.axis().createFrom(source, attributes)?.toString()).toBe(date);
    expect(PlainTimestamp.axis().createFrom(source, attributes)?.toString()).toBe(timestamp);
    expect(PlainTime.axis().createFrom(source, attributes)?.toString()).toBe(timestamp?.slice(10));
  });
});

describe('the start of a day', () => {
  const date = PlainDate.of(2024, 3, 31);

  test('is the first valid local time', () => {
    // Local time jumps from 00:00 to 01:00 at this instant, so 01:00 is the first valid time of
    // the day. The history below has just two methods, and the cast hides that the others are
    // absent.
    const summerTime = new ZonalTransition(Date.UTC(2024, 2, 31) / 1000, 0, 3600, 3600);
    const history = {
      isEmpty: () => false,
      getConflictTransition: (day: PlainDate) => (day.equals(date) ? summerTime : null),
    } as Partial<TransitionHistory> as TransitionHistory;
    Timezone.registerProvider({
      getAvailableIDs: () => new Set(['Azores']),
      getAliases: () => new Map(),
      getFallback: () => '',
      getName: () => 'OWN',
      getLocation: () => '',
      getVersion: () => '',
      load: () => history,
    });
    expect(date.atStartOfDay('OWN~Azores').toString()).toBe('2024-03-31T01');
    expect(PlainDate.of(2024, 4, 1).atStartOfDay('OWN~Azores').toString()).toBe('2024-04-01T00');
    expect(date.atStartOfDay(ZonalOffset.UTC).toString()).toBe('2024-03-31T00');
    // 01:00 at one hour ahead of UTC is 00:00 UTC, the moment of the jump itself.
    expect(String(date.atFirstMoment('OWN~Azores'))).toBe('2024-03-31T00:00:00Z');
    expect(String(date.atFirstMoment('+02:00'))).toBe('2024-03-30T22:00:00Z');
    expect(() => date.atStartOfDay(BERLIN)).toThrow('Timezone repository does not expose its transition history: Time');
  });

  test.each([
    ['2024-03-31T12:00', -43_200],
    ['2024-03-31T11:59:59', 43_199],
    ['2024-03-30T18:00', -21_600],
  ])('can be defined by an event at %s', (text, deviation) => {
    // Adding Z and taking off 19,800 seconds reads the text as local time at +05:30. A time from
    // noon on counts as the evening before the day, so 18:00 gives -21,600 and 12:00 gives
    // -43,200, even when it falls on the day itself, while 11:59:59 counts forward from midnight.
    const event = new ChronoFunction(() => ({ posixTime: Date.parse(`${text}Z`) / 1000 - 19_800, nanosecond: 0 }));
    expect(StartOfDay.definedBy(event).getDeviation(date, ZonalOffset.parse('+05:30'))).toBe(deviation);
  });

  test('throws if the event doesn’t occur', () => {
    const never = StartOfDay.definedBy(new ChronoFunction(() => null));
    expect(() => never.getDeviation(date, BERLIN)).toThrow('Cannot determine start of day: No event.');
  });
});
