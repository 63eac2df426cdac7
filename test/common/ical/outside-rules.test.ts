/*
 * Feeds random recurrence text, some of it malformed or extreme, to the date iterator and checks
 * only that iteration finishes and that dates never decrease. `line` builds one content line,
 * partly from the generators in `parts`, and the test joins up to three lines into one input. No
 * expected dates are computed, so the failure message carries the input that led to it.
 */
import { beforeAll, expect, test } from 'vitest';
import { DateIteratorFactory } from '#ical/compat/javautil/DateIteratorFactory.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { upTo } from './randomRules.ts';

beforeAll(() => installHost({ timeZone: 'Etc/UTC' }));

const pick = <T>(values: readonly T[]) => values[upTo(values.length)] as T;
/** Generates a joined list that is usually short but occasionally has 500 items. */
const many = (generate: () => unknown, separator = ',') =>
  Array.from({ length: upTo(8) === 0 ? 500 : 1 + upTo(4) }, generate).join(separator);
/**
 * 2,147,483,647 is the largest signed 32-bit integer, so adding to it would overflow in 32-bit
 * arithmetic.
 */
const number = () => pick([0, 1, 2, 7, 60, 61, 1440, 86_399, 99_999_999, 2_147_483_647, upTo(100_000)]);
const weekday = () => pick(['MO', 'SU', 'TH', '2TU', '-1FR', '53SA']);
const date = () =>
  `${pick(['0001', '2024', '9999', '2147483647'])}0${1 + upTo(9)}13${pick(['', 'T120000', 'T000000Z'])}`;

/**
 * Subtracting the bound gives purely negative values: `upTo(53) - 53` ranges from -53 to -1 and is
 * never 0.
 */
const parts: [string, () => unknown][] = [
  ['INTERVAL', number],
  ['COUNT', number],
  ['UNTIL', date],
  ['BYMONTH', () => many(() => 1 + upTo(12))],
  ['BYWEEKNO', () => many(() => upTo(53) - 53)],
  ['BYYEARDAY', () => many(() => 1 + upTo(366))],
  ['BYMONTHDAY', () => many(() => 1 + upTo(31))],
  ['BYDAY', () => many(weekday)],
  ['BYHOUR', () => many(() => upTo(24))],
  ['BYMINUTE', () => many(() => upTo(60))],
  ['BYSECOND', () => many(() => upTo(60))],
  ['BYSETPOS', () => many(() => upTo(366) - 366)],
];
const frequencies = ['SECONDLY', 'MINUTELY', 'HOURLY', 'DAILY', 'WEEKLY', 'MONTHLY', 'YEARLY'];

function line(): string {
  // Each part has a chance of one in five, so COUNT and UNTIL can occur together.
  const rule = parts.filter(() => upTo(5) === 0).map(([name, value]) => `;${name}=${value()}`);
  const short = `${pick(['D', 'W', 'MD', 'MP', 'YD', 'YM'])}${number()} ${many(() => pick(['MO', '1+', '2-', 'LD', '31']), ' ')}`;
  const content = upTo(6) === 0 ? short : `FREQ=${pick(frequencies)}${rule.join('')}`;
  const text =
    upTo(4) === 0 ? `${pick(['RDATE', 'EXDATE'])}:${many(date)}` : `${pick(['RRULE', 'RRULE', 'EXRULE'])}:${content}`;
  return upTo(12) === 0 ? text.replace(/[,;:]/, pick([' ', ';;', ',', '\r\n ', '\t', ''])) : text;
}

test('iterating over arbitrary rule text never hangs or goes backward', () => {
  for (let i = 0; i < 500; i++) {
    const text = Array.from({ length: 1 + upTo(3) }, line).join('\n');
    const start = new OVCalendar(pick([1, 1921, 2024]), upTo(12), 1 + upTo(28), pick([0, 9]), 0, 0, 0, 'Etc/UTC');
    const from = new OVCalendar(pick([2025, 9999]), upTo(12), 1 + upTo(28), 0, 0, 0, 0, 'Etc/UTC');
    const dates = DateIteratorFactory.createDateIterator(text, start, 'Etc/UTC', false);
    dates.advanceTo(from);
    // Starting from the target makes the test fail if even the first date precedes it. Equal times
    // pass.
    let last = from.getTimeInMillis();
    // The cap is needed because a rule without COUNT or UNTIL may never end.
    for (let count = 0; count <= 3000 && dates.hasNext(); count++) {
      const next = dates.next().getTimeInMillis();
      if (next < last) expect.fail(`${text} from ${start}, advanced to ${from}, goes back after ${count} dates`);
      last = next;
    }
  }
});
