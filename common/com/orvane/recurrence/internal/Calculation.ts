import type { OrvRRule } from '#core/date/recurrence/OrvRRule.ts';
import { DateTimeUtils } from '#core/utils/DateTimeUtils.ts';
import { Frequency } from '#ical/values/Frequency.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { RepeatFromStatus } from '#task/RepeatFromStatus.ts';
import type { HolidayCheckable } from '../HolidayCheckable.ts';
import { createSeries, type Series } from './series.ts';
import { exceptionTest, isOfficialWorkDay, skipTest } from './skippedDays.ts';
import { lastInstantOf } from './until.ts';
import { instantOf, relabel, wallClockAt, wallClockOf } from './wallClock.ts';

/** The maximum number of dates examined from today or the window's start on, including skipped ones. */
const MAX_DRAWS = 3001;
/** The maximum number of dates examined before today or the window's start. */
const MAX_EARLY_DRAWS = 100_000;
/** A local time in a DST gap resolves to a later time, so `advanceTo` aims this far before its target. */
const ADVANCE_MARGIN_MS = 3 * 3_600_000;

/** The arguments of `RecurrenceGenerator.occurrenceDatesOfRule`, which documents them. */
export interface Query {
  startDueDate: OVCalendar;
  repeatFrom: string | null;
  exDates: readonly OVCalendar[];
  limitBeginDate: OVCalendar | null;
  limitEndTime: OVCalendar | null;
  /** Set only if the series repeats from completion. */
  completedTime: OVCalendar | null;
  limit: number;
  skipCurrentRecurring: boolean;
  timeZoneId: string | null;
  isOrvaneSpecialRepeatCount: boolean;
  overrideBeginDate: boolean;
  isLunarLeapMonthRepeat: boolean;
}

/** Iterates over a series once and applies its limits, skips and exceptions. Instants are epoch milliseconds. */
export class Calculation {
  private readonly zone: string;
  private readonly series: Series;
  private readonly start: number;
  /** Dates before this instant are skipped and don't count toward COUNT. */
  private readonly today: number;
  /** Dates before this instant count toward COUNT, but are not returned. */
  private readonly windowBegin: number;
  /** UNTIL or the window's end, whichever is earlier; inclusive. */
  private readonly end: number;
  private readonly isSkipped: (date: OVCalendar) => boolean;
  private readonly isException: (date: OVCalendar) => boolean;
  private readonly hasCount: boolean;
  /** A series with a COUNT includes its start date, even if the skip list or the window's start would exclude it. */
  private readonly alwaysHasStart: boolean;
  /** How many dates may still follow the start. The start always counts as one toward COUNT. */
  private remainingCount: number;

  /** Mutates `rule`. */
  constructor(
    rule: OrvRRule,
    private readonly query: Query,
    holidays: HolidayCheckable,
  ) {
    const zone = query.timeZoneId ?? CalendarWrapperUtils.getCurrentTimeZoneID();
    const due = wallClockOf(query.startDueDate, zone);
    const start = query.completedTime ? restartFromCompletion(rule, due, query.completedTime, zone) : due;
    dropDayWithoutMonth(rule);

    this.zone = zone;
    this.windowBegin = query.limitBeginDate?.getTimeInMillis() ?? -Infinity;
    this.end = Math.min(lastInstantOf(rule.until, start, zone), query.limitEndTime?.getTimeInMillis() ?? Infinity);
    this.isSkipped = skipTest(rule, query.repeatFrom, holidays);
    this.isException = exceptionTest(query.exDates);
    this.hasCount = rule.count > 0;
    this.alwaysHasStart = this.hasCount && start.dateInt === due.dateInt;
    this.remainingCount = this.hasCount ? rule.count - 1 : Infinity;
    this.series = createSeries(rule, start, {
      isWorkDay: (day) => isOfficialWorkDay(relabel(day, zone), holidays),
      isLunarLeapMonthRepeat: query.isLunarLeapMonthRepeat,
    });
    this.start = instantOf(this.series.start, zone);
    this.today =
      this.series.advanceTo && runsFromToday(query) ? DateTimeUtils.getTodayDate().getTimeInMillis() : -Infinity;
  }

