/*
 * Compares the recurrence iterator with plain day arithmetic that yields the same dates. Both
 * sides add day numbers to `sum`, which keeps their results in use and feeds the final check. The
 * last comparison has no arithmetic baseline: it sets a distant series start against a near one.
 */
import { dateOf, dayIn, dayOf, lengthOfMonth, monthIn, yearIn } from '../common/com/orvane/core/gregorian.ts';
import { DateIteratorFactory } from '../common/com/orvane/ical/compat/javautil/DateIteratorFactory.ts';
import { OVCalendar } from '../common/com/orvane/task/OVCalendar.ts';
import { installHost } from '../pages/main/host/index.ts';
import { compare } from './measure.ts';

const UTC = 'Etc/UTC';
/** The most dates that the due-date calculator takes from one rule. */
const DATES = 3000;
const TASKS = 20;
installHost({ timeZone: 'Europe/Berlin' });

/**
 * Takes months from 1, while OVCalendar counts them from 0.
 */
const at = (year: number, month: number, day: number) => new OVCalendar(year, month - 1, day, 9, 30, 0, 0, UTC);
let sum = 0;

/** Parses the rule on every call, as happens for each task. */
function iterate(rule: string, start: OVCalendar, count: number, from?: OVCalendar) {
  const dates = DateIteratorFactory.createDateIterator(rule, start, UTC, true);
  // Skipping comes before the loop, so `count` applies to dates from `from` onwards.
  if (from) dates.advanceTo(from);
  for (let i = 0; i < count && dates.hasNext(); i++) sum += dates.next().day;
}

/** The baseline: the same dates by plain day arithmetic. */
function step(next: (i: number) => number) {
  for (let i = 0; i < DATES; i++) {
    const date = dateOf(next(i));
    // Builds an OVCalendar per date here too, so the baseline also pays for creating its results.
    sum += at(yearIn(date), monthIn(date), dayIn(date)).day;
  }
}

const repeat =
  (run: () => void, times = TASKS) =>
  () => {
    for (let i = 0; i < times; i++) run();
  };

const start = dayOf(2024, 1, 1);
compare(
  `${TASKS} times ${DATES} dates of a daily rule`,
  repeat(() => iterate('RRULE:FREQ=DAILY', at(2024, 1, 1), DATES)),
  'day arithmetic',
  repeat(() => step((i) => start + i)),
);

/** The first day with the given weekday (0 = Sunday) on or after a day number. */
const weekdayFrom = (day: number, weekday: number) => day + ((((weekday - day - 4) % 7) + 7) % 7);
// A second Tuesday falls on the 8th to the 14th, so the baseline looks for the first Tuesday from
// the 8th. For January 2024 that is the 9th, the start of the rule.
compare(
  `${TASKS} times ${DATES} dates of a rule for second Tuesdays`,
  repeat(() => iterate('RRULE:FREQ=MONTHLY;BYDAY=2TU', at(2024, 1, 9), DATES)),
  'day arithmetic',
  repeat(() => step((i) => weekdayFrom(dayOf(2024 + Math.floor(i / 12), (i % 12) + 1, 8), 2))),
);
compare(
  `${TASKS} times ${DATES} dates of a rule for the last working day of a year`,
  repeat(() => iterate('RRULE:FREQ=YEARLY;BYDAY=MO,TU,WE,TH,FR;BYSETPOS=-1', at(2024, 12, 31), DATES)),
  'day arithmetic',
  repeat(() =>
    step((i) => {
      // December has 31 days in any year, so the fixed 2024 is enough.
      let day = dayOf(2024 + i, 12, lengthOfMonth(2024, 12));
      // Day 0 is a Thursday, so adding 4 makes 0 Sunday and 6 Saturday. With i = 4, 31 December
      // 2028 is a Sunday and the loop goes back two days to Friday the 29th.
      while ((day + 4) % 7 === 0 || (day + 4) % 7 === 6) day--;
      return day;
    }),
  ),
);
// Both sides return one date, but the older series has 12,935 days before it and the newer one
// 151. A cost that grows with skipped days shows up in this ratio.
compare(
  '10,000 times the next date in 2025 of a daily rule that began in 1990',
  repeat(() => iterate('RRULE:FREQ=DAILY', at(1990, 1, 1), 1, at(2025, 6, 1)), 10_000),
  'of one that began in 2025',
  repeat(() => iterate('RRULE:FREQ=DAILY', at(2025, 1, 1), 1, at(2025, 6, 1)), 10_000),
);
if (Number.isNaN(sum)) throw new Error('nothing was measured');
