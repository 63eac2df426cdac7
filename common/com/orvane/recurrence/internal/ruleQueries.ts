/*
 * Answers two questions about a repeating task: whether another date follows its start, and how
 * many of its dates fall before a given moment. The first is settled from the rule string where
 * possible, and the rule is expanded through `RecurrenceGenerator` only when it might end. The
 * second brings both of its call forms to one task object, expands that and counts the dates.
 */
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { RepeatFromStatus } from '#task/RepeatFromStatus.ts';
import { RecurrenceGenerator } from '../RecurrenceGenerator.ts';
import type { RecurringObject } from '../RecurringObject.ts';
import { getRepeatCount, getRepeatUntil, getStringFromRRule, isNoRule, withRuleName } from './ruleKeys.ts';

const MAX_COUNTED = 1000;

/** Whether the task has another date after its start. The next date is only computed for rules that can end. */
export function isRepeatTask(
  repeatFlag: string | null,
  startDate: OVCalendar | null,
  repeatFrom: string | null,
  completedTime: OVCalendar | null,
  exDates: readonly OVCalendar[],
  timeZoneId: string | null,
): boolean {
  if (!startDate || !repeatFrom || isNoRule(repeatFlag)) return false;
  // Key lookups read only what follows a colon, so without the prefix "FREQ=DAILY;COUNT=3" would
  // seem to have no COUNT.
  const text = withRuleName(repeatFlag);
  const hasCount = getStringFromRRule('COUNT', text) !== '';
  const hasUntil = getRepeatUntil(text) !== '';
  const generator = RecurrenceGenerator.getInstance();
  const hasNextDate = (completed: OVCalendar | null) =>
    generator.occurrenceDatesOfRRule1(text, startDate, exDates, repeatFrom, completed, 1, timeZoneId).length > 0;

  // COUNT decides before UNTIL here, without computing dates: COUNT=2 gives true, COUNT=1 or an
  // unparsable value false.
  if (repeatFrom === RepeatFromStatus.RepeatFromStatusCompletetime) {
    if (hasCount) return getRepeatCount(text) > 1;
    return !hasUntil || hasNextDate(completedTime ?? CalendarWrapperUtils.now());
  }
  const canRunOut = hasCount || hasUntil || /=CUSTOM/i.test(text);
  return !canRunOut || hasNextDate(completedTime);
}

type ObjectArguments = [recurringObject: RecurringObject | null, toDate: OVCalendar | null];
type ValueArguments = [
  repeatFlag: string,
  startDate: OVCalendar,
  repeatFrom: string | null,
  exDates: readonly OVCalendar[],
  /** Has no effect. */
  beganDate: OVCalendar | null,
  endDate: OVCalendar | null,
  completedTime: OVCalendar | null,
  limit: number,
  timeZoneId: string | null,
];

/** Counts a task's occurrences before a date, including its start, up to a maximum of 1000. */
export function getRecursionCountFromStartToNow(...args: ObjectArguments | ValueArguments): number {
  if (args.length === 2) return countDatesBefore(...args, MAX_COUNTED);
  const [repeatFlag, startDate, repeatFrom, exDates, , endDate, completedTime, limit, timeZoneId] = args;
  const task = { repeatFlag, startDate, repeatFrom, exDates, completedTime, timeZoneId };
  // A limit of 0 or less means the maximum; 5 stays 5, and 5000 becomes 1000.
  return countDatesBefore(task, endDate, limit > 0 ? Math.min(limit, MAX_COUNTED) : MAX_COUNTED);
}

function countDatesBefore(task: RecurringObject | null, end: OVCalendar | null, limit: number): number {
  if (!task || !end) return 0;
  // These defaults replace only undefined, so a null `repeatFrom` is passed on as null.
  const { repeatFrom = RepeatFromStatus.RepeatFromStatusDuedate, exDates = [], completedTime = null } = task;
  const dates = RecurrenceGenerator.getInstance().occurrenceDatesOfRule(
    task.repeatFlag,
    task.startDate,
    repeatFrom,
    exDates,
    null,
    end,
    completedTime,
    limit,
    false,
    task.timeZoneId,
  );
  // The comparison is strict: for dates on the 1st, 2nd and 3rd and an `end` equal to the last,
  // the result is 2.
  return dates.filter((date) => date.before(end)).length;
}
