/*
 * Checks that events come out at the right instant when their calendar declares its own time
 * zones. Small helpers build the lines of events, zones and observances, and read wraps them in a
 * calendar and returns the parsed records. Tests run for subscribers in several zones, because a
 * mistaken fallback to the user's own zone could look correct for one of them. The last test
 * declares each zone the platform knows by nothing but its transitions in 2026 and checks a time
 * in every month.
 */
import { describe, expect, test, vi } from 'vitest';
import type { DateTime } from '#icalendar/model/dateValues.ts';
import { ICalValue } from '#icalendar/model/parameter/ICalValue.ts';
import { Recur } from '#icalendar/model/Recur.ts';
import { UtcOffset } from '#icalendar/model/UtcOffset.ts';
import { CalendarUtils } from '#icalendar/util/CalendarUtils.ts';
import { utcTime } from '#icalendar/util/Dates.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { Log } from '#task/util/Log.ts';
import { installHost } from '../../../pages/main/host/index.ts';

const SUBSCRIBERS = ['Asia/Tokyo', 'Europe/Berlin', 'America/New_York'];
/**
 * The clock stands in 2026, the year of the events and of the transitions generated in the last
 * test.
 */
const useZone = (timeZone: string) => installHost({ timeZone, now: Date.parse('2026-06-01T00:00:00Z') });

const time = (date: OVCalendar | null) => date && new Date(date.getTimeInMillis()).toISOString().slice(0, 16);
const read = (...lines: string[]) =>
  CalendarUtils.parseStringToCalendar(['BEGIN:VCALENDAR', ...lines, 'END:VCALENDAR'].join('\r\n'));
const event = (...lines: string[]) => ['BEGIN:VEVENT', ...lines, 'END:VEVENT'];
const zone = (name: string, ...lines: string[]) => ['BEGIN:VTIMEZONE', `TZID:${name}`, ...lines, 'END:VTIMEZONE'];
/** The lines of one observance: its start, the offsets before and after, and an optional yearly rule. */
const observance = (name: string, start: string, from: string, to: string, rule?: string) => [
  ...[`BEGIN:${name}`, `DTSTART:${start}`, `TZOFFSETFROM:${from}`, `TZOFFSETTO:${to}`],
  ...[...(rule ? [`RRULE:FREQ=YEARLY;${rule}`] : []), `END:${name}`],
];

/**
 * The start in 1601 is not itself a change of clocks; the yearly rules have to supply those, on
 * the last Sundays of March and October.
 */
const CENTRAL_EUROPE = [
  ...observance('STANDARD', '16010101T030000', '+0200', '+0100', 'BYDAY=-1SU;BYMONTH=10'),
  ...observance('DAYLIGHT', '16010101T020000', '+0100', '+0200', 'BYDAY=-1SU;BYMONTH=3'),
];
const WITH_HOURS = [
  ...observance('STANDARD', '16010101T030000', '+0200', '+0100', 'BYDAY=-1SU;BYMONTH=10;BYHOUR=3;BYMINUTE=0'),
  ...observance('DAYLIGHT', '16010101T020000', '+0100', '+0200', 'BYDAY=-1SU;BYMONTH=3;BYHOUR=2;BYMINUTE=0'),
];
/**
 * The United States moved these changes to March and November in 2007. The tested days in January
 * and July have the same offset under either set of rules.
 */
const BEFORE_2007 = [
  ...observance('DAYLIGHT', '19870405T020000', '-0800', '-0700', 'BYDAY=1SU;BYMONTH=4'),
  ...observance('STANDARD', '19871025T020000', '-0700', '-0800', 'BYDAY=-1SU;BYMONTH=10'),
];
/**
 * With no rule, each block is a single change. 15 January comes before both, so its offset of
 * -0500 must follow from the first block's TZOFFSETFROM.
 */
const LIST_OF_ONE_YEAR = [
  ...observance('DAYLIGHT', '20260308T020000', '-0500', '-0400'),
  ...observance('STANDARD', '20261101T020000', '-0400', '-0500'),
];
/**
 * The final block has equal offsets and so changes no clock; it fixes +0300 for good. Ten o'clock
 * is therefore 07:00Z in winter and in summer.
 */
