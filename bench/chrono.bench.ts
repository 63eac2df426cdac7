/*
 * Compares the date and time classes under `#chrono` with plain arithmetic, a direct getter or the
 * platform's `Date` and `Intl`. The dates and times that the loops read again and again are built
 * before the timing. Both loops of a pair take the same number of steps, so their ratio is the
 * relative cost per step.
 */
import { CalendarUnit } from '#chrono/CalendarUnit.ts';
import { ClockUnit } from '#chrono/ClockUnit.ts';
import { IndianCalendar } from '#chrono/calendar/IndianCalendar.ts';
import { EpochDays } from '#chrono/engine/EpochDays.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { PlainTime } from '#chrono/PlainTime.ts';
import { dateOf, dayIn, dayOf, monthIn, yearIn } from '#core/gregorian.ts';
import { compare } from './measure.ts';

const TIMES = 1_000_000;
/**
 * The length is a power of two, so that `i & 1023` wraps the index: 1,024 gives 0 again. Steps of
 * 31 days spread the dates over some 86 years.
 */
const dates = Array.from({ length: 1024 }, (_, i) => PlainDate.of(i * 31, EpochDays.UTC));
const { DAY_OF_MONTH } = PlainDate;
const { MONTHS } = CalendarUnit;
const { MINUTES } = ClockUnit;

/** Every loop adds to this, so that the optimiser can't remove its work. */
let sum = 0;

compare(
  '1,000,000 day numbers to a date and back',
  () => {
    for (let day = 0; day < TIMES; day++) sum += PlainDate.of(day, EpochDays.UTC).daysSinceUTC;
  },
  'bare arithmetic',
  () => {
    for (let day = 0; day < TIMES; day++) {
      const date = dateOf(day);
      sum += dayOf(yearIn(date), monthIn(date), dayIn(date));
    }
  },
);
compare(
  '1,000,000 element lookups through the engine',
  () => {
    for (let i = 0; i < TIMES; i++) sum += (dates[i & 1023] as PlainDate).get(DAY_OF_MONTH);
  },
  'a getter',
  () => {
    for (let i = 0; i < TIMES; i++) sum += (dates[i & 1023] as PlainDate).getDayOfMonth();
  },
);
compare(
  '1,000,000 dates a month later',
  () => {
    for (let i = 0; i < TIMES; i++) sum += (dates[i & 1023] as PlainDate).plus(1, MONTHS).getMonth();
  },
  'the platform',
  () => {
    for (let i = 0; i < TIMES; i++) sum += new Date(2000, i & 7, 15).getMonth();
  },
);

/**
 * The pair of remainders repeats after 120 entries, so the array holds 120 different times.
 */
const times = Array.from({ length: 1024 }, (_, i) => PlainTime.of(i % 24, i % 60));
compare(
  '1,000,000 times 90 minutes later',
  () => {
    for (let i = 0; i < TIMES; i++) sum += (times[i & 1023] as PlainTime).plus(90, MINUTES).getMinute();
  },
  'the platform',
  () => {
    // 5,400,000 ms are the same 90 minutes.
    for (let i = 0; i < TIMES; i++) sum += new Date(i * 60_000 + 5_400_000).getUTCMinutes();
  },
);

/**
 * Made outside the loop, since creating a formatter costs far more than using it. With UTC, each
 * multiple of 86,400,000 ms falls on a day of its own.
 */
const indian = new Intl.DateTimeFormat('en-u-ca-indian', { timeZone: 'UTC' });
compare(
  '100,000 conversions to the Indian calendar',
  () => {
    for (let i = 0; i < TIMES / 10; i++) sum += (dates[i & 1023] as PlainDate).transform(IndianCalendar).year;
  },
  'by the platform',
  () => {
    for (let i = 0; i < TIMES / 10; i++) sum += indian.formatToParts(i * 86_400_000).length;
  },
);
if (!Number.isFinite(sum)) throw new Error('A result was not a finite number.');