  /** Appends the dates to `found` one by one, so that the caller keeps the earlier ones if an error is thrown. */
  collectInto(found: OVCalendar[]): void {
    const { dates, advanceTo, maxDayOfMonth = 31 } = this.series;
    const limit = this.query.limit > 0 ? this.query.limit : Infinity;
    const firstWanted = Math.max(this.today, this.windowBegin);
    // With a COUNT, the dates before the window have to be counted, so the iterator can't jump over them.
    const firstSeen = this.hasCount ? this.today : firstWanted;
    if (firstSeen - ADVANCE_MARGIN_MS > this.start) advanceTo?.(wallClockAt(firstSeen - ADVANCE_MARGIN_MS, this.zone));

    let [draws, earlyDraws] = [0, 0];
    let previous = this.query.skipCurrentRecurring ? this.start : this.start - 1;
    while (found.length < limit && this.remainingCount > 0 && draws < MAX_DRAWS && earlyDraws < MAX_EARLY_DRAWS) {
      if (!dates.hasNext()) return;
      const wallClock = dates.next();
      const instant = instantOf(wallClock, this.zone);
      if (instant > this.end) return;
      if (instant < firstWanted) earlyDraws++;
      else draws++;
      // Around a DST gap, different local times resolve to the same instant. Drop the duplicates.
      if (instant <= previous) continue;
      previous = instant;
      if (instant < firstSeen || wallClock.day > maxDayOfMonth) continue;
      const date = new OVCalendar(instant, this.zone);
      if (instant === this.start ? this.includesStart(date) : this.countDate(date, instant)) found.push(date);
    }
  }

  private includesStart(date: OVCalendar): boolean {
    if (this.alwaysHasStart) return this.query.isOrvaneSpecialRepeatCount || !this.isException(date);
    return this.start >= this.windowBegin && !this.isSkipped(date) && !this.isException(date);
  }

  /** Updates `remainingCount` for a date after the start. Returns whether the date belongs in the result. */
  private countDate(date: OVCalendar, instant: number): boolean {
    if (this.isSkipped(date)) return false;
    const isException = this.isException(date);
    if (!(isException && this.query.isOrvaneSpecialRepeatCount)) this.remainingCount--;
    return !isException && instant >= this.windowBegin;
  }
}

function runsFromToday({ repeatFrom, overrideBeginDate, limitBeginDate }: Query): boolean {
  const isDefaultMode = !repeatFrom || repeatFrom === RepeatFromStatus.RepeatFromStatusDefault;
  return isDefaultMode && (overrideBeginDate || !limitBeginDate);
}

/**
 * Removes BYMONTHDAY from a yearly rule without BYMONTH, which would otherwise be due every month. It is kept if it
 * restricts BYDAY, as in "Friday the 13th", which would otherwise be due every week.
 */
function dropDayWithoutMonth(rule: OrvRRule): void {
  const narrowsWeekday = !rule.calendarName && rule.byDay.length > 0;
  if (rule.freq === Frequency.YEARLY && rule.byMonth.length === 0 && !narrowsWeekday) rule.byMonthDay = [];
}

/** Clears the rule's BY parts that select days, and returns the new start: the completion day at the due time. */
function restartFromCompletion(rule: OrvRRule, due: OVCalendar, completedTime: OVCalendar, zone: string): OVCalendar {
  const start = wallClockAt(completedTime.getTimeInMillis(), zone);
  start.set(start.year, start.month, start.day, due.hour, due.minute, due.second);
  rule.byDay = [];
  rule.byMonth = [];
  rule.byMonthDay = [];
  rule.rfcRule.setByYearDay([]);
  rule.rfcRule.setByWeekNo([]);
  rule.rfcRule.setBySetPos([]);
  if (rule.freq === Frequency.YEARLY && !rule.calendarName) {
    // The fallback from 29 to 28 February only applies to an explicit BYMONTH and BYMONTHDAY.
    rule.byMonth = [start.month + 1];
    rule.byMonthDay = [start.day];
  } else if (rule.freq === Frequency.MONTHLY && rule.isLunarFrequency) {
    // Without BYMONTHDAY, a start on day 30 would skip the months of 29 days. The other calendars clamp it already.
    rule.setMonthlyRRule(start);
  }
  return start;
}
