// What saving a repeat would do to a task.
import type { Task, TaskDate } from '../../../shell/messages.ts';
import { fieldsOfDay, now, onDay, today } from '../dates/days.ts';
import { hasMonthDays, type Repeat, toRule } from './Repeat.ts';
import { REPEAT_FROM } from './repeatFrom.ts';
import { advanceRepeat, firstDayOfRule, type RepeatingTask } from './series.ts';

export const MAX_INTERVAL = 999;
export const MAX_COUNT = 9999;
export const PREVIEW_LENGTH = 3;

export type Problem = 'interval' | 'noDays' | 'count' | 'noUntil' | 'endsBeforeStart' | 'noDates';

/** The fields of a task that choosing a repeat sets. */
export type Schedule = Pick<Task, 'repeatRule' | 'repeatFrom'> & { date: TaskDate };

export interface Plan {
  schedule: Schedule;
  /** The task's date and those after it; fewer than three if the series ends. */
  preview: TaskDate[];
}

/** Plans a normalized repeat for a task that is due on `date`, or tells why it can't be saved. */
export function planRepeat(repeat: Repeat, date: TaskDate): Plan | Problem {
  const problem = findIncompleteField(repeat);
  if (problem) return problem;
  const day = firstDay(repeat, date.day);
  if (day === null) return 'noDates';
  if (repeat.end === 'until' && repeat.until !== null && repeat.until < day) return 'endsBeforeStart';
  const schedule = { repeatRule: toRule(repeat), repeatFrom: repeat.from, date: onDay(date, day) };
  // With COUNT or UNTIL, a failed calculation looks like the end of the series, so the rule is also tried without them.
  const endless = { ...schedule, repeatRule: toRule({ ...repeat, end: 'never' }) };
  const preview = upcomingDates(endless, PREVIEW_LENGTH) && upcomingDates(schedule, PREVIEW_LENGTH);
  return preview ? { schedule, preview } : 'noDates';
}

function findIncompleteField(repeat: Repeat): Problem | undefined {
  const { kind, end } = repeat;
  const isUpTo = (max: number, value: number) => Number.isInteger(value) && value >= 1 && value <= max;
  if (!isUpTo(MAX_INTERVAL, repeat.interval)) return 'interval';
  if (kind === 'week' && repeat.from !== REPEAT_FROM.completion && repeat.weekdays.length === 0) return 'noDays';
  if (hasMonthDays(repeat) && repeat.monthDays.length === 0) return 'noDays';
  if (kind === 'dates' && repeat.dates.length === 0) return 'noDays';
  if (end === 'count' && !isUpTo(MAX_COUNT, repeat.count)) return 'count';
  if (end === 'until' && repeat.until === null) return 'noUntil';
  return undefined;
}

/** The first date, from which the interval counts: the task's own if it matches the rule, else one that does. */
function firstDay(repeat: Repeat, day: number): number | null {
  if (repeat.kind === 'curve' || repeat.from === REPEAT_FROM.completion) return day;
  const rule = toRule({ ...repeat, interval: 1, end: 'never' });
  if (repeat.kind === 'dates') return firstDayOfRule(rule, repeat.dates[0]);
  // If the day matches but is skipped, such as a holiday, take the next matching day.
  const unskipped = toRule({ ...repeat, interval: 1, end: 'never', skip: 'none' });
  if (firstDayOfRule(unskipped, day) === day) return firstDayOfRule(rule, day);
  // Search from before the task's date, so that changing a birthday or pay day to an earlier day finds the coming one.
  const daysBack = { day: 0, week: 0, month: fieldsOfDay(day).day - 1, year: 365 }[repeat.kind];
  return firstDayOfRule(rule, Math.max(day - daysBack, today()));
}

/**
 * The task's date and the following ones, found by simulating completions: each on its date or, if that has passed,
 * now. Null if one of the completions would fail.
 */
export function upcomingDates(schedule: Schedule, length: number): TaskDate[] | null {
  let task: RepeatingTask & Schedule = { ...schedule, items: [] };
  const dates = [task.date];
  while (dates.length < length) {
    const next = advanceRepeat(task, Math.max(task.date.instant, now()));
    if (next === 'failed') return null;
    if (next === 'ended') break;
    task = { ...task, ...next };
    dates.push(task.date);
  }
  return dates;
}
