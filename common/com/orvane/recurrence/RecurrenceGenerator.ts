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
 * Computes the dates of repeating tasks and events. They come in ascending order and in the task's zone, whose wall
 * clock they keep. No method throws: a failure is logged, and the dates found before it are returned.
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

  /** Installs the calendar of official days. Without one, the working days are Monday to Friday. */
  init(holidayCheckable: HolidayCheckable | null = null): void {
    this.holidayCheckable = holidayCheckable;
  }

  /**
   * The general form, of which the other methods are shorthands. It looks at 3001 dates at most.
   *
   * @param repeatFrom One of `RepeatFromStatus`. The default mode, also meant by null, leaves out the dates before today.
   * @param limitBeginDate The window's begin, inclusive. The start of a series with a COUNT is returned even before it.
   * @param limitEndTime The window's end, inclusive.
   * @param limit How many dates to return at most; 0 for no limit.
   * @param skipCurrentRecurring Whether to leave out the start itself.
   * @param isOrvaneSpecialRepeatCount Whether a date removed by an exception is made up for at the end of a series with
   * a COUNT, as for tasks. Pass false for iCalendar events.
   * @param overrideBeginDate Whether the default mode leaves out the dates before today even if the window has a begin.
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
  /** The dates of a task or event in a window, counted from its start whatever its `repeatFrom` says. */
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

  /** The dates of a rule without a start, such as a festival's, in a window. Cuts both arguments to midnight in place. */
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
    // Calendar rules yield only dates after their start, so the series starts the day before the window.
    const startDate = new OVCalendar(limitBeginDate.getTimeInMillis());
    // Unlike `add`, this keeps the time of day even if the clocks skip it on that day.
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
      // A count of 1 marks the last repetition: nothing is left to compute.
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

/** Fills in the defaults. Returns null if the date that the series runs from is missing. */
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
