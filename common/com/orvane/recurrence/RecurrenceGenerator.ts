import { OrvRRule } from '#core/date/recurrence/OrvRRule.ts';
import { once } from '#core/once.ts';
import { DateTimeUtils } from '#core/utils/DateTimeUtils.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { RepeatFromStatus } from '#task/RepeatFromStatus.ts';
import { Log } from '#task/util/Log.ts';
import type { HolidayCheckable } from './HolidayCheckable.ts';
import { Calculation, type Query } from './internal/Calculation.ts';
import { getRepeatCount, isNoRule, withRuleName } from './internal/ruleKeys.ts';
import { withoutInvalidUntil } from './internal/until.ts';
import type { RecurringObject } from './RecurringObject.ts';

const TAG = 'RecurrenceGenerator';
const FROM_DUE_DATE = RepeatFromStatus.RepeatFromStatusDuedate;

type BareRuleArguments = [
  repeatFlag: string | null,
  limitBeginDate: OVCalendar | null,
  limitEndDate: OVCalendar | null,
];
type WindowArguments = [
  repeatFlag: string | null,
  startDueDate: OVCalendar | null,
  repeatFrom: string | null,
  exDates: readonly OVCalendar[],
  limitBeginDate: OVCalendar | null,
  limitEndTime: OVCalendar | null,
  timeZoneId: string | null,
  isLunarLeapMonthRepeat?: boolean,
];

/** The part of a query that doesn't describe the task. */
type Options = Partial<Omit<Query, keyof RecurringObject | 'startDueDate'>>;

const instance = once(() => new RecurrenceGenerator());

/**
 * Computes the occurrences of repeating tasks and events, in ascending order and in the task's zone. They keep their
 * local time of day across DST changes. No method throws: an error is logged, and the dates found before it are
 * returned.
 */
export class RecurrenceGenerator {
  private holidayCheckable: HolidayCheckable | null = null;
  private readonly holidays: HolidayCheckable = {
    isRest: (day) => this.holidayCheckable?.isRest(day) ?? false,
    isWorkday: (day) => this.holidayCheckable?.isWorkday(day) ?? false,
  };

  static getInstance(): RecurrenceGenerator {
    return instance();
  }

  /** Sets the source of public holidays and official working days. Without one, Monday to Friday are working days. */
  init(holidayCheckable: HolidayCheckable | null = null): void {
    this.holidayCheckable = holidayCheckable;
  }

  /**
   * The general method; the others are shorthands for it. It examines at most 3001 dates from today or the window's
   * start on.
   *
   * @param repeatFrom One of `RepeatFromStatus`. The default mode, or null, omits the dates before today.
   * @param limitBeginDate The window's start, inclusive. A series with a COUNT returns its start even if it is earlier.
   * @param limitEndTime The window's end, inclusive.
   * @param limit The maximum number of dates to return; 0 for no limit.
   * @param skipCurrentRecurring Whether to omit the start date itself.
   * @param isOrvaneSpecialRepeatCount If true, as for tasks, a date in `exDates` doesn't count toward COUNT. Pass false
   * for iCalendar events.
   * @param overrideBeginDate Whether the default mode omits the dates before today even if `limitBeginDate` is set.
   * @param isLunarLeapMonthRepeat Whether a yearly LUNAR rule is due again in the leap month that follows its month.
   */
  occurrenceDatesOfRule(
    repeatFlag: string | null,
    startDueDate: OVCalendar | null,
    repeatFrom: string | null,
    exDates: readonly OVCalendar[],
    limitBeginDate: OVCalendar | null,
    limitEndTime: OVCalendar | null,
    completedTime: OVCalendar | null,
    limit: number,
    skipCurrentRecurring = false,
    timeZoneId: string | null = null,
    isOrvaneSpecialRepeatCount = true,
    overrideBeginDate = true,
    isLunarLeapMonthRepeat = true,
  ): OVCalendar[] {
    const task = { repeatFlag, startDate: startDueDate, repeatFrom, exDates, completedTime, timeZoneId };
    return this.calculate(task, {
      limitBeginDate,
      limitEndTime,
      limit,
      skipCurrentRecurring,
      isOrvaneSpecialRepeatCount,
      overrideBeginDate,
      isLunarLeapMonthRepeat,
    });
  }

  /** The next date of a task, or null if its series has ended. */
  occurrenceDateOfRecurrentObject(recurringObject: RecurringObject, skipCurrentRecurring = true): OVCalendar | null {
    return this.calculate(recurringObject, { limit: 1, skipCurrentRecurring })[0] ?? null;
  }

  /** The first dates of a task (three, unless a limit is given), its start included. */
  occurrenceDatesOfRecurrentObject(
    recurringObject: RecurringObject,
    limit?: number,
    beganDate?: OVCalendar | null,
    isOrvaneSpecialRepeatCount?: boolean,
  ): OVCalendar[];
  /** The dates of a task or event in a window. The series runs from its start date; `repeatFrom` is ignored. */
  occurrenceDatesOfRecurrentObject(
    event: RecurringObject,
    limitBeginTime: OVCalendar | null,
    limitEndDate: OVCalendar | null,
    isOrvaneSpecialRepeatCount?: boolean,
    isLunarLeapMonthRepeat?: boolean,
  ): OVCalendar[];
  occurrenceDatesOfRecurrentObject(
    object: RecurringObject,
    limitOrBegin: number | OVCalendar | null = 3,
    beginOrEnd: OVCalendar | null = null,
    isOrvaneSpecialRepeatCount = true,
    isLunarLeapMonthRepeat = true,
  ): OVCalendar[] {
    if (typeof limitOrBegin === 'number') {
      return this.calculate(object, { limit: limitOrBegin, limitBeginDate: beginOrEnd, isOrvaneSpecialRepeatCount });
    }
    const { repeatFlag, startDate, exDates, timeZoneId } = object;
    return this.calculate(
      { repeatFlag, startDate, exDates, timeZoneId, repeatFrom: FROM_DUE_DATE },
      { limitBeginDate: limitOrBegin, limitEndTime: beginOrEnd, isOrvaneSpecialRepeatCount, isLunarLeapMonthRepeat },
    );
  }

