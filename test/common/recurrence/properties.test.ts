import { expect, test } from 'vitest';
import { RecurrenceGenerator } from '#recurrence/RecurrenceGenerator.ts';
import { RepeatUtils } from '#recurrence/RepeatUtils.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { Log } from '#task/util/Log.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { randomNumbers } from '../../random.ts';
import { dateText } from './dates.ts';

const HOUR = 3_600_000;
const DAY = 24 * HOUR;
const TASKS_PER_RULE = 12;
const DATES = 30;

/**
 * Zones with a DST gap at 02:00, at midnight, at 23:00 or of half an hour, and zones on both sides of the date line.
 */
const ZONES = [
  'America/New_York',
  'America/Santiago',
  'America/Nuuk',
  'Australia/Lord_Howe',
  'Pacific/Kiritimati',
  'Pacific/Pago_Pago',
];
const CALENDARS = ['LUNAR', 'KOREAN', 'VIETNAM', 'HEBCAL', 'HIJRI', 'KUWAITI', 'SAUDI', 'PERSIAN', 'SHAKA'];

/** Each rule specifies its days explicitly, so restarting it from any of its dates gives the same series. */
const RULES = [
  'RRULE:FREQ=DAILY',
  'RRULE:FREQ=DAILY;INTERVAL=3;OV_SKIP=WEEKEND',
  'RRULE:FREQ=DAILY;OV_SKIP=HOLIDAY,WEEKEND',
  'RRULE:FREQ=DAILY;OV_SKIP=OFFICIAL_WORKDAY',
  'RRULE:FREQ=WEEKLY;INTERVAL=2;BYDAY=SU,WE,SA',
  'RRULE:FREQ=MONTHLY;BYMONTHDAY=30',
  'RRULE:FREQ=MONTHLY;INTERVAL=5;BYMONTHDAY=10,31',
  'RRULE:FREQ=MONTHLY;BYDAY=2SU',
  'RRULE:FREQ=MONTHLY;BYDAY=MO,TU,WE,TH,FR;BYSETPOS=-1',
  'RRULE:FREQ=MONTHLY;OV_WORKDAY=1',
  'RRULE:FREQ=MONTHLY;INTERVAL=2;OV_WORKDAY=-1',
  'RRULE:FREQ=YEARLY;BYMONTH=2;BYMONTHDAY=29',
  'ERULE:NAME=FORGETTINGCURVE;CYCLE=0',
  'ERULE:NAME=CUSTOM;BYDATE=20261231,20250309,20250907,20250329,20251005,20260101',
  ...CALENDARS.flatMap((name) => [
    `${name}:FREQ=MONTHLY;BYMONTHDAY=-1`,
    `${name}:FREQ=MONTHLY;INTERVAL=2;BYMONTHDAY=15`,
    `${name}:FREQ=YEARLY;BYMONTH=6;BYMONTHDAY=30`,
  ]),
];

interface Task {
  repeatFlag: string;
  startDate: OVCalendar;
  exDates: OVCalendar[];
  timeZoneId: string;
}

const generator = RecurrenceGenerator.getInstance();
const instants = (dates: OVCalendar[]) => dates.map((date) => date.getTimeInMillis());
const firstDates = (task: Task) => generator.occurrenceDatesOfRecurrentObject(task, DATES);

function useHostZone(timeZone: string): void {
  installHost({ timeZone });
  // The generator only logs its failures.
  Log.logArray = [{ log: (line) => expect.soft(line).toBe(''), sendErrorToServer() {} }];
}

