/*
 * Measures how RecurrenceGenerator finds next dates for a mix of tasks, and how it lists one month
 * of a long series. The baseline for the first is the bare iterator on the Gregorian tasks alone;
 * for the second it is a series that began shortly before the window. A missing date turns `sum`
 * into NaN, which no later addition can undo, so the last line detects it.
 */
import { DateIteratorFactory } from '#ical/compat/javautil/DateIteratorFactory.ts';
import { RecurrenceGenerator } from '#recurrence/RecurrenceGenerator.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { installHost } from '../pages/main/host/index.ts';
import { compare } from './measure.ts';

const ZONE = 'Europe/Berlin';
const TASKS = 10_000;
const GREGORIAN_RULES = [
  'RRULE:FREQ=DAILY;INTERVAL=1',
  'RRULE:FREQ=DAILY;INTERVAL=3;COUNT=10',
  'RRULE:FREQ=DAILY;INTERVAL=1;OV_SKIP=HOLIDAY,WEEKEND',
  'RRULE:FREQ=WEEKLY;INTERVAL=1;BYDAY=MO,WE,FR',
  'RRULE:FREQ=WEEKLY;INTERVAL=2;UNTIL=20301231;BYDAY=TU',
  'RRULE:FREQ=MONTHLY;INTERVAL=1;BYMONTHDAY=15',
  'RRULE:FREQ=MONTHLY;INTERVAL=1;BYMONTHDAY=31',
  'RRULE:FREQ=MONTHLY;INTERVAL=1;BYDAY=2TU',
  'RRULE:FREQ=YEARLY;INTERVAL=1;BYMONTH=3;BYMONTHDAY=8',
];
const CALENDAR_RULES = [
  'LUNAR',
  'KOREAN',
  'VIETNAM',
  'HEBCAL',
  'HIJRI',
  'KUWAITI',
  'SAUDI',
  'PERSIAN',
  'SHAKA',
].flatMap((name) => [
  `${name}:FREQ=YEARLY;INTERVAL=1;BYMONTH=8;BYMONTHDAY=15`,
  `${name}:FREQ=MONTHLY;INTERVAL=1;BYMONTHDAY=1`,
]);

installHost({ timeZone: ZONE });
const generator = RecurrenceGenerator.getInstance();
const at = (year: number, month: number, day: number) => new OVCalendar(year, month - 1, day, 9, 30, 0, 0, ZONE);
let sum = 0;

/**
 * The nine Gregorian rules fill indexes 0 to 8 of every ten, and the missing tenth entry falls
 * through to a calendar rule: i = 9 takes the first, i = 19 the second. A tenth Gregorian rule
 * would leave no room for the others. Days stop at 27, so they exist in every month.
 */
const tasks = Array.from({ length: TASKS }, (_, i) => ({
  repeatFlag: (GREGORIAN_RULES[i % 10] ?? CALENDAR_RULES[Math.floor(i / 10) % CALENDAR_RULES.length]) as string,
  startDate: at(2025, 1 + (i % 11), 1 + (i % 27)),
  timeZoneId: ZONE,
}));
/**
 * Cuts the rule from OV_SKIP onwards, so the engine gets the plain recurrence without the skipping
 * of holidays and weekends.
 */
const engineTasks = tasks
  .filter(({ repeatFlag }) => repeatFlag.startsWith('RRULE'))
  .map(({ repeatFlag, startDate }) => ({ rule: repeatFlag.replace(/;OV_SKIP.*/, ''), startDate }));

compare(
  `the next date of ${TASKS} tasks, a tenth of them in other calendars (goal: 3)`,
  () => {
    for (const task of tasks) sum += generator.occurrenceDateOfRecurrentObject(task)?.day ?? Number.NaN;
  },
  'the bare engine on the Gregorian ones',
  () => {
    for (const { rule, startDate } of engineTasks) {
      const dates = DateIteratorFactory.createDateIterator(rule, startDate, 'Etc/UTC', true);
      // Drops the first date and counts the second. No `hasNext` is needed, since even COUNT=10
      // and UNTIL=20301231 leave a second date after a start in 2025.
      dates.next();
      sum += dates.next().day;
    }
  },
);

const juneOf = (startDate: OVCalendar) => () => {
  const event = { repeatFlag: 'RRULE:FREQ=DAILY', startDate, timeZoneId: ZONE };
  for (let i = 0; i < 2000; i++) {
    // Index 29 is the thirtieth date, so the check passes only if the window yields a date for
    // every day of June, both ends included.
    sum += generator.occurrenceDatesOfRecurrentObject(event, at(2025, 6, 1), at(2025, 6, 30))[29]?.day ?? Number.NaN;
  }
};
compare(
  "2000 times one month's window of a daily series from 1990 (goal: 1.5)",
  juneOf(at(1990, 1, 1)),
  'begun last month',
  juneOf(at(2025, 5, 1)),
);
if (Number.isNaN(sum)) throw new Error('A date is missing.');
