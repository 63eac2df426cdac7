/*
 * Measures how fast iCalendar texts become date values and how fast a daily rule yields its dates.
 * Each reader runs over the same list of compact day strings, with `Date.parse` over the
 * hyphenated forms as the baseline. All loops add to `sum`, which the last line checks.
 */
import { DateTime, ICalDate } from '../common/net/pellago/icalendar/model/dateValues.ts';
import { ICalTimeZone } from '../common/net/pellago/icalendar/model/ICalTimeZone.ts';
import { Recur } from '../common/net/pellago/icalendar/model/Recur.ts';
import { installHost } from '../pages/main/host/index.ts';
import { compare } from './measure.ts';

const TIMES = 100_000;
installHost({ timeZone: 'Europe/Berlin' });
const newYork = ICalTimeZone.getTimeZone('America/New_York');
let sum = 0;
/**
 * Steps of 40,000,000 ms are a little over 11 hours, so each day comes up two or three times and
 * the list runs from 1970 into 2096.
 */
const days = Array.from({ length: TIMES }, (_, i) => new Date(i * 40_000_000).toISOString().slice(0, 10));
const written = days.map((day) => day.replaceAll('-', ''));
const platform = () => {
  for (const day of days) sum += Date.parse(`${day}T09:30:00Z`);
};

for (const [what, read] of [
  ['times in UTC', (day: string) => new DateTime(`${day}T093000Z`)],
  ['times in a zone', (day: string) => new DateTime(`${day}T093000`, newYork)],
  ['dates', (day: string) => new ICalDate(day)],
] as const) {
  const run = () => {
    for (const day of written) sum += read(day).day;
  };
  compare(`100,000 ${what} parsed`, run, 'by Date.parse', platform);
}

const seed = new DateTime('19900101T093000', newYork);
const [start, end] = [new DateTime('20240101T000000Z'), new DateTime('20320101T000000Z')];
const rule = new Recur('FREQ=DAILY');
compare(
  'eight years of a daily rule that began in 1990',
  () => (sum += rule.getDates(seed, start, end, null).size()),
  'parsing as many zoned times',
  () => {
    // 1 January 2024 to 1 January 2032 is 8 × 365 + 2 = 2,922 days, so the baseline parses about
    // as many times as the rule yields.
    for (const day of written.slice(0, 2922)) sum += new DateTime(`${day}T093000`, newYork).day;
  },
);
if (Number.isNaN(sum)) throw new Error('nothing was measured');
