/*
 * Feeds calendar text through the parser and checks the event records that come out, along with
 * the IDs and printed form of those records. Small helpers wrap property lines in an event and a
 * calendar, so a case states only the lines that matter. Dates are compared as UTC text, which
 * makes the effect of the user's zone, the feed's zone and a property's own zone visible. Later
 * groups damage or inflate the input, to show that one bad event doesn't harm its neighbours and
 * that large feeds still get through. Many cases replace the host installed before each test,
 * because the user's zone decides what dates and floating times mean.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { CalendarEvent } from '#icalendar/data/CalendarEvent.ts';
import { ParserException } from '#icalendar/data/ParserException.ts';
import { CalendarException } from '#icalendar/model/exceptions.ts';
import { CalendarUtils } from '#icalendar/util/CalendarUtils.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { Log } from '#task/util/Log.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { randomNumbers } from '../../random.ts';

beforeEach(() => installHost({ timeZone: 'Europe/Berlin', now: Date.parse('2025-04-04T12:00:00Z') }));

/**
 * Cuts the UTC text to minutes and passes null through, so a missing date can stand in an expected
 * list.
 */
const time = (date: OVCalendar | null) => date && new Date(date.getTimeInMillis()).toISOString().slice(0, 16);
/**
 * The empty last element makes the text end with a line break, as each line before it does.
 */
const calendar = (...lines: string[]) => ['BEGIN:VCALENDAR', 'VERSION:2.0', ...lines, 'END:VCALENDAR', ''].join('\r\n');
const event = (...lines: string[]) => ['BEGIN:VEVENT', ...lines, 'END:VEVENT'];
const read = (...lines: string[]) => CalendarUtils.parseStringToCalendar(calendar(...lines));
const START = 'DTSTART:20250404T100000Z';
/**
 * This instant is still 17 July in Los Angeles, where the cases using it place the user. Only a
 * reading in Berlin time gives the 18th.
 */
const MIDNIGHT_IN_BERLIN = 'TZID=W. Europe Standard Time:20250718T000000';
const ALL_DAY = 'DTSTART;VALUE=DATE:20250704';

/**
 * Besides plain events this holds a blank line, quoted and unquoted zone names, a folded line,
 * escaped text, a quoted semicolon, and an alarm whose DESCRIPTION must not replace the event's.
 * The damage cases reuse it, and the truncated case cuts off exactly its last 14 characters, the
 * closing line with its line break.
 */
const CLUB = `BEGIN:VCALENDAR
PRODID:-//Example//Schedule 3.1//EN
VERSION:2.0
X-WR-CALNAME:Chess club
BEGIN:VTIMEZONE
TZID:Europe/Paris
BEGIN:DAYLIGHT
TZOFFSETFROM:+0100
TZOFFSETTO:+0200
DTSTART:19810329T020000
RRULE:FREQ=YEARLY;BYMONTH=3;BYDAY=-1SU
END:DAYLIGHT
END:VTIMEZONE

BEGIN:VEVENT
UID:evening@example.org
DTSTAMP:20250101T000000Z
DTSTART;TZID="Europe/Paris":20250401T190000
DTEND;TZID="Europe/Paris":20250401T213000
RRULE:FREQ=WEEKLY;UNTIL=20250630T215959Z;BYDAY=TU
EXDATE;TZID=Europe/Paris:20250415T190000,20250422T190000
EXDATE;VALUE=DATE:20250506
SUMMARY:Club evening\\, with guests
DESCRIPTION:Bring:\\n- a board\\n- a clo
 ck
LOCATION:C:\\\\reports
SEQUENCE:4
ATTENDEE;CN="Doe; Jane";RSVP=TRUE:mailto:jane@example.org
BEGIN:VALARM
ACTION:DISPLAY
DESCRIPTION:Reminder
TRIGGER:-PT15M
END:VALARM
END:VEVENT
BEGIN:VEVENT
UID:evening@example.org
RECURRENCE-ID;TZID=Europe/Paris:20250408T190000
DTSTART;TZID=Europe/Paris:20250409T190000
DURATION:PT2H
SUMMARY:Club evening (moved)
END:VEVENT
BEGIN:VEVENT
UID:open@example.org
DTSTART;VALUE=DATE:20250501
DTEND;VALUE=DATE:20250503
SUMMARY:Spring open
END:VEVENT
END:VCALENDAR
`;

