// All calls of the library's repeat calculator for stored tasks.
import { OrvRRule } from '#core/date/recurrence/index.ts';
import { HolidayRRules } from '#holiday/index.ts';
import { RecurrenceGenerator, RepeatUtils } from '#recurrence/index.ts';
import { OVCalendar } from '#task/index.ts';
import { Log } from '#task/util/index.ts';
import type { Task, TaskChanges, TaskDate, TaskSeries } from '../../../shell/messages.ts';
import {
  calendarAt,
  currentZone,
  dayOfCalendar,
  MS_PER_DAY,
  minutesOfCalendar,
  onDay,
  taskDate,
} from '../dates/days.ts';
import { REPEAT_FROM } from './repeatFrom.ts';

const NOON = 12 * 60;

/**
 * The start to hand to the calculator, in the task's zone. The calculator repeats the start's time of day, so if the
 * task's time falls in a DST gap on this day, noon is used instead. `occurrenceAt` restores the task's time.
 */
export function seriesStart(date: TaskDate): OVCalendar {
  const minutes = date.minutes ?? 0;
  const zone = date.minutes === null ? currentZone() : date.timeZone;
  const start = calendarAt(date.day, minutes, zone);
  return minutesOfCalendar(start) === minutes ? start : calendarAt(date.day, NOON, zone);
}

/** Turns a date that the calculator returned for `start` into a task date with the time of day of `date`. */
function occurrenceAt(date: TaskDate, start: OVCalendar, occurrence: OVCalendar): TaskDate {
  // A time in a DST gap from 23:00 to midnight is returned on the next day.
  const hasCrossedMidnight = minutesOfCalendar(occurrence) < minutesOfCalendar(start);
  return onDay(date, dayOfCalendar(occurrence) - Number(hasCrossedMidnight));
}

/**
 * A yearly lunar rule is due again in a leap month of the same number. A festival is not, so a rule on the day of a
 * lunar festival is the exception. Pass this to the calculator as `isLunarLeapMonthRepeat`.
 */
export function repeatsInLeapMonth(rule: string): boolean {
  if (!rule.startsWith('LUNAR:')) return true;
  const monthAndDay =
    RepeatUtils.getIntFromRRule('BYMONTH', rule) * 100 + RepeatUtils.getIntFromRRule('BYMONTHDAY', rule);
  return !HolidayRRules.getTraditionalHolidays().some(({ isLunar, date }) => isLunar && date === monthAndDay);
}

/** Uses the calculator's general form, since the shorter ones that take a completion time can't leave out leap months. */
function firstDateAfter(
  start: OVCalendar,
  rule: string,
  repeatFrom: Task['repeatFrom'],
  { notBefore, completedTime }: { notBefore?: OVCalendar; completedTime?: OVCalendar },
): OVCalendar | undefined {
  return RecurrenceGenerator.getInstance().occurrenceDatesOfRule(
    rule,
    start,
    repeatFrom,
    [], // exDates
    notBefore ?? null,
    null, // limitEndTime
    completedTime ?? null,
    1, // limit
    true, // skipCurrentRecurring
    start.timeZoneId,
    true, // isOrvaneSpecialRepeatCount
    true, // overrideBeginDate
    repeatsInLeapMonth(rule),
  )[0];
}

/** The fields of a task that its series depends on, or that a repetition changes. */
export type RepeatingTask = Pick<Task, 'repeatRule' | 'repeatFrom' | 'date' | 'items'>;

/**
 * What completing a task at the given instant changes. "ended": it has no further date and is simply completed.
 * "failed": it should have one, but the calculator found none.
 */
export function advanceRepeat(
  task: RepeatingTask,
  instant: number,
): (TaskChanges & { date: TaskDate }) | 'ended' | 'failed' {
  const { repeatRule: repeatFlag, repeatFrom } = task;
  if (!repeatFlag || !task.date) return 'ended';
  const startDate = seriesStart(task.date);
  const { timeZoneId } = startDate;
  const completedTime = new OVCalendar(instant);
  const occurrence = firstDateAfter(startDate, repeatFlag, repeatFrom, { completedTime });
  if (!occurrence) {
    // With an UNTIL, isRepeatTask only repeats the calculation, and would count a festival's leap month.
    if (RepeatUtils.getRepeatUntil(repeatFlag) !== '') return 'ended';
    return RepeatUtils.isRepeatTask(repeatFlag, startDate, repeatFrom, completedTime, [], timeZoneId)
      ? 'failed'
      : 'ended';
  }

  const date = occurrenceAt(task.date, startDate, occurrence);
  const shift = date.day - task.date.day;
  return {
    date,
    repeatRule: afterOneRepetition(repeatFlag),
    items: task.items.map(({ title, date }) => ({ title, isChecked: false, date: date && taskDate(date.day + shift) })),
  };
}

