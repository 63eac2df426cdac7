/*
 * Checks the recurrence iterators in two ways: against date lists from the iCalendar standard, and
 * against `expand`, which tests every candidate time of random rules. `take` turns iterator output
 * into text, and dates are compared as text throughout. For random rules this works because all
 * dates of one rule share a format, either YYYYMMDD or YYYYMMDDTHHMMSS, in which alphabetical
 * order is chronological order.
 */
import { beforeAll, expect, test } from 'vitest';
import type { RecurrenceIterator } from '#ical/iter/RecurrenceIterator.ts';
import { RecurrenceIteratorFactory } from '#ical/iter/RecurrenceIteratorFactory.ts';
import { IcalParseUtil } from '#ical/values/IcalParseUtil.ts';
import { RRule } from '#ical/values/RRule.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { expand, formatRule, formatTime } from './expander.ts';
import { randomRule, upTo } from './randomRules.ts';

beforeAll(() => installHost({ timeZone: 'Etc/UTC' }));

const parseDate = (text: string) => IcalParseUtil.parseDateValue(text);

/**
 * Collects dates before `end`, at most `limit` of them. The first date at or past `end` is
 * consumed but not returned, so the iterator has lost a date after that.
 */
function take(dates: RecurrenceIterator, end: string, limit: number): string[] {
  const taken: string[] = [];
  while (taken.length < limit && dates.hasNext()) {
    const date = String(dates.next());
    if (date >= end) break;
    taken.push(date);
  }
  return taken;
}

/** Examples from RFC 5545, section 3.8.5.3. */
test.each([
  ['19970902', 'DAILY;INTERVAL=10;COUNT=5', '19970902 19970912 19970922 19971002 19971012'],
  ['19970901', 'WEEKLY;INTERVAL=2;WKST=SU;BYDAY=MO,WE,FR', '19970901 19970903 19970905 19970915 19970917'],
  ['19970905', 'MONTHLY;COUNT=10;BYDAY=1FR', '19970905 19971003 19971107 19971205 19980102'],
  ['19970907', 'MONTHLY;INTERVAL=2;BYDAY=1SU,-1SU', '19970907 19970928 19971102 19971130 19980104'],
  ['19970922', 'MONTHLY;BYDAY=-2MO', '19970922 19971020 19971117 19971222 19980119'],
  ['19970928', 'MONTHLY;BYMONTHDAY=-3', '19970928 19971029 19971128 19971229 19980129'],
  ['19970930', 'MONTHLY;BYMONTHDAY=1,-1', '19970930 19971001 19971031 19971101 19971130'],
  ['19970915', 'MONTHLY;INTERVAL=18;BYMONTHDAY=10,11,12,13,14,15', '19970915 19990310 19990311 19990312 19990313'],
  ['19970923', 'MONTHLY;INTERVAL=2;BYDAY=TU', '19970923 19970930 19971104 19971111 19971118'],
  ['19970310', 'YEARLY;INTERVAL=2;BYMONTH=1,2,3', '19970310 19990110 19990210 19990310 20010110'],
  ['19970101', 'YEARLY;INTERVAL=3;BYYEARDAY=1,100,200', '19970101 19970410 19970719 20000101 20000409'],
  ['19970519', 'YEARLY;BYDAY=20MO;COUNT=3', '19970519 19980518 19990517'],
  ['19970512', 'YEARLY;BYWEEKNO=20;BYDAY=MO;COUNT=3', '19970512 19980511 19990517'],
  ['19970313', 'YEARLY;BYMONTH=3;BYDAY=TH', '19970313 19970320 19970327 19980305 19980312'],
  ['19970902', 'MONTHLY;BYDAY=FR;BYMONTHDAY=13', '19980213 19980313 19981113 19990813 20001013'],
  ['19970913', 'MONTHLY;BYDAY=SA;BYMONTHDAY=7,8,9,10,11,12,13', '19970913 19971011 19971108 19971213 19980110'],
  ['19961105', 'YEARLY;INTERVAL=4;BYMONTH=11;BYDAY=TU;BYMONTHDAY=2,3,4,5,6,7,8;COUNT=3', '19961105 20001107 20041102'],
  ['19970904', 'MONTHLY;COUNT=3;BYDAY=TU,WE,TH;BYSETPOS=3', '19970904 19971007 19971106'],
  ['19970929', 'MONTHLY;BYDAY=MO,TU,WE,TH,FR;BYSETPOS=-2', '19970929 19971030 19971127 19971230 19980129'],
  ['19970805', 'WEEKLY;INTERVAL=2;COUNT=4;BYDAY=TU,SU;WKST=MO', '19970805 19970810 19970819 19970824'],
  ['19970805', 'WEEKLY;INTERVAL=2;COUNT=4;BYDAY=TU,SU;WKST=SU', '19970805 19970817 19970819 19970831'],
  ['20070115', 'MONTHLY;BYMONTHDAY=15,30;COUNT=5', '20070115 20070130 20070215 20070315 20070330'],
  ['19970902T090000', 'MINUTELY;INTERVAL=90;COUNT=3', '19970902T090000 19970902T103000 19970902T120000'],
  ['19970902T164000', 'MINUTELY;INTERVAL=20;BYHOUR=9,16;COUNT=3', '19970902T164000 19970903T090000 19970903T092000'],
])('starting on %s, %s yields the dates in the RFC', (start, text, dates) => {
  const rule = RecurrenceIteratorFactory.createRecurrenceIterator(
    new RRule(`RRULE:FREQ=${text}`),
    parseDate(start),
    null,
  );
  // The expected dates begin with 1 or 2, so the end "3" doesn't cut them off; the limit of five
  // or the rule's COUNT does.
  expect(take(rule, '3', 5).join(' ')).toBe(dates);
});