// The leading byte order mark must not hide the first BEGIN. The weekly series ends up with four
// excluded dates though it lists three: the last, 8 April, is the original start of the moved
// occurrence, which would otherwise show twice. The day-only EXDATE becomes midnight in Berlin,
// 22:00 UTC the evening before. In the expected records, shared defaults come first and each
// record's own values override them.
test('a feed gives one record per event', () => {
  const records = CalendarUtils.parseStringToCalendar(`\uFEFF${CLUB}`);
  expect(
    records.map(({ dueStart, dueEnd, repeatFirstDate, exDates, originalStartTime, ...rest }) => ({
      ...rest,
      dates: [dueStart, dueEnd, repeatFirstDate, originalStartTime].map(time),
      exDates: exDates?.map(time),
    })),
  ).toEqual(
    [
      {
        uid: 'evening@example.org',
        title: 'Club evening, with guests',
        content: 'Bring:\n- a board\n- a clock',
        location: 'C:\\reports',
        sequence: 4,
        repeatFlag: 'RRULE:FREQ=WEEKLY;UNTIL=20250630T215959Z;BYDAY=TU',
        dates: ['2025-04-01T17:00', '2025-04-01T19:30', '2025-04-01T17:00', null],
        exDates: ['2025-04-15T17:00', '2025-04-22T17:00', '2025-05-05T22:00', '2025-04-08T17:00'],
      },
      {
        uid: 'evening@example.org',
        title: 'Club evening (moved)',
        recurrenceId: '20250408T170000Z',
        dates: ['2025-04-09T17:00', '2025-04-09T19:00', '2025-04-09T17:00', '2025-04-08T17:00'],
      },
      {
        uid: 'open@example.org',
        title: 'Spring open',
        isAllDay: true,
        dates: ['2025-04-30T22:00', '2025-05-02T22:00', '2025-04-30T22:00', null],
      },
    ].map((record) => ({
      ...{ content: null, location: null, sequence: -1, repeatFlag: null, recurrenceId: null, isAllDay: false },
      ...{ exDates: [], reminders: null, calendarName: 'Chess club', timeZone: 'Europe/Paris' },
      ...record,
    })),
  );
});

