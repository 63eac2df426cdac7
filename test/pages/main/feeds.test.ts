/*
 * Checks how subscribed feeds are downloaded, parsed, stored and expanded, without a browser page.
 * A feed enters through `feeds.add`, is renewed by `feeds.refreshDue`, and is read back through
 * `march`, which turns the occurrences of one month into short strings. Downloads fall due by the
 * workspace's `clock`, so tests advance `clock.now` before they refresh, while the time spent on
 * expansion is simulated through `performance.now`. Opening a second workspace on the first one's
 * store acts as a restart, possibly in another time zone.
 */
import { createHash } from 'node:crypto';
import type { RequestListener } from 'node:http';
import { expect, test, vi } from 'vitest';
import { CalendarUtils } from '#icalendar/util/index.ts';
import { RecurrenceGenerator } from '#recurrence/index.ts';
import { MS_PER_DAY } from '../../../pages/main/dates/days.ts';
import { eventsBetween } from '../../../pages/main/feeds/events.ts';
import { feedName } from '../../../pages/main/feeds/Feeds.ts';
import type { Workspace } from '../../../pages/main/state/Workspace.ts';
import { calendarText, serveFeed } from './FeedServer.ts';
import { day, dayText, openWorkspace } from './openWorkspace.ts';

/**
 * Eight hours behind UTC, and seven from March 9, 2025, so late evenings here already belong to
 * the next day in UTC.
 */
const timeZone = 'America/Los_Angeles';

/** March 2025, as "title first..last" for all-day occurrences and with the UTC time for the others. */
async function march(workspace: Workspace): Promise<string[]> {
  const occurrences = await eventsBetween(workspace, day('2025-03-01'), day('2025-03-31'));
  return occurrences.map(({ event, isAllDay, start, firstDay, lastDay }) => {
    // The set merges equal first and last days, so a one-day event gives "03-31" and a longer one
    // "02-27..03-01". `slice(5)` drops the year.
    const days = [...new Set([firstDay, lastDay])].map((each) => dayText(each).slice(5)).join('..');
    // Days are the user's but times are UTC: an event at 06:00 UTC on April 1 reads "03-31 06:00",
    // as it is 23:00 on March 31 for the user. `trim` removes the gaps left by an empty title or
    // time.
    return [event.title, days, isAllDay ? '' : new Date(start).toISOString().slice(11, 16)].join(' ').trim();
  });
}