const WITHOUT_SUMMER_SINCE_2016 = [
  ...observance('DAYLIGHT', '20070325T030000', '+0200', '+0300', 'UNTIL=20160327T010000Z;BYDAY=-1SU;BYMONTH=3'),
  ...observance('STANDARD', '20071028T040000', '+0300', '+0200', 'UNTIL=20151025T010000Z;BYDAY=-1SU;BYMONTH=10'),
  ...observance('STANDARD', '20160907T000000', '+0300', '+0300'),
];
/**
 * The expected instants use +0530 in July too: 10:00 is 04:30Z in both seasons, and the declared
 * summer offset is not applied.
 */
const UNMATCHED_RULES = [
  ...observance('STANDARD', '16010101T030000', '+0630', '+0530', 'BYDAY=-1SU;BYMONTH=10'),
  ...observance('DAYLIGHT', '16010101T020000', '+0530', '+0630', 'BYDAY=-1SU;BYMONTH=3'),
];
/**
 * Believing this declaration would turn 10:00 into 01:00Z. The test expects Berlin's instants, so
 * a name that is already known outweighs what the calendar declares for it.
 */
const NONSENSE = observance('STANDARD', '16010101T000000', '+0900', '+0900');

// A fallback to the user's zone would pass unnoticed in Berlin for the Central European zones, but
// in Tokyo it would give 01:00Z instead of 09:00Z.
describe.each(SUBSCRIBERS)('for a subscriber in %s, ten o’clock in January and July', (subscriber) => {
  test.each([
    ['by rules alone', 'Customized Time Zone', CENTRAL_EUROPE, '2026-01-15T09:00', '2026-07-15T08:00'],
    ['with the hour in its rules', 'Hourly', WITH_HOURS, '2026-01-15T09:00', '2026-07-15T08:00'],
    ['under the name of an offset', '(GMT +01:00)', CENTRAL_EUROPE, '2026-01-15T09:00', '2026-07-15T08:00'],
    [
      'with a name that needs quotes',
      'tzone://Microsoft/Custom',
      CENTRAL_EUROPE,
      '2026-01-15T09:00',
      '2026-07-15T08:00',
    ],
    ['with a location', 'Head office', ['X-LIC-LOCATION:Australia/Sydney'], '2026-01-14T23:00', '2026-07-15T00:00'],
    ['with outdated rules', 'Pacific', BEFORE_2007, '2026-01-15T18:00', '2026-07-15T17:00'],
    ['with the transitions of one year', 'Eastern 2026', LIST_OF_ONE_YEAR, '2026-01-15T15:00', '2026-07-15T14:00'],
    [
      'as having given up daylight saving time',
      'Branch',
      WITHOUT_SUMMER_SINCE_2016,
      '2026-01-15T07:00',
      '2026-07-15T07:00',
    ],
    ['with rules that match no real zone', 'Nowhere', UNMATCHED_RULES, '2026-01-15T04:30', '2026-07-15T04:30'],
    [
      'wrongly under a name that the host knows',
      '/example.org/Europe/Berlin',
      NONSENSE,
      '2026-01-15T09:00',
      '2026-07-15T08:00',
    ],
  ])('in a zone declared %s gives the right instants', (_, name, declaration, winter, summer) => {
    useZone(subscriber);
    const events = ['20260115', '20260715'].flatMap((day) => event(`DTSTART;TZID="${name}":${day}T100000`));
    const declared = zone(name, ...declaration);
    // A declaration may also follow the events that use it, so zones can't be settled for good
    // while events are still being read.
    for (const records of [read(...declared, ...events), read(...events, ...declared)]) {
      expect(records.map(({ dueStart }) => time(dueStart))).toEqual([winter, summer]);
    }
  });
});

test('a zone is logged as unknown only if it has no substitute', () => {
  useZone('Asia/Tokyo');
  const log = vi.fn();
  Log.logArray = [{ log, sendErrorToServer() {} }];
  Log.IS_LOG_ENABLED = true;
  const events = ['Ours', 'Theirs'].flatMap((name) => event(`DTSTART;TZID=${name}:20260115T100000`));
  // "Ours" is declared after its event, so a warning given on first sight of the name would be
  // wrong.
  read(...events, ...zone('Ours', ...CENTRAL_EUROPE));
  // Logging is switched off before the check, so that a failed expectation does not leave it on.
  Log.IS_LOG_ENABLED = false;
  expect(log.mock.calls.map(([message]) => message)).toEqual([expect.stringContaining('unknown time zone "Theirs"')]);
});