describe('an event', () => {
  // Without a usable end, a timed event ends when it starts and an all-day event ends at the next
  // midnight. Berlin is two hours ahead of UTC on this date, so 4 April runs from 22:00 on the 3rd
  // to 22:00 on the 4th. An end before the start is raised to the start, while a duration too long
  // for a date leaves the end null. An unreadable start gives way to a later one that can be read.
  test.each([
    ['in another zone', ['DTSTART;TZID=Tokyo Standard Time:20250404T190000'], ['2025-04-04T10:00', '2025-04-04T10:00']],
    ['without a zone', ['DTSTART:20250404T100000'], ['2025-04-04T08:00', '2025-04-04T08:00']],
    ['on a day', ['DTSTART;VALUE=DATE:20250404'], ['2025-04-03T22:00', '2025-04-04T22:00']],
    ['on a day with a time', ['DTSTART;VALUE=DATE:20250404T000000'], ['2025-04-03T22:00', '2025-04-04T22:00']],
    ['on a day with a zone', ['DTSTART;TZID=Asia/Tokyo;VALUE=DATE:20250404'], ['2025-04-03T22:00', '2025-04-04T22:00']],
    ['on a day without VALUE=DATE', ['DTSTART:20250404'], ['2025-04-03T22:00', '2025-04-04T22:00']],
    ['ending on the day it starts', ['DTSTART:20250404', 'DTEND:20250404'], ['2025-04-03T22:00', '2025-04-04T22:00']],
    ['ending before it starts', [START, 'DTEND:20250404T090000Z'], ['2025-04-04T10:00', '2025-04-04T10:00']],
    [
      'in a zone named after its offset',
      ['DTSTART;TZID="(GMT +03:00)":20250404T130000'],
      ['2025-04-04T10:00', '2025-04-04T10:00'],
    ],
    ['with an end alone', ['DTEND;VALUE=DATE:20250404'], [null, '2025-04-03T22:00']],
    ['without dates', ['SUMMARY:x'], [null, null]],
    ['with a duration', [START, 'DURATION:P1D'], ['2025-04-04T10:00', '2025-04-05T10:00']],
    ['with an absurdly long duration', [START, 'DURATION:P99999999W'], ['2025-04-04T10:00', null]],
    ['with an unreadable end', [START, 'DTEND:20250404T25'], ['2025-04-04T10:00', '2025-04-04T10:00']],
    [
      'with spaces and lower-case names',
      ['dtstart:20250404T100000Z  ', 'dtend: 20250404T110000Z'],
      ['2025-04-04T10:00', '2025-04-04T11:00'],
    ],
    ['with a second start that can be read', ['DTSTART:today', START], ['2025-04-04T10:00', '2025-04-04T10:00']],
    [
      'with an unknown nested component',
      ['BEGIN:PARTICIPANT', 'DTSTART:x', 'END:PARTICIPANT', START],
      ['2025-04-04T10:00', '2025-04-04T10:00'],
    ],
  ])('%s has the right start and end', (_, lines, times) => {
    const [record] = read(...event(...lines));
    expect([record?.dueStart ?? null, record?.dueEnd ?? null].map(time)).toEqual(times);
  });

  test("whose start can't be read is left out, and nothing private is logged", () => {
    const log = vi.fn();
    Log.logArray = [{ log, sendErrorToServer: log }];
    Log.IS_LOG_ENABLED = true;
    const records = read(...event('SUMMARY:a', START), ...event('DTSTART:secret'), ...event('SUMMARY:b', START));
    // The switch is static and would stay on for the tests that follow.
    Log.IS_LOG_ENABLED = false;
    expect(records.map(({ title }) => title)).toEqual(['a', 'b']);
    expect(log.mock.calls.flat().join()).toMatch(/^(?!.*secret).*DTSTART in line 8/s);
  });

  // The master is the second event, so exclusions have to be matched after both are read. In the
  // last row the EXDATE even precedes the DTSTART whose zone it takes: 02:30 in Berlin is 01:30
  // UTC. For an all-day series the excluded value is midnight for the user, 07:00 UTC in Los
  // Angeles, on the day that the timed value names in its own zone.
  test.each([
    ['a timed EXDATE of an all-day series', [ALL_DAY, `EXDATE;${MIDNIGHT_IN_BERLIN}`], [], '2025-07-18T07:00'],
    [
      'a timed RECURRENCE-ID of an all-day series',
      [ALL_DAY],
      [`RECURRENCE-ID;${MIDNIGHT_IN_BERLIN}`],
      '2025-07-18T07:00',
    ],
    // Los Angeles skips this time; Berlin doesn't.
    [
      'an EXDATE without a zone',
      ['EXDATE:20250309T023000', 'DTSTART;TZID=Europe/Berlin:20250301T023000'],
      [],
      '2025-03-09T01:30',
    ],
  ])('excludes the right occurrence for %s', (_, master, override, excluded) => {
    installHost({ timeZone: 'America/Los_Angeles' });
    const records = read(...event('UID:1', START, ...override), ...event('UID:1', 'RRULE:FREQ=DAILY', ...master));
    expect(records[1]?.exDates?.map(time)).toEqual([excluded]);
  });

  // Seven events give five records, as the two cancelled ones drop out. The series excludes the
  // 5th from its own EXDATE, the 6th from the cancelled occurrence and the 7th from the replaced
  // one, which counts once although it comes twice. An occurrence with an unreadable RECURRENCE-ID
  // stays a record but excludes nothing.
  test('that is cancelled gives no record, but is excluded from its series', () => {
    const occurrence = (day: string, ...lines: string[]) => event('UID:1', START, `RECURRENCE-ID:${day}`, ...lines);
    const records = read(
      ...occurrence('some day'),
      ...event('UID:1', START, 'RRULE:FREQ=DAILY', 'EXDATE:20250405T100000Z'),
      ...occurrence('20250406T100000Z', 'STATUS:CANCELLED'),
      ...occurrence('20250407T100000Z'),
      ...occurrence('20250407T100000Z'),
      ...occurrence('some day'),
      ...event('UID:2', START, 'STATUS:CANCELLED'),
    );
    expect(records.map(({ exDates }) => exDates?.map((date) => date.day))).toEqual([[], [5, 6, 7], [], [], []]);
  });
});