// Each row gives a description, the events and the strings expected from `march`. An all-day event
// until 20250301 ends on February 28 and is absent, while one until 20250302 includes March 1. A
// timed event that ends at 08:00 UTC on March 1 ends at the user's midnight and is absent too, but
// one minute more brings it into March. The Berlin series stays at 18:00 local time, so its UTC
// time changes from 17:00 to 16:00 on March 30, when summer time begins there.
test.each([
  [
    'all-day events, whose end is exclusive',
    [
      'DTSTART;VALUE=DATE:20250227 | DTEND;VALUE=DATE:20250301',
      'DTSTART;VALUE=DATE:20250227 | DTEND;VALUE=DATE:20250302',
      'DTSTART;VALUE=DATE:20250331',
      'DTSTART;VALUE=DATE:20250401',
    ],
    ['02-27..03-01', '03-31'],
  ],
  [
    'timed events on the user’s days, without the day at whose midnight they end',
    [
      'DTSTART:20250401T060000Z | DTEND:20250401T070000Z',
      'DTSTART:20250401T070000Z',
      'DTSTART:20250301T070000Z | DTEND:20250301T080000Z',
      'DTSTART:20250301T070000Z | DTEND:20250301T080100Z',
      'SUMMARY:Without a date',
    ],
    ['02-28..03-01 07:00', '03-31 06:00'],
  ],
  [
    'a series in the zone of its start, not the feed’s',
    ['DTSTART;TZID=Europe/Berlin:20250105T180000 | RRULE:FREQ=WEEKLY;INTERVAL=2'],
    ['03-02 17:00', '03-16 17:00', '03-30 16:00'],
  ],
  [
    'a series in UTC',
    ['DTSTART:20250102T180000Z | RRULE:FREQ=MONTHLY;BYMONTHDAY=2,20'],
    ['03-02 18:00', '03-20 18:00'],
  ],
  [
    'repeats that begin before the window and reach into it',
    [
      'DTSTART;VALUE=DATE:20240226 | DTEND;VALUE=DATE:20240302 | RRULE:FREQ=YEARLY',
      'DTSTART:20240228T200000Z | DURATION:PT24H | RRULE:FREQ=YEARLY',
    ],
    ['02-26..03-02', '02-28..03-01 20:00'],
  ],
  [
    'a COUNT that exceptions use up, without the start from outside the window',
    ['DTSTART;VALUE=DATE:20250222 | RRULE:FREQ=WEEKLY;COUNT=4 | EXDATE;VALUE=DATE:20250308'],
    ['03-01', '03-15'],
  ],
  [
    'the first date once, also with COUNT=1 or off the rule, unless it is an exception',
    [
      'DTSTART;VALUE=DATE:20250303 | RRULE:FREQ=DAILY;COUNT=1',
      'DTSTART;VALUE=DATE:20250305 | RRULE:FREQ=WEEKLY;BYDAY=FR;COUNT=2',
      'DTSTART:20250310T010000Z | RRULE:FREQ=DAILY;COUNT=2 | EXDATE:20250310T010000Z',
    ],
    ['03-03', '03-05', '03-07', '03-10 01:00'],
  ],
  [
    'a moved occurrence once, although it quotes the rule',
    [
      'UID:a | DTSTART:20250303T170000Z | RRULE:FREQ=WEEKLY;COUNT=3',
      'UID:a | SUMMARY:Moved | RECURRENCE-ID:20250310T170000Z | DTSTART:20250311T180000Z | RRULE:FREQ=WEEKLY;COUNT=3',
    ],
    ['03-03 17:00', 'Moved 03-11 18:00', '03-17 17:00'],
  ],
  [
    'only the latest revision of a record',
    [
      'UID:a | SEQUENCE:2 | SUMMARY:New | DTSTART:20250304',
      'UID:a | SEQUENCE:1 | SUMMARY:Old | DTSTART:20250303',
      'SEQUENCE:1 | DTSTART:20250305',
      'SEQUENCE:2 | DTSTART:20250306',
    ],
    ['New 03-04', '03-05', '03-06'],
  ],
  [
    'a duplicated record once',
    [...Array(2).fill('UID:a | DTSTART:20250303'), 'UID:a | DTSTART:20250304', ...Array(2).fill('DTSTART:20250305')],
    ['03-03', '03-04', '03-05', '03-05'],
  ],
  [
    'a series on a late day of the month, whose COUNT isn’t used up by February',
    [
      'DTSTART:20250131 | RRULE:FREQ=MONTHLY;COUNT=2',
      'DTSTART:20250130T200000Z | RRULE:FREQ=MONTHLY;BYMONTHDAY=15,30;COUNT=4',
      'DTSTART:20250129T210000Z | RRULE:FREQ=MONTHLY;BYHOUR=20,21;COUNT=3',
    ],
    ['03-15 20:00', '03-29 20:00', '03-29 21:00', '03-30 20:00', '03-31'],
  ],
  [
    'nothing of a series on a day that February lacks',
    [
      'DTSTART:20241229 | DURATION:P2D | RRULE:FREQ=MONTHLY;INTERVAL=2',
      'DTSTART:20240229 | DURATION:P2D | RRULE:FREQ=YEARLY;BYMONTH=2;BYMONTHDAY=29',
    ],
    [],
  ],
  [
    'an event with a long description and an attached file',
    [
      `DTSTART:20250303 | DESCRIPTION:${'A line\\r\\n'.repeat(20_000)} | ATTACH;VALUE=BINARY:${'QUJD'.repeat(1_000_000)}`,
    ],
    ['03-03'],
  ],
  [
    'an absurdly long title shortened',
    [`SUMMARY:${'x'.repeat(5000)} | DTSTART:20250303`],
    [`${'x'.repeat(500)}… 03-03`],
  ],
])('a month shows %s', async (_, events, expected) => {
  const { workspace } = await openWorkspace({ timeZone });
  // The feed names a zone that is neither the user's nor that of any event, so using it by mistake
  // would shift the expected days or times.
  const { url } = await serveFeed(calendarText(events, 'X-WR-TIMEZONE:Asia/Tokyo'));
  expect(await workspace.feeds.add(url)).toBeNull();
  expect(await march(workspace)).toEqual(expected);
});

