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

/** A query in which everything but the rule and the start may be left out. */
type Request = Partial<Omit<Query, 'startDueDate'>> & { repeatFlag: string | null; startDueDate: OVCalendar | null };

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
    return this.calculate({
      repeatFlag,
      startDueDate,
      repeatFrom,
      exDates,
      limitBeginDate,
      limitEndTime,
      completedTime,
      limit,
      skipCurrentRecurring,
      timeZoneId,
      isOrvaneSpecialRepeatCount,
      overrideBeginDate,
      isLunarLeapMonthRepeat,
    });
  }

  /** The next date of a task, or null if its series has ended. */
  occurrenceDateOfRecurrentObject(recurringObject: RecurringObject, skipCurrentRecurring = true): OVCalendar | null {
    return this.calculate({ ...requestOf(recurringObject), limit: 1, skipCurrentRecurring })[0] ?? null;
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
    const range =
      typeof limitOrBegin === 'number'
        ? { limit: limitOrBegin, limitBeginDate: beginOrEnd }
        : { repeatFrom: FROM_DUE_DATE, limitBeginDate: limitOrBegin, limitEndTime: beginOrEnd };
    return this.calculate({ ...requestOf(object), ...range, isOrvaneSpecialRepeatCount, isLunarLeapMonthRepeat });
  }

  /** The dates of a rule without a start, such as a festival's, in a window. Cuts both arguments to midnight in place. */
  occurrenceDatesOfRRule(...bareRule: BareRuleArguments): OVCalendar[];
  /** The dates of a rule in a window. */
  occurrenceDatesOfRRule(...window: WindowArguments): OVCalendar[];
  occurrenceDatesOfRRule(...args: BareRuleArguments | WindowArguments): OVCalendar[] {
    if (args.length === 3) return this.datesOfBareRule(...args);
    const [repeatFlag, startDueDate, repeatFrom, exDates, limitBeginDate, limitEndTime, timeZoneId, leapMonths] = args;
    const window = { limitBeginDate, limitEndTime, isLunarLeapMonthRepeat: leapMonths };
    return this.calculate({ repeatFlag, startDueDate, repeatFrom, exDates, timeZoneId, ...window });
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
    const task = { repeatFlag, startDueDate, exDates, repeatFrom, completedTime, timeZoneId };
    return this.calculate({ ...task, limit, skipCurrentRecurring: true });
  }

  private datesOfBareRule(...[repeatFlag, limitBeginDate, limitEndTime]: BareRuleArguments): OVCalendar[] {
    if (!limitBeginDate) return [];
    // Calendar rules yield only dates after their start, so the series starts the day before the window.
    const startDueDate = new OVCalendar(limitBeginDate.getTimeInMillis());
    startDueDate.add(OVCalendar.DAY_OF_MONTH, -1);
    DateTimeUtils.clearValueAfterDay(limitBeginDate);
    if (limitEndTime) DateTimeUtils.clearValueAfterDay(limitEndTime);
    const window = { limitBeginDate, limitEndTime };
    return this.calculate({
      repeatFlag,
      startDueDate,
      repeatFrom: FROM_DUE_DATE,
      skipCurrentRecurring: true,
      ...window,
    });
  }

  private calculate(request: Request): OVCalendar[] {
    const { repeatFlag } = request;
    try {
      const query = queryOf(request);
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

function requestOf(object: RecurringObject): Request {
  const { repeatFlag, repeatFrom = FROM_DUE_DATE, startDate, exDates, completedTime, timeZoneId } = object;
  return { repeatFlag, repeatFrom, startDueDate: startDate, exDates, completedTime, timeZoneId };
}

/** Fills in the defaults. Returns null if the date that the series runs from is missing. */
function queryOf(request: Request): Query | null {
  const { startDueDate, repeatFrom = null, completedTime = null } = request;
  const isFromCompletion = repeatFrom === RepeatFromStatus.RepeatFromStatusCompletetime;
  if (!startDueDate || (isFromCompletion && !completedTime)) return null;
  return {
    startDueDate,
    repeatFrom,
    exDates: request.exDates ?? [],
    limitBeginDate: request.limitBeginDate ?? null,
    limitEndTime: request.limitEndTime ?? null,
    completedTime: isFromCompletion ? completedTime : null,
    limit: request.limit ?? 0,
    skipCurrentRecurring: request.skipCurrentRecurring ?? false,
    timeZoneId: request.timeZoneId ?? null,
    isOrvaneSpecialRepeatCount: request.isOrvaneSpecialRepeatCount ?? true,
    overrideBeginDate: request.overrideBeginDate ?? true,
    isLunarLeapMonthRepeat: request.isLunarLeapMonthRepeat ?? true,
  };
}

function causeOf(error: unknown): unknown {
  return (error as Error | null)?.cause ?? null;
}