// The feed names Los Angeles as its zone, yet dates and times without a zone follow the user; only
// the Tokyo event has the same instant in each row. In Berlin the clocks go forward on this day,
// so it lasts 23 hours, from 23:00 to 22:00 UTC.
test.each([
  ['Asia/Shanghai', '2025-03-29T16:00', '2025-03-30T16:00', '2025-03-30T01:00'],
  ['Asia/Kathmandu', '2025-03-29T18:15', '2025-03-30T18:15', '2025-03-30T03:15'],
  ['Europe/Berlin', '2025-03-29T23:00', '2025-03-30T22:00', '2025-03-30T07:00'],
  ['America/New_York', '2025-03-30T04:00', '2025-03-31T04:00', '2025-03-30T13:00'],
])('dates and floating times are local to a user in %s', (timeZone, day, next, nine) => {
  installHost({ timeZone });
  const records = read(
    'X-WR-TIMEZONE:America/Los_Angeles',
    ...event('DTSTART;VALUE=DATE:20250330', 'RRULE:FREQ=DAILY', 'EXDATE;VALUE=DATE:20250331'),
    ...event('DTSTART:20250330T090000', 'EXDATE:20250330T090000'),
    ...event('DTSTART;TZID=Asia/Tokyo:20250330T090000', 'EXDATE;TZID=Asia/Tokyo:20250330T090000'),
  );
  expect(records.map(({ dueStart, dueEnd, exDates }) => [dueStart, dueEnd, ...(exDates ?? [])].map(time))).toEqual([
    [day, next, next],
    [nine, nine, nine],
    ['2025-03-30T00:00', '2025-03-30T00:00', '2025-03-30T00:00'],
  ]);
});

// These names contain colons, commas and semicolons, the very characters that end a parameter or
// value, so the parser can't stop at the first one. A January and a July time show whether the
// zone has daylight saving: New York differs by an hour, Queensland doesn't. For Moscow the name
// outweighs the stated offset, since noon becomes 09:00 UTC, three hours and not four.
test.each([
  ['GMT+05:30', '2027-01-12T06:30', '2027-07-12T06:30'],
  ['tzone://Microsoft/Utc', '2027-01-12T12:00', '2027-07-12T12:00'],
  ['(UTC+01:00) Amsterdam, Berlin', '2027-01-12T11:00', '2027-07-12T10:00'],
  ['(GMT) Greenwich Mean Time : Dublin, Edinburgh, Lisbon, London', '2027-01-12T12:00', '2027-07-12T11:00'],
  ['(GMT) Greenwich Mean Time: Dublin, Edinburgh', '2027-01-12T12:00', '2027-07-12T11:00'],
  ['(GMT-08:00) Pacific Time (US & Canada); Tijuana', '2027-01-12T20:00', '2027-07-12T19:00'],
  ['(GMT-05:00) Eastern Standard Time (New York)', '2027-01-12T17:00', '2027-07-12T16:00'],
  ['(GMT+10:00) Eastern Standard Time (Queensland)', '2027-01-12T02:00', '2027-07-12T02:00'],
  ['(GMT+1000) Eastern Standard Time', '2027-01-12T02:00', '2027-07-12T02:00'],
  ['(UTC+04:00) Moscow, St. Petersburg', '2027-01-12T09:00', '2027-07-12T09:00'],
])('the zone name %s needs no quotes', (zone, winter, summer) => {
  installHost({ timeZone: 'Asia/Tokyo' });
  // The quoted X-A value is a decoy: it holds a colon followed by a date, which must not be taken
  // for the start of the property's value.
  const text = calendar(
    ...event(
      `DTSTART;X-A="b:20250101;c";TZID=${zone}:20270112T120000`,
      `DTEND;TZID=${zone};VALUE=DATE-TIME:2027-07-12T12:00:00`,
      `EXDATE;TZID=${zone}:20270112T120000,20270712T120000`,
      `RECURRENCE-ID;TZID=${zone}:20270712T120000`,
    ),
  );
  // Breaks each zone name after its fourth character, so the name can be recognised only once the
  // lines are unfolded. The third variant uses bare carriage returns as line ends.
  const folded = text.replace(/(?<=TZID=.{3})./g, '$&\r\n ');
  for (const variant of [text, folded, text.replaceAll('\r\n', '\r')]) {
    const [record] = CalendarUtils.parseStringToCalendar(variant);
    const { repeatFirstDate = null, dueEnd = null, exDates, originalStartTime = null } = record ?? {};
    const times = [repeatFirstDate, dueEnd, ...(exDates ?? []), originalStartTime].map(time);
    expect(times).toEqual([winter, summer, winter, summer, summer]);
  }
});