/**
 * The variants below derive from this text by replacing its title, its DTSTAMP or its end.
 */
const fair = calendarText(['SUMMARY:Fair | DTSTAMP:20250101T000000Z | DTSTART:20250310']);
const unavailable: RequestListener = (_, response) => response.writeHead(503).end();

// The last column is the failure expected both when adding and when refreshing. Cutting 40
// characters off `fair` removes its last two lines and most of the DTSTART line, of which "DTSTA"
// remains. The floods show that more than the number of events is limited: a single event with too
// many exceptions or escapes is refused as well, and so are events whose BEGIN follows a control
// character.
test.each([
  ['a web page', '<!doctype html><title>Sign in</title>', 'notCalendar'],
  ['an empty text', '', 'notCalendar'],
  ['a text cut off between events', fair.replace('END:VCALENDAR', ''), 'notCalendar'],
  ['a text cut off inside a line', fair.slice(0, -40), 'notCalendar'],
  ['a flood of events', calendarText(Array(150_000).fill('DTSTART:20250310')), 'tooManyEvents'],
  ['a flood of exceptions', calendarText([`EXDATE:${Array(250_000).fill('20250310')}`]), 'tooManyEvents'],
  [
    'a flood of folded exceptions',
    calendarText([`EXDATE:${Array(600_000).fill('20250310').join(',\r\n ')}`]),
    'tooManyEvents',
  ],
  [
    'a flood of hidden events',
    calendarText(Array(110_000).fill('')).replaceAll('BEGIN:VE', '\x01BEGIN:VE'),
    'tooManyEvents',
  ],
  ['a flood of escapes', calendarText([`SUMMARY:${'\\r'.repeat(2_500_000)}`]), 'tooManyEvents'],
  ['an error status', unavailable, 'serverError'],
])('%s isn’t added, and doesn’t replace the stored events', async (_, broken, failure) => {
  const { workspace, clock } = await openWorkspace();
  const { feeds } = workspace;
  const server = await serveFeed(broken);
  // A failed first download leaves no feed behind, so the same URL can be added again below.
  expect([await feeds.add(server.url), feeds.all.value]).toEqual([failure, []]);

  server.answer = fair;
  await feeds.add(server.url);
  server.answer = broken;
  // Without this step the refresh would request nothing, since adding the feed counts as its
  // download for the day.
  clock.now += MS_PER_DAY;
  await feeds.refreshDue();
  // The failure is recorded beside the feed, and the events from the last good download remain.
  expect([[...feeds.failures.value.values()], await march(workspace)]).toEqual([[failure], ['Fair 03-10']]);

  server.answer = fair.replace('Fair', 'Market');
  clock.now += MS_PER_DAY;
  await feeds.refreshDue();
  // A good download clears the failure and replaces the events, so a failure isn't final.
  expect([feeds.failures.value.size, await march(workspace)]).toEqual([0, ['Market 03-10']]);
});

test('a feed is downloaded at each start and once a day, and parsed only if it has changed', async () => {
  const server = await serveFeed(fair);
  const first = await openWorkspace();
  await first.workspace.feeds.add(server.url);
  await first.workspace.feeds.refreshDue();
  expect(server.requestCount).toBe(1);

  const parse = vi.spyOn(CalendarUtils, 'parseStringToCalendar');
  // Only the DTSTAMP differs from the stored text. The spy must stay unused, so a new stamp alone
  // doesn't count as a change.
  server.answer = fair.replace('DTSTAMP:202501', 'DTSTAMP:202502');
  const { workspace, clock } = await openWorkspace({ store: first.store });
  // This is read before any refresh, so the events come from the store.
  expect(await march(workspace)).toEqual(['Fair 03-10']);
  const requestsAfter = async (ms: number) => {
    clock.now += ms;
    // Two refreshes at once must lead to one request, as the counts below show.
    await Promise.all([workspace.feeds.refreshDue(), workspace.feeds.refreshDue()]);
    return server.requestCount;
  };
  // The count is 1 from the first workspace. The start adds one, a day less a millisecond adds
  // none, and the last millisecond completes the day and adds the third.
  expect([await requestsAfter(0), await requestsAfter(MS_PER_DAY - 1), await requestsAfter(1)]).toEqual([2, 2, 3]);
  expect(parse).not.toHaveBeenCalled();
});