/** The instants after its stored date at which a task is due between `begin` and `end`, both included. */
export function repeatsBetween({ date, repeatRule, repeatFrom }: TaskSeries, begin: number, end: number): number[] {
  // When it is due next depends on a completion that hasn't happened yet.
  if (repeatFrom === REPEAT_FROM.completion) return [];
  const start = seriesStart(date);
  const minutes = date.minutes ?? 0;
  // If the start was moved to noon because of a DST gap, the results are up to half a day off the task's time.
  const margin = minutesOfCalendar(start) === minutes ? 0 : MS_PER_DAY / 2;
  const occurrences = RecurrenceGenerator.getInstance().occurrenceDatesOfRRule(
    repeatRule,
    start,
    repeatFrom,
    [], // exDates
    new OVCalendar(begin - margin),
    new OVCalendar(end + margin),
    start.timeZoneId,
    repeatsInLeapMonth(repeatRule),
  );
  // Fast path: a month can have tens of thousands of occurrences, and nearly all already have the task's time.
  const instantOf = (occurrence: OVCalendar) =>
    minutesOfCalendar(occurrence) === minutes
      ? occurrence.getTimeInMillis()
      : occurrenceAt(date, start, occurrence).instant;
  return occurrences.map(instantOf).filter((instant) => instant > date.instant && instant >= begin && instant <= end);
}

/** COUNT includes the current date, and CYCLE is the stage that a forgetting curve has reached. */
function afterOneRepetition(rule: string): string {
  const count = RepeatUtils.getRepeatCount(rule);
  const counted = count > 1 ? RepeatUtils.setRepeatCount(rule, count - 1) : rule;
  const cycle = RepeatUtils.getCycleCount(rule);
  return cycle >= 0 ? RepeatUtils.setCycleCount(counted, cycle + 1) : counted;
}

/**
 * The rule after the user has moved the task: "every Monday" moved to a Friday becomes "every Friday". The rule stays if
 * it has several days of the month, or if the new date matches it, as 28 February matches "the 31st".
 */
export function ruleForNewDate(rule: string, date: TaskDate): string {
  try {
    const start = seriesStart(date);
    const parsed = new OrvRRule(rule);
    if (parsed.byMonthDay.length > 1 || matchesDaysOf(parsed, date.day)) return rule;
    RepeatUtils.updateRRuleWhenDateChanged(parsed, start, start.timeZoneId);
    return parsed.toOrvaneIcal();
  } catch (error) {
    // The date is outside the range of the rule's calendar, which can also happen while its year is being typed.
    Log.w('Repeat', `The rule ${rule} can't follow the new date: ${error}`);
    return rule;
  }
}

/** Whether the rule's BYDAY or BYMONTHDAY selects the day, regardless of its interval, end and skips. */
function matchesDaysOf(rule: OrvRRule, day: number): boolean {
  if (rule.byDay.length + rule.byMonthDay.length === 0) return false;
  const endless = Object.assign(rule.deepCopy(), { interval: 1, count: 0, until: null });
  // Unlike `toOrvaneIcal`, this leaves out the skips.
  return firstDayOfRule(endless.toIcal(), day) === day;
}

/** The first day of a rule from `day` on, or null. The rule must list its days and have neither interval nor end. */
export function firstDayOfRule(rule: string, day: number): number | null {
  // Start two months early: a lunar rule skips its start month, and finds a leap month only from the month before.
  const start = calendarAt(day - 62, 0, 'UTC');
  const first = firstDateAfter(start, rule, REPEAT_FROM.dueDate, { notBefore: calendarAt(day, 0, 'UTC') });
  return first ? dayOfCalendar(first) : null;
}