describe('a feed', () => {
  const zoneOf = (...lines: string[]) => read(...lines, ...event(START))[0]?.timeZone;
  const declared = (...lines: string[]) => ['BEGIN:VTIMEZONE', ...lines, 'END:VTIMEZONE'];

  // A named X-WR-TIMEZONE wins over a declared zone, and a declaration without a TZID counts for
  // nothing. The last case puts the name after the event, which still shows 10:00 UTC as hour 19
  // in Tokyo, so the zone has to be applied once the calendar is read.
  test("is in the zone that it names or declares, or in the user's", () => {
    expect([
      zoneOf('X-WR-TIMEZONE:Tokyo Standard Time', ...declared('TZID:Europe/Paris')),
      zoneOf(...declared('TZID:Europe/Paris')),
      zoneOf(...declared('X-LIC-LOCATION:Europe/Paris')),
      read(...event(START), 'X-WR-TIMEZONE:Asia/Tokyo')[0]?.dueStart?.hour,
    ]).toEqual(['Asia/Tokyo', 'Europe/Paris', 'Europe/Berlin', 19]);
  });

  // UNTIL is rewritten to suit the start. For an all-day series it becomes a bare date: 22:00 UTC
  // on 17 July is exactly midnight in Berlin and gives the 18th, while 23:59:59 keeps the date as
  // written. For a timed series a local UNTIL is converted to UTC in the zone of the start, so
  // 14:00 in New York becomes 18:00Z; a floating start uses the user's zone, which makes it
  // 21:00Z.
  test.each([
    ['America/Los_Angeles', START, '20251231T155959Z', '20251231T235959Z'],
    ['America/Los_Angeles', START, '20251231T235959Z', '20251231T235959Z'],
    ['America/Los_Angeles', START, '20251231T145959Z', '20251231T145959Z'],
    ['America/Los_Angeles', START, '20251231', '20251231'],
    ['Pacific/Auckland', START, '20240630T115959Z', '20240630T115959Z'],
    ['Europe/Berlin', ALL_DAY, '20250717T220000Z', '20250718'],
    ['Europe/Berlin', ALL_DAY, '20250717T235959Z', '20250717'],
    ['Europe/Berlin', ALL_DAY, '20250717T230000', '20250717'],
    ['', ALL_DAY, '20250718T000000Z', '20250718'],
    ['Europe/Berlin', 'DTSTART;TZID=America/New_York:20250703T140000', '20250710T140000', '20250710T180000Z'],
    ['Europe/Berlin', 'DTSTART:20250703T140000', '20250710T140000', '20250710T210000Z'],
  ])('in the zone "%s" with %s turns UNTIL=%s into %s', (zone, start, written, until) => {
    installHost({ timeZone: 'America/Los_Angeles' });
    // The rule comes before the start, and the zone after the event, so neither is known yet when
    // the rule is read.
    const [record] = read(...event(`RRULE:FREQ=DAILY;UNTIL=${written}`, start), `X-WR-TIMEZONE:${zone}`);
    expect(record?.repeatFlag).toBe(`RRULE:FREQ=DAILY;UNTIL=${until}`);
  });

  // Name and zone belong to one calendar each: the first has no zone and gets the user's, not the
  // one its successor names. Text after the last END is ignored.
  test('skips unknown components, and reads each further calendar with its own name and zone', () => {
    const first = calendar('X-WR-CALNAME:A', 'BEGIN:VPOLL', 'UID:p', 'END:VPOLL', ...event('SUMMARY:a', START));
    const second = calendar('X-WR-CALNAME:B', 'X-WR-TIMEZONE:Asia/Tokyo', ...event('SUMMARY:b', START));
    const records = CalendarUtils.parseStringToCalendar(`${first}\r\n${second}trailing text`);
    expect(records.map(({ title, calendarName, timeZone }) => [title, calendarName, timeZone])).toEqual([
      ['a', 'A', 'Europe/Berlin'],
      ['b', 'B', 'Asia/Tokyo'],
    ]);
  });

  // A tab continues a line just as a space does. With real line breaks present, an escaped line
  // break followed by a space is text and not a fold, and an escaped backslash before an r stays a
  // backslash.
  test('is unfolded, even if its line ends are escaped', () => {
    const [folded] = read(...event(START, 'SUMMARY:one tw', '\to', 'DESCRIPTION:a\\n b\\\\r\\n'));
    expect([folded?.title, folded?.content]).toEqual(['one two', 'a\n b\\r\n']);
    // Here the whole feed is one physical line. An escaped break followed by a space is a fold,
    // one followed by a property starts a new line, and one followed by plain text remains a line
    // break in the title.
    const escaped = calendar(...event(START, 'SUMMARY:o\\r\\n ne\\r\\ntwo', 'X-A:1')).replaceAll('\r\n', '\\r\\n');
    expect(CalendarUtils.parseStringToCalendar(escaped)[0]?.title).toBe('one\ntwo');
  });

  test.each([
    ['a web page', '<!DOCTYPE html>', 'Error at line 1:Expected [BEGIN, <!DOCTYPE html>], read [1]'],
    ['empty', '', 'Error at line 1:Unexpected end of file'],
    ['truncated', CLUB.slice(0, -14), 'Unexpected end of file'],
    ['in lower case', calendar('BEGIN:vevent', 'END:vevent'), 'Error at line 3:Illegal component [vevent]'],
    ['mostly unreadable', calendar(...event(`DTSTART${';'.repeat(200_000)}:20250404`)), 'Too much'],
  ])('that is %s fails', (_, text, message) => {
    expect(() => CalendarUtils.parseStringToCalendar(text)).toThrow(message);
  });
});