test('an unreachable feed is tried again after five minutes, and one that the server refuses after a day', async () => {
  const { workspace, clock } = await openWorkspace();
  const server = await serveFeed(fair);
  await workspace.feeds.add(server.url);
  const requestsAfter = async (ms: number) => {
    clock.now += ms;
    await workspace.feeds.refreshDue();
    return server.requestCount;
  };
  // Closing the connection without an answer counts as an unreachable server, unlike the 503
  // below, which is an answer.
  server.answer = (request) => request.destroy();
  // The daily request fails, and 299,999 ms later the five minutes aren't over yet.
  expect([await requestsAfter(MS_PER_DAY), await requestsAfter(299_999)]).toEqual([2, 2]);
  server.answer = unavailable;
  // One more millisecond completes the 300,000 and allows the third request. It is answered with
  // 503, so another five minutes bring no fourth.
  expect([await requestsAfter(1), await requestsAfter(300_000)]).toEqual([3, 3]);
});

test('a feed that has exceeded its budget isn’t expanded again until its next refresh', async () => {
  const { workspace, clock } = await openWorkspace();
  const { feeds } = workspace;
  // A hundred series that repeat every second exceed the budget, while the single event added
  // after them needs no expansion and stays visible.
  const flood = Array(100).fill('DTSTART:20250310T120000Z | RRULE:FREQ=SECONDLY');
  const server = await serveFeed(calendarText([...flood, 'DTSTART:20250303']));
  await feeds.add(server.url);
  expect([await march(workspace), feeds.cutIds.value]).toEqual([['03-03'], [1]]);
  // The spy starts after the first expansion, so it sees only whether showing the same month again
  // repeats the work.
  const expand = vi.spyOn(RecurrenceGenerator.getInstance(), 'occurrenceDatesOfRecurrentObject');
  await march(workspace);
  expect(expand).not.toHaveBeenCalled();

  // The new text is small enough, so the refresh has to lift the cut and empty `cutIds`.
  server.answer = calendarText(['DTSTART:20250320 | RRULE:FREQ=WEEKLY']);
  clock.now += MS_PER_DAY;
  await feeds.refreshDue();
  expect([await march(workspace), feeds.cutIds.value]).toEqual([['03-20', '03-27'], []]);

  // The computer is busy for two seconds at a time.
  let time = 0;
  // Each reading of the time is two seconds after the previous one, so even a single weekly series
  // runs out of time.
  const clockSpy = vi.spyOn(performance, 'now').mockImplementation(() => (time += 2000));
  expect([await march(workspace), feeds.cutIds.value]).toEqual([[], [1]]);
  clockSpy.mockRestore();
  // The refresh below fails with 503 and brings no new events. The revision must change
  // nevertheless, because the series is allowed another expansion and whatever shows the month has
  // to read it again.
  const { value: revision } = workspace.revision;
  server.answer = unavailable;
  clock.now += MS_PER_DAY;
  await feeds.refreshDue();
  expect(workspace.revision.value).not.toBe(revision);
  expect([await march(workspace), feeds.cutIds.value]).toEqual([['03-20', '03-27'], []]);
});

