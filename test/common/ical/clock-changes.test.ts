/*
 * Compares the recurrence iterator with a brute-force expansion around clock changes. Each random
 * rule is expanded in local time, as if clocks never changed, and only then converted to UTC, so
 * the iterator has to keep the local time of day to match. The expected dates are limited by COUNT
 * or UNTIL, joined by the start, and checked from several targets passed to `advanceTo`.
 */
import { beforeAll, expect, test } from 'vitest';
import { DateIteratorFactory } from '#ical/compat/javautil/DateIteratorFactory.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { expand, formatRule, formatTime, type Rule } from './expander.ts';
import { randomRule, upTo } from './randomRules.ts';

const DAY = 86_400;
beforeAll(() => installHost({ timeZone: 'Asia/Shanghai' }));

/** Returns a function that converts UTC to local time in the zone, using `Intl`. All times are in epoch seconds. */
function localTimeConverter(zone: string): (utc: number) => number {
  // The Swedish locale prints "2024-03-31 01:30:00", which becomes an ISO time once the space is a
  // "T".
  const format = new Intl.DateTimeFormat('sv', { timeZone: zone, dateStyle: 'short', timeStyle: 'medium' });
  return (utc) => Date.parse(`${format.format(utc * 1000).replace(' ', 'T')}Z`) / 1000;
}

/**
 * Converts local time to UTC. An ambiguous time takes the earlier instant; one in a DST gap moves forward by the gap.
 */
function localToUtc(local: number, toLocal: (utc: number) => number): number {
  // Tries the offsets in force a day earlier and a day later. For 02:30 in Berlin on 2024-03-31
  // these give 01:30 and 00:30 UTC. Neither converts back to 02:30, so the first is kept, which is
  // 03:30 local time.
  const [before = 0, after = 0] = [local - DAY, local + DAY].map((utc) => local - (toLocal(utc) - utc));
  return toLocal(before) === local || toLocal(after) !== local ? before : after;
}

function calendar(time: number): OVCalendar {
  const at = new Date(time * 1000);
  const [hour, minute, second] = [at.getUTCHours(), at.getUTCMinutes(), at.getUTCSeconds()];
  return new OVCalendar(at.getUTCFullYear(), at.getUTCMonth(), at.getUTCDate(), hour, minute, second, 0, 'Etc/UTC');
}

test.each([
  ['Europe/Berlin', '2024-03-31'],
  ['Europe/Berlin', '2024-10-27'],
  ['America/New_York', '2024-03-10'],
  ['America/New_York', '2024-11-03'],
  ['America/Sao_Paulo', '2018-11-04'],
  ['Asia/Beirut', '2024-03-31'],
  ['Asia/Kolkata', '2024-01-01'],
])('occurrences in %s keep their local time across any DST change on %s', (zone, date) => {
  const toLocal = localTimeConverter(zone);
  const change = Date.parse(date) / 1000;
  for (let i = 0; i < 60; i++) {
    const freq = (['HOURLY', 'DAILY', 'WEEKLY', 'MONTHLY', 'YEARLY'] as const)[i % 5] as Rule['FREQ'];
    const rule = randomRule(freq, freq === 'HOURLY');
    let start = change + upTo(3 * DAY) - 2 * DAY;
    if (upTo(3) === 0) start -= start % DAY;
    const end = start + (freq === 'HOURLY' ? 40 : 1500) * DAY;
    // A midnight start means an all-day recurrence, whose dates aren't converted, unless the rule
    // works with hours, minutes or seconds.
    const hasTimes = start % DAY !== 0 || freq === 'HOURLY' || /BY(HOUR|MINUTE|SECOND)/.test(formatRule(rule));
    const utc = (local: number) => (hasTimes ? localToUtc(local, toLocal) : local);

    // Two local times can become one instant: around Berlin's gap, 02:30 and 03:30 are both 01:30
    // UTC.
    let dates = [...new Set(expand(rule, start, end).map(utc))];
    // Zero selects UNTIL. Otherwise the count stays below the number of expanded dates, so the
    // rule can't need dates beyond `end`.
    const count = upTo(2) * upTo(Math.min(dates.length, 50));
    const until = start + upTo(end - start - DAY);
    dates = count > 0 ? dates.slice(0, count) : dates.filter((time) => time <= until);
    const text = `${formatRule(rule)};${count > 0 ? `COUNT=${count}` : `UNTIL=${formatTime(until)}Z`}`;
    // A recurrence set always includes its start.
    dates = [...new Set([utc(start), ...dates])];

    const times = [0, change + upTo(DAY), start + upTo(end - start)];
    for (const from of times.flatMap((time) => [time, time - (time % DAY)])) {
      const iterator = DateIteratorFactory.createDateIterator(text, calendar(start), zone, true);
      iterator.advanceTo(calendar(from));
      const actual: string[] = [];
      while (actual.length < 50 && iterator.hasNext())
        actual.push(formatTime(iterator.next().getTimeInMillis() / 1000));
      const expected = dates.filter((time) => time >= from).map(formatTime);
      expect(actual, `${text} from ${formatTime(start)} on, by ${formatTime(from)}`).toEqual(expected.slice(0, 50));
    }
  }
});
