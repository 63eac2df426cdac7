import { beforeAll, expect, test } from 'vitest';
import { DateIteratorFactory } from '#ical/compat/javautil/DateIteratorFactory.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { expand, type Rule, textOf, textOfTime } from './expander.ts';
import { randomRule, upTo } from './randomRules.ts';

const DAY = 86_400;
beforeAll(() => installHost({ timeZone: 'Asia/Shanghai' }));

/** What the clocks of a zone show at a time, on the platform's own calendar. All times are seconds since 1970. */
function clockIn(zone: string): (utc: number) => number {
  const format = new Intl.DateTimeFormat('sv', { timeZone: zone, dateStyle: 'short', timeStyle: 'medium' });
  return (utc) => Date.parse(`${format.format(utc * 1000).replace(' ', 'T')}Z`) / 1000;
}

/** The first time at which the clocks show this; one that they skip comes as much later as they were put forward. */
function timeAt(local: number, clock: (utc: number) => number): number {
  const [before = 0, after = 0] = [local - DAY, local + DAY].map((utc) => local - (clock(utc) - utc));
  return clock(before) === local || clock(after) !== local ? before : after;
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
])('in %s, where clocks may change on %s, dates keep their time of day', (zone, date) => {
  const clock = clockIn(zone);
  const change = Date.parse(date) / 1000;
  for (let i = 0; i < 60; i++) {
    const freq = (['HOURLY', 'DAILY', 'WEEKLY', 'MONTHLY', 'YEARLY'] as const)[i % 5] as Rule['FREQ'];
    const rule = randomRule(freq, freq === 'HOURLY');
    let start = change + upTo(3 * DAY) - 2 * DAY;
    if (upTo(3) === 0) start -= start % DAY;
    const end = start + (freq === 'HOURLY' ? 40 : 1500) * DAY;
    const hasTimes = start % DAY !== 0 || freq === 'HOURLY' || /BY(HOUR|MINUTE|SECOND)/.test(textOf(rule));
    const utc = (local: number) => (hasTimes ? timeAt(local, clock) : local);

    let dates = [...new Set(expand(rule, start, end).map(utc))];
    const count = upTo(2) * upTo(Math.min(dates.length, 50));
    const until = start + upTo(end - start - DAY);
    dates = count > 0 ? dates.slice(0, count) : dates.filter((time) => time <= until);
    const text = `${textOf(rule)};${count > 0 ? `COUNT=${count}` : `UNTIL=${textOfTime(until)}Z`}`;
    // The start is a date of every set.
    dates = [...new Set([utc(start), ...dates])];

    const times = [0, change + upTo(DAY), start + upTo(end - start)];
    for (const from of times.flatMap((time) => [time, time - (time % DAY)])) {
      const iterator = DateIteratorFactory.createDateIterator(text, calendar(start), zone, true);
      iterator.advanceTo(calendar(from));
      const drawn: string[] = [];
      while (drawn.length < 50 && iterator.hasNext()) drawn.push(textOfTime(iterator.next().getTimeInMillis() / 1000));
      const wanted = dates.filter((time) => time >= from).map(textOfTime);
      expect(drawn, `${text} from ${textOfTime(start)} on, by ${textOfTime(from)}`).toEqual(wanted.slice(0, 50));
    }
  }
});