// Damage here can hit any line, including the BEGIN and END lines, so a whole feed may fail, but
// only with an expected error.
describe('a feed with random damage', () => {
  const lines = CLUB.trim().split('\n');
  const PIECES = [
    '"',
    ';',
    ':',
    '=',
    ',',
    '\\',
    '\\r',
    '\n',
    '\r',
    '\t',
    ' ',
    '\0',
    'Z',
    '9',
    'BEGIN:',
    'END:',
    'TZID=',
    'é',
  ];

  test('gives records or throws one of the two documented errors', () => {
    let readable = 0;
    const random = randomNumbers();
    for (let round = 1; round <= 3000; round++) {
      const damaged = [...lines];
      for (let i = random(4); i >= 0; i--) {
        const [at, other] = [random(damaged.length), random(damaged.length)];
        const line = damaged[at] as string;
        const cut = random(line.length);
        // In order: cut the line short, double it, delete it, replace it with a copy of another
        // line, or insert a piece of syntax. Each round makes one to four such changes, and later
        // ones can hit lines already damaged.
        const changes = [
          [line.slice(0, cut)],
          [line, line],
          [],
          [damaged[other] as string],
          [line.slice(0, cut) + PIECES[random(PIECES.length)] + line.slice(cut)],
        ];
        damaged.splice(at, 1, ...(changes[random(changes.length)] as string[]));
      }
      try {
        readable += CalendarUtils.parseStringToCalendar(damaged.join('\n')).length > 0 ? 1 : 0;
      } catch (error) {
        // Comparing constructors is stricter than instanceof: a TypeError or even a subclass of
        // the two would fail.
        expect([ParserException, CalendarException]).toContain((error as Error).constructor);
      }
    }
    // Without this, a parser that rejected all input would pass.
    expect(readable).toBeGreaterThan(1000);
  });

  // The bad event keeps its BEGIN and END, so the damage stays inside it. It may or may not give a
  // record, which is why only the first and last records are compared, with what each good event
  // gives in a feed of its own. No value in the list equals the UID of a good event, so a bad one
  // can't count as an occurrence of theirs.
  test('in one event keeps the others', () => {
    const names =
      'DTSTART DTEND DURATION RRULE EXDATE RECURRENCE-ID UID SUMMARY SEQUENCE STATUS GEO TRIGGER X-A TZID'.split(' ');
    const parameters = ['', ';VALUE=DATE', ';VALUE=PERIOD', ';TZID=Nowhere', ';TZID=', ';X', ';=', ';A="x:y"', ';A="'];
    const values = [
      ...['20250404', '99999999T999999Z', '00000101T000000', '20250330T023000', '20250404,x', '2025-04-04T10:00:00Z'],
      ...[
        'P2147483647W',
        '-P9D',
        'P99999999999D',
        'FREQ=SECONDLY',
        'FREQ=DAILY;UNTIL=20250404T185959Z',
        'FREQ=',
        '1',
        '',
      ],
    ];
    const good = (title: string) => event(`UID:${title}`, `SUMMARY:${title}`, START, 'RRULE:FREQ=DAILY');
    const expected = [good('a'), good('b')].map((lines) => String(read(...lines)[0]));
    const random = randomNumbers();
    for (let round = 1; round <= 3000; round++) {
      const pick = (from: readonly string[]) => from[random(from.length)];
      const bad = Array.from(
        { length: random(10) },
        () => `${pick(names)}${pick(parameters)}${pick(parameters)}:${pick(values)}`,
      );
      const records = read(...good('a'), ...event(...bad), ...good('b'));
      expect([records[0], records.at(-1)].map(String)).toEqual(expected);
    }
  });

  // Sizes like these expose work that grows with the square of the input, and recursion or
  // argument lists that overflow the stack.
  test.each([
    ['parameters', event(`DTSTART${';A=1;VALUE=DATE-TIME;TZID=Asia/Tokyo'.repeat(50_000)}:20250404T100000`)],
    ['zones', event(START, ...Array.from({ length: 50_000 }, (_, i) => `EXDATE;TZID=Zone${i}:20250404T100000`))],
    [
      'declared zones',
      Array.from({ length: 50_000 }, (_, i) => [
        ...['BEGIN:VTIMEZONE', `TZID:Zone${i}`, 'BEGIN:STANDARD', 'DTSTART:16010101T000000', 'TZOFFSETFROM:+0200'],
        ...['TZOFFSETTO:+0100', 'RRULE:FREQ=YEARLY;BYDAY=MO,TU,WE', 'END:STANDARD', 'END:VTIMEZONE'],
      ])
        .flat()
        .concat(event(START)),
    ],
    [
      'occurrences',
      [event('UID:1', START), ...Array(150_000).fill(event('UID:1', START, 'RECURRENCE-ID:20250404'))].flat(),
    ],
  ])('is imported with very many %s', (_, lines) => {
    // Joined first, because the last case has 750,000 lines, too many to pass as separate
    // arguments.
    expect(read(lines.join('\n')).length).toBeGreaterThan(0);
  });

  // Each of the 5000 zones has a different ID, so remembering earlier answers by name isn't enough
  // to keep the count down. The lower bound proves that the spy sees the look-ups at all.
  test('limits the number of zones that it makes the platform look up', () => {
    const lookUps = vi.spyOn(Intl, 'DateTimeFormat');
    const declared = Array.from({ length: 5000 }, (_, i) => [
      ...['BEGIN:VTIMEZONE', `TZID:/${i}/Asia/Tokyo`, 'BEGIN:STANDARD', 'DTSTART:16010101T000000'],
      ...['END:STANDARD', 'END:VTIMEZONE'],
    ]);
    read(...declared.flat());
    const count = lookUps.mock.calls.length;
    lookUps.mockRestore();
    expect(count).toBeGreaterThan(0);
    expect(count).toBeLessThan(declared.length);
  });
});