test('while its server can’t be reached, a feed over its budget is expanded only once more', async () => {
  const { workspace, clock } = await openWorkspace();
  const { feeds } = workspace;
  const server = await serveFeed(calendarText(['DTSTART:20250320 | RRULE:FREQ=WEEKLY']));
  await feeds.add(server.url);
  const expand = vi.spyOn(RecurrenceGenerator.getInstance(), 'occurrenceDatesOfRecurrentObject');
  /** Shows the month after a refresh and returns the number of expansions. */
  const expansionsAfterRefresh = async () => {
    clock.now += MS_PER_DAY;
    await feeds.refreshDue();
    // Calls made before this point are dropped, so the result counts only the expansions made for
    // showing the month.
    expand.mockClear();
    await march(workspace);
    return expand.mock.calls.length;
  };
  let time = 0;
  const clockSpy = vi.spyOn(performance, 'now').mockImplementation(() => (time += 2000));
  // This uses up the budget for the first time, before any refresh.
  await march(workspace);
  server.answer = (request) => request.destroy();
  // The first failed refresh permits one more attempt, which exceeds the budget again. The
  // following ones permit none, although each comes a full day later.
  expect([await expansionsAfterRefresh(), await expansionsAfterRefresh(), await expansionsAfterRefresh()]).toEqual([
    1, 0, 0,
  ]);
  // An error status is still an answer from the server, so the feed gets another attempt.
  server.answer = unavailable;
  expect(await expansionsAfterRefresh()).toBe(1);
  clockSpy.mockRestore();
});

test('events that an older version has parsed are replaced, although the text is the same', async () => {
  const text = calendarText(['DTSTART:20250310']);
  const { url } = await serveFeed(text);
  const { workspace, store } = await openWorkspace({ timeZone });
  const digest = createHash('sha256').update(text).digest('hex');
  // The stored record has the plain hash of the very text that the server sends and the user's
  // current zone, but no events. "03-10" can therefore come only from parsing the text again.
  await store.call('addFeed', url, { name: '', digest, parsedInZone: timeZone, events: [] });
  // The feed went directly into the store after the workspace was opened, so it has to be loaded
  // before it can be refreshed.
  await workspace.feeds.load();
  await workspace.feeds.refreshDue();
  expect(await march(workspace)).toEqual(['03-10']);
});

test('in a new zone all-day events keep their days, and times without a zone follow the user', async () => {
  // The first event has dates only and loses March 4 to its exception. The second has a time but
  // neither a "Z" nor a TZID, so its instant depends on the user's zone.
  const events = [
    'DTSTART:20250303 | RRULE:FREQ=DAILY;COUNT=3 | EXDATE;VALUE=DATE:20250304',
    'DTSTART:20250310T120000',
  ];
  const { url } = await serveFeed(calendarText(events));
  const before = await openWorkspace({ timeZone: 'Asia/Tokyo' });
  await before.workspace.feeds.add(url);
  const { workspace } = await openWorkspace({ timeZone, store: before.store });
  // Before the refresh these are the events parsed in Tokyo. Only the all-day ones are compared,
  // as the timed one still follows the old zone.
  expect((await march(workspace)).slice(0, 2)).toEqual(['03-03', '03-05']);
  await workspace.feeds.refreshDue();
  // The text is unchanged, but the new zone requires a new parse. Noon on March 10 in Los Angeles
  // is 19:00 UTC.
  expect(await march(workspace)).toEqual(['03-03', '03-05', '03-10 19:00']);
});

test('a feed is added once, is named after its host if need be, and stays removed despite a running download', async () => {
  const { workspace, clock } = await openWorkspace();
  const { feeds } = workspace;
  // The header replaces the calendar's name, so the host has to serve as the feed's name.
  const server = await serveFeed(calendarText(['DTSTART:20250310'], 'METHOD:PUBLISH'));
  // Spaces around the URL are ignored when looking for a duplicate.
  expect([await feeds.add(server.url), await feeds.add(` ${server.url} `)]).toEqual([null, 'alreadyAdded']);
  expect(feeds.all.value.map(feedName)).toEqual([server.host]);

  server.answer = fair;
  clock.now += MS_PER_DAY;
  // The download starts first and the removal overtakes it. Its result must then neither bring the
  // feed back nor leave a failure for it.
  await Promise.all([feeds.refreshDue(), feeds.remove(feeds.all.value[0].id)]);
  expect([feeds.all.value, feeds.failures.value.size, await march(workspace)]).toEqual([[], 0, []]);
});
