import { dateOf, dayIn, dayOf, lengthOfMonth, monthIn, yearIn } from '../common/com/orvane/core/gregorian.ts';
import { DateIteratorFactory } from '../common/com/orvane/ical/compat/javautil/DateIteratorFactory.ts';
import { OVCalendar } from '../common/com/orvane/task/OVCalendar.ts';
import { installHost } from '../pages/main/host/index.ts';
import { compare } from './measure.ts';

const UTC = 'Etc/UTC';
/** As many as the calculator of due dates may draw for a task. */
const DATES = 3000;
const TASKS = 20;
installHost({ timeZone: 'Europe/Berlin' });

const at = (year: number, month: number, day: number) => new OVCalendar(year, month - 1, day, 9, 30, 0, 0, UTC);
let sum = 0;

/** The rule is read anew for each task. */
function draw(rule: string, start: OVCalendar, count: number, from?: OVCalendar) {
  const dates = DateIteratorFactory.createDateIterator(rule, start, UTC, true);
  if (from) dates.advanceTo(from);
  for (let i = 0; i < count && dates.hasNext(); i++) sum += dates.next().day;
}

/** The same dates by plain day arithmetic. */
function step(next: (i: number) => number) {
  for (let i = 0; i < DATES; i++) {
    const date = dateOf(next(i));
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
  repeat(() => draw('RRULE:FREQ=DAILY', at(2024, 1, 1), DATES)),
  'day arithmetic',
  repeat(() => step((i) => start + i)),
);

/** The first weekday (0 = Sunday) of a month from a day on. */
const weekdayFrom = (day: number, weekday: number) => day + ((((weekday - day - 4) % 7) + 7) % 7);
compare(
  `${TASKS} times ${DATES} dates of a rule for second Tuesdays`,
  repeat(() => draw('RRULE:FREQ=MONTHLY;BYDAY=2TU', at(2024, 1, 9), DATES)),
  'day arithmetic',
  repeat(() => step((i) => weekdayFrom(dayOf(2024 + Math.floor(i / 12), (i % 12) + 1, 8), 2))),
);
compare(
  `${TASKS} times ${DATES} dates of a rule for the last working day of a year`,
  repeat(() => draw('RRULE:FREQ=YEARLY;BYDAY=MO,TU,WE,TH,FR;BYSETPOS=-1', at(2024, 12, 31), DATES)),
  'day arithmetic',
  repeat(() =>
    step((i) => {
      let day = dayOf(2024 + i, 12, lengthOfMonth(2024, 12));
      while ((day + 4) % 7 === 0 || (day + 4) % 7 === 6) day--;
      return day;
    }),
  ),
);
compare(
  '10000 first dates from 2025 on of a daily rule of 1990',
  repeat(() => draw('RRULE:FREQ=DAILY', at(1990, 1, 1), 1, at(2025, 6, 1)), 10_000),
  'of one of 2025',
  repeat(() => draw('RRULE:FREQ=DAILY', at(2025, 1, 1), 1, at(2025, 6, 1)), 10_000),
);
if (Number.isNaN(sum)) throw new Error('nothing was measured');