// The span in days grows with the period because the brute force visits every candidate. 0.1 days
// are 8,640 seconds, while 5,000 days cover over 13 years, enough for several steps of a yearly
// rule with an INTERVAL of 4.
test.each([
  ['SECONDLY', 0.1],
  ['MINUTELY', 4],
  ['HOURLY', 200],
  ['DAILY', 1000],
  ['WEEKLY', 2000],
  ['MONTHLY', 3000],
  ['YEARLY', 5000],
] as const)('random %s rules match the brute-force expansion, with and without advanceTo', (freq, days) => {
  for (let i = 0; i < 100; i++) {
    const isSubDaily = days < 1000;
    const rule = randomRule(freq, isSubDaily);
    const text = formatRule(rule);
    // `Date.UTC` carries any excess over: month 23 is December 2024, and day 31 of a 30-day month
    // is the first of the next.
    let start = Date.UTC(2023, upTo(24), 1 + upTo(31), upTo(24), upTo(60), upTo(60)) / 1000;
    // With an all-day start, BYHOUR, BYMINUTE and BYSECOND are ignored.
    const isAllDay = !isSubDaily && upTo(3) === 0;
    const format = (time: number) => (isAllDay ? formatTime(time).slice(0, 8) : formatTime(time));
    if (isAllDay) {
      start -= start % 86_400;
      // `text` was formatted earlier and still has these parts, so the iterator must ignore them,
      // while `expand` gets a rule without them.
      Object.assign(rule, { BYHOUR: [], BYMINUTE: [], BYSECOND: [] });
    }
    const end = start + days * 86_400;
    const expected = expand(rule, start, end).map(format);
    // Iterators only move forward, so each check needs a new one.
    const expansion = () =>
      RecurrenceIteratorFactory.createRecurrenceIterator(new RRule(text), parseDate(format(start)), null);
    // Random rules have neither COUNT nor UNTIL, so the iterator may run on beyond the expanded
    // range; `format(end)` cuts it off there.
    expect(take(expansion(), format(end), 100), `${text} from ${format(start)}`).toEqual(expected.slice(0, 100));

    const later = format(start + upTo(end - start));
    const advanced = expansion();
    advanced.advanceTo(parseDate(later));
    // The filter has to run before the slice, since `later` may lie beyond the first 100 dates.
    const rest = expected.filter((date) => date >= later).slice(0, 100);
    expect(take(advanced, format(end), 100), `${text} from ${format(start)}, advanced to ${later}`).toEqual(rest);
  }
});