describe('a record', () => {
  // The ID is a running hash that starts at 1; each step multiplies by 31 and adds a value. For
  // the UID abc that is 31 + 96354 = 96385, and an occurrence at 1000 makes it 96385 * 31 + 1000 =
  // 2988935. An empty UID counts as none, so title, dates and rule are used instead. With nothing
  // at all, three steps that add zero leave 31 * 31 * 31 = 29791.
  test.each([
    ['its UID', 'abc', null, null, '96385'],
    ['its UID and occurrence', 'abc', null, 1000, '2988935'],
    ['nothing', null, null, null, '29791'],
    ['title, dates and rule', '', 't', -1000, String(((31n + 116n) * 31n - 1000n) * 961n + 114n)],
  ])('gets an ID from %s', (_, uid, title, instant, id) => {
    const date = instant === null ? null : new OVCalendar(instant);
    expect(CalendarEvent.generateObjectId(uid, title && 'r', date, title, date, null)).toBe(id);
  });

  // Months are printed from 0, so the epoch shows as 1970-0-1, at one o'clock because Berlin was
  // an hour ahead of UTC.
  test('can be printed', () => {
    const record = Object.assign(new CalendarEvent(), { uid: '1', exDates: [new OVCalendar(0), new OVCalendar(0)] });
    const date = 'Calendar(1970-0-1 1:0:0, 0, Europe/Berlin)';
    expect(String(record)).toBe(
      'CalendarEvent(uid=1, title=, content=null, dueStart=null, dueEnd=null, isAllDay=false, sequence=-1001, ' +
        `repeatFlag=null, repeatFirstDate=null, timeZone=null, exDates=[${date}, ${date}], location=null, ` +
        'reminders=null, recurrenceId=null)',
    );
  });
});