/** Runs a check on random tasks with this rule. They start in 2024, mostly at a time of day that a DST gap can hit. */
function forRandomTasks(rule: string, check: (task: Task, random: (below: number) => number) => void): void {
  const random = randomNumbers();
  for (let i = 0; i < TASKS_PER_RULE; i++) {
    useHostZone('Asia/Shanghai');
    const timeZoneId = ZONES[i % ZONES.length] as string;
    const [hour = 0, minute = 0] =
      [
        [0, 0],
        [2, 15],
        [9, 30],
        [23, 30],
      ][random(4)] ?? [];
    const start = new OVCalendar(2024, random(12), 1 + random(31), hour, minute, 0, 0, timeZoneId).getTimeInMillis();
    const exDates = Array.from({ length: 5 }, () => new OVCalendar(start + (2 + random(60)) * DAY, timeZoneId));
    const repeatFlag = i % 3 === 0 ? `${rule};COUNT=${2 + random(20)}` : i % 3 === 1 ? `${rule};UNTIL=20260630` : rule;
    check({ repeatFlag, startDate: new OVCalendar(start, 'Etc/UTC'), exDates, timeZoneId }, random);
  }
}

/** Whether a date has the task's time of day, or the time that it resolves to in a DST gap. */
function keepsTime(date: OVCalendar, { startDate, timeZoneId }: Task): boolean {
  const { hour, minute } = new OVCalendar(startDate.getTimeInMillis(), timeZoneId);
  return [date.day, date.day - 1].some(
    (day) => new OVCalendar(date.year, date.month, day, hour, minute, 0, 0, timeZoneId).compareTo(date) === 0,
  );
}

test.each(RULES)('%s is in ascending order and keeps its local time, in any host zone', (rule) => {
  let seen = 0;
  forRandomTasks(rule, (task, random) => {
    const dates = firstDates(task);
    seen += dates.length;
    expect(instants(dates)).toEqual([...new Set(instants(dates))].sort((a, b) => a - b));
    expect(dates.filter((date) => date.timeZoneId !== task.timeZoneId || !keepsTime(date, task))).toEqual([]);
    useHostZone(ZONES[random(ZONES.length)] as string);
    expect(firstDates(task)).toEqual(dates);
  });
  expect(seen).toBeGreaterThan(3 * TASKS_PER_RULE);
});

test.each([...RULES, 'RRULE:FREQ=HOURLY;INTERVAL=5'])('a window of %s is a slice of the full series', (rule) => {
  forRandomTasks(rule, (task, random) => {
    const all = instants(firstDates(task));
    const start = task.startDate.getTimeInMillis();
    const last = all.at(-1) ?? start;
    const nearDate = () => (all[random(all.length)] ?? start) + ([0, 0, 1000, -1000, -DAY][random(5)] as number);
    for (let i = 0; i < 5; i++) {
      const [begin = 0, end = 0] = [nearDate(), nearDate()].map((at) => Math.min(at, last)).sort((a, b) => a - b);
      const window = generator.occurrenceDatesOfRecurrentObject(task, new OVCalendar(begin), new OVCalendar(end));
      const isKeptStart = (at: number) => at === start && task.repeatFlag.includes('COUNT');
      expect(instants(window)).toEqual(all.filter((at) => (at >= begin || isKeptStart(at)) && at <= end));
    }
  });
});

test.each(RULES)('completing %s repeatedly gives the same dates as listing them', (rule) => {
  forRandomTasks(rule, (first) => {
    // Exceptions are left out: they would advance a forgetting curve by more than the one stage of a completion.
    let task: Task = { ...first, exDates: [] };
    const { hour, minute } = new OVCalendar(task.startDate.getTimeInMillis(), task.timeZoneId);
    const expected = firstDates(task).filter((date) => date.after(task.startDate));
    for (const date of expected) {
      expect(generator.occurrenceDateOfRecurrentObject(task), `${task.repeatFlag} ${dateText(task.startDate)}`).toEqual(
        date,
      );
      // A task that a DST gap has shifted loses its original time of day, so the series differ from here on.
      if (date.hour !== hour || date.minute !== minute) return;
      const counted = RepeatUtils.setRepeatCount(task.repeatFlag, RepeatUtils.getRepeatCount(task.repeatFlag) - 1);
      task = {
        ...task,
        repeatFlag: RepeatUtils.setCycleCount(counted, RepeatUtils.getCycleCount(counted) + 1),
        startDate: date,
      };
    }
    if (expected.length < DATES - 1) expect(generator.occurrenceDateOfRecurrentObject(task)).toBeNull();
  });
});