test.each(SUBSCRIBERS)(
  'a weekly series keeps its local hour across daylight saving changes, for a user in %s',
  (subscriber) => {
    useZone(subscriber);
    const at = (day: string) => `;TZID=Customized Time Zone:${day}T100000`;
    // Both events share a UID, and the second replaces the occurrence of 31 March with one on 1
    // April.
    const [series, moved] = read(
      ...zone('Customized Time Zone', ...CENTRAL_EUROPE),
      ...event(
        'UID:1',
        `DTSTART${at('20260317')}`,
        `DTEND${at('20260318')}`,
        'RRULE:FREQ=WEEKLY',
        `EXDATE${at('20260407')}`,
      ),
      ...event('UID:1', `DTSTART${at('20260401')}`, `RECURRENCE-ID${at('20260331')}`),
    );
    const rule = new Recur(series?.repeatFlag?.slice('RRULE:'.length));
    // The rule has no end, so the range has to cut it off; the next date would be 14 April.
    const [from, to] = [utcTime(0), utcTime(Date.parse('2026-04-09T00:00Z'))];
    const dates = rule.getDates(series?.repeatFirstDate as DateTime, from, to, ICalValue.DATE_TIME).toArrayList();
    // Clocks change on 29 March, so 10:00 moves from 09:00Z to 08:00Z. The rule alone still yields
    // the excluded days.
    expect(dates.map(time)).toEqual(['2026-03-17T09:00', '2026-03-24T09:00', '2026-03-31T08:00', '2026-04-07T08:00']);
    // The day from EXDATE comes first, followed by the original day of the moved occurrence.
    expect(series?.exDates?.map(time)).toEqual(['2026-04-07T08:00', '2026-03-31T08:00']);
    expect([series?.dueEnd, moved?.dueStart].map((date) => time(date ?? null))).toEqual([
      '2026-03-18T09:00',
      '2026-04-01T08:00',
    ]);
    // The record's zone must have the same daylight saving rules.
    expect(
      new Intl.DateTimeFormat('en', { timeZone: series?.timeZone ?? '', hour: 'numeric' }).format(
        dates[3]?.getTimeInMillis(),
      ),
    ).toBe('10 AM');
  },
);

test("every zone of the platform is recognised by this year's transitions alone", () => {
  useZone('Asia/Tokyo');
  const [newYear, nextYear, HALF_HOUR] = [Date.UTC(2026, 0), Date.UTC(2027, 0), 1_800_000];
  // Expects a local time stored as if it were UTC, and drops the Z so that the text reads as a
  // wall clock time.
  const text = (local: number) => new Date(local).toISOString().replace(/[-:]|\.000Z/g, '');
  const days = Array.from({ length: 12 }, (_, month) => Date.UTC(2026, month, 15, 10));
  const events = days.flatMap((day) => event(`DTSTART;TZID=Our time:${text(day)}`));
  const wrong = Intl.supportedValuesOf('timeZone').filter((id) => {
    let offset = CalendarWrapperUtils.getZoneOffset(id, newYear);
    // Reads offset at the moment of the call, so the same function gives the old offset before the
    // assignment below and the new one after it.
    const written = () => String(new UtcOffset(offset));
    // Starting in 1970 with equal offsets, this block covers the days before the first change of
    // the year.
    const declaration = observance('STANDARD', '19700101T000000', written(), written());
    // A change is noticed at the first half hour with a new offset, so its start is exact only if
    // it falls on a half hour in UTC.
    for (let at = newYear; at < nextYear; at += HALF_HOUR) {
      const next = CalendarWrapperUtils.getZoneOffset(id, at);
      if (next === offset) continue;
      // An observance starts at the wall clock time before the change. For Berlin, 01:00Z on 29
      // March plus one hour gives 02:00, from +0100 to +0200.
      const [name, start, from] = [next > offset ? 'DAYLIGHT' : 'STANDARD', text(at + offset), written()];
      offset = next;
      declaration.push(...observance(name, start, from, written()));
    }
    const records = read(...zone('Our time', ...declaration), ...events);
    // Instants are compared, not zone names, because several zones may share all their changes
    // this year. A missing start counts as 0 and so marks the zone as wrong.
    return records.some(({ dueStart }, month) => {
      const instant = dueStart?.getTimeInMillis() ?? 0;
      return instant + CalendarWrapperUtils.getZoneOffset(id, instant) !== days[month];
    });
  });
  // No other zone has two hours of daylight saving time.
  expect(wrong).toEqual(['Antarctica/Troll']);
});