  /**
   * The dates in a window of a rule that has no start date, such as a festival's. Mutates both date arguments: it sets
   * them to midnight.
   */
  occurrenceDatesOfRRule(...bareRule: BareRuleArguments): OVCalendar[];
  /** The dates of a rule in a window. */
  occurrenceDatesOfRRule(...window: WindowArguments): OVCalendar[];
  occurrenceDatesOfRRule(...args: BareRuleArguments | WindowArguments): OVCalendar[] {
    if (args.length === 3) return this.datesOfBareRule(...args);
    const [repeatFlag, startDate, repeatFrom, exDates, limitBeginDate, limitEndTime, timeZoneId, leapMonths] = args;
    const task = { repeatFlag, startDate, repeatFrom, exDates, timeZoneId };
    return this.calculate(task, { limitBeginDate, limitEndTime, isLunarLeapMonthRepeat: leapMonths });
  }

  /** The first dates after the start. */
  occurrenceDatesOfRRule1(
    repeatFlag: string | null,
    startDueDate: OVCalendar | null,
    exDates: readonly OVCalendar[],
    repeatFrom: string | null,
    completedTime: OVCalendar | null,
    limit: number,
    timeZoneId: string | null,
  ): OVCalendar[] {
    const task = { repeatFlag, startDate: startDueDate, exDates, repeatFrom, completedTime, timeZoneId };
    return this.calculate(task, { limit, skipCurrentRecurring: true });
  }

  private datesOfBareRule(...[repeatFlag, limitBeginDate, limitEndTime]: BareRuleArguments): OVCalendar[] {
    if (!limitBeginDate) return [];
    // Non-Gregorian rules never return their start date, so the series starts the day before the window.
    const startDate = new OVCalendar(limitBeginDate.getTimeInMillis());
    // Unlike `add`, this keeps the time of day even if it falls in a DST gap on that day.
    startDate.day--;
    DateTimeUtils.clearValueAfterDay(limitBeginDate);
    if (limitEndTime) DateTimeUtils.clearValueAfterDay(limitEndTime);
    const task = { repeatFlag, startDate, repeatFrom: FROM_DUE_DATE, timeZoneId: null };
    return this.calculate(task, { limitBeginDate, limitEndTime, skipCurrentRecurring: true });
  }

  private calculate(task: RecurringObject, options: Options): OVCalendar[] {
    try {
      const { repeatFlag } = task;
      const query = queryOf(task, options);
      if (!query || isNoRule(repeatFlag)) return [];
      const text = withRuleName(repeatFlag);
      // COUNT=1 means that this is the last occurrence, so there is nothing to compute.
      return getRepeatCount(text) === 1 ? [] : this.expand(repeatFlag, withoutInvalidUntil(text), query);
    } catch (error) {
      Log.e(TAG, `ee:${(error as Error).message}:${causeOf(error)}`, error);
      return [];
    }
  }

  private expand(repeatFlag: string, text: string, query: Query): OVCalendar[] {
    const found: OVCalendar[] = [];
    try {
      const rule = new OrvRRule(text);
      if (rule.isLunarFrequency && rule.byMonthDay.some((day) => Math.abs(day) > 30)) {
        Log.e(TAG, `occurrenceDatesOfRRule ${text} is invalid day date`);
      } else {
        new Calculation(rule, query, this.holidays).collectInto(found);
      }
    } catch (error) {
      const details = `repeatFlag = ${repeatFlag}, dueDates.size = ${found.length}  :${causeOf(error)}`;
      Log.e(TAG, `Get next due_date OutOfMemoryError: ${details}`, error);
    }
    return found;
  }
}

/** Fills in the defaults. Returns null if the start date, or a required completion time, is missing. */
function queryOf(task: RecurringObject, options: Options): Query | null {
  const { startDate, repeatFrom = FROM_DUE_DATE, completedTime = null } = task;
  const isFromCompletion = repeatFrom === RepeatFromStatus.RepeatFromStatusCompletetime;
  if (!startDate || (isFromCompletion && !completedTime)) return null;
  return {
    startDueDate: startDate,
    repeatFrom,
    exDates: task.exDates ?? [],
    limitBeginDate: options.limitBeginDate ?? null,
    limitEndTime: options.limitEndTime ?? null,
    completedTime: isFromCompletion ? completedTime : null,
    limit: options.limit ?? 0,
    skipCurrentRecurring: options.skipCurrentRecurring ?? false,
    timeZoneId: task.timeZoneId ?? null,
    isOrvaneSpecialRepeatCount: options.isOrvaneSpecialRepeatCount ?? true,
    overrideBeginDate: options.overrideBeginDate ?? true,
    isLunarLeapMonthRepeat: options.isLunarLeapMonthRepeat ?? true,
  };
}

function causeOf(error: unknown): unknown {
  return (error as Error | null)?.cause ?? null;
}
