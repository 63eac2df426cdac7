// The repeat editor's model, and its conversion to and from a stored rule.
import { type CalendarRuleName, OrvRRule } from '#core/date/recurrence/index.ts';
import { dayOf, isDate, lengthOfMonth } from '#core/gregorian.ts';
import { type DateValue, DateValueImpl, Frequency, WeekdayNum } from '#ical/values/index.ts';
import { RepeatUtils } from '#recurrence/index.ts';
import { CalendarWrapperUtils } from '#task/index.ts';
import type { Task } from '../../../shell/messages.ts';
import { calendarAt, fieldsOfDay } from '../dates/days.ts';
import { REPEAT_FROM } from './repeatFrom.ts';

export type Unit = 'day' | 'week' | 'month' | 'year';
/** A calendar, identified by the prefix of its rule strings. */
export type Calendar = typeof GREGORIAN | CalendarRuleName;
export type Skip = keyof typeof SKIP_FLAGS;
export type DayKind = 'date' | 'weekday' | 'firstWorkday' | 'lastWorkday';

export const GREGORIAN = 'RRULE';
/** As a day of the month or as the ordinal of a weekday. */
export const LAST = -1;
/** Hebrew months count from Tishri as in a leap year. A rule on Adar I (6) has the same dates as one on Adar (7). */
export const [ADAR_I, ADAR] = [6, 7];

/**
 * Everything that the editor can set. Fields that don't apply keep their values, so that switching to another kind and
 * back loses nothing.
 */
export interface Repeat {
  kind: Unit | 'dates' | 'curve';
  interval: number;
  calendar: Calendar;
  /** How a monthly or yearly rule picks its day. */
  dayKind: DayKind;
  /** Of a weekly rule; 0 is Sunday. */
  weekdays: readonly number[];
  /** Of a monthly Gregorian rule, the only kind that can have several. */
  monthDays: readonly number[];
  /** `month` and `monthDay` count in `calendar`. */
  month: number;
  monthDay: number;
  /** With `weekday`: "the second Sunday". */
  ordinal: number;
  weekday: number;
  /** The chosen dates that are still to come, in ascending order. */
  dates: readonly number[];
  /** The stage that a forgetting curve has reached. */
  cycle: number;
  skip: Skip;
  end: 'never' | 'until' | 'count';
  until: number | null;
  /** Includes the current date. */
  count: number;
  from: Task['repeatFrom'];
}

const FREQUENCIES = { day: 'DAILY', week: 'WEEKLY', month: 'MONTHLY', year: 'YEARLY' } as const;

const SKIP_FLAGS = {
  none: { isSkipWeekend: false, isSkipLegalRestDay: false, isSkipWorkDay4CN: false },
  weekends: { isSkipWeekend: true, isSkipLegalRestDay: false, isSkipWorkDay4CN: false },
  holidays: { isSkipWeekend: false, isSkipLegalRestDay: true, isSkipWorkDay4CN: false },
  daysOff: { isSkipWeekend: true, isSkipLegalRestDay: true, isSkipWorkDay4CN: false },
  workdays: { isSkipWeekend: false, isSkipLegalRestDay: false, isSkipWorkDay4CN: true },
};
const SKIPS = Object.keys(SKIP_FLAGS) as Skip[];

export const hasUnit = (repeat: Repeat): repeat is Repeat & { kind: Unit } => repeat.kind in FREQUENCIES;

/** Only monthly and yearly rules can use a calendar other than the Gregorian one. */
export const hasCalendar = ({ kind }: Repeat): boolean => kind === 'month' || kind === 'year';

/** Whether the user picks the days. A repeat from completion uses the day of the completion instead. */
export const hasDays = (repeat: Repeat): boolean =>
  hasUnit(repeat) && repeat.kind !== 'day' && repeat.from !== REPEAT_FROM.completion;

export const hasMonthDays = (repeat: Repeat): boolean =>
  hasDays(repeat) && repeat.kind === 'month' && repeat.calendar === GREGORIAN && repeat.dayKind === 'date';

const isOnWorkday = ({ dayKind }: Repeat) => dayKind === 'firstWorkday' || dayKind === 'lastWorkday';

export const usesOfficialDays = (repeat: Repeat): boolean =>
  isOnWorkday(repeat) || (repeat.skip !== 'none' && repeat.skip !== 'weekends');

export function dayKindsOf(repeat: Repeat): DayKind[] {
  if (!hasCalendar(repeat) || !hasDays(repeat) || repeat.calendar !== GREGORIAN) return ['date'];
  return repeat.kind === 'month' ? ['date', 'weekday', 'firstWorkday', 'lastWorkday'] : ['date', 'weekday'];
}

export function skipsOf(repeat: Repeat): Skip[] {
  const { kind, interval, dayKind } = repeat;
  if (kind === 'curve' || isOnWorkday(repeat)) return ['none'];
  // On a fixed weekday, the other skips would remove either no date or nearly all. Chosen dates don't store them.
  const hasFixedWeekday = kind === 'week' || dayKind === 'weekday' || (kind === 'day' && interval % 7 === 0);
  return hasFixedWeekday || kind === 'dates' ? ['none', 'holidays'] : SKIPS;
}

/** Chosen dates, the forgetting curve and working days of the month never skip missed dates, so it isn't offered. */
export function startingPointsOf(repeat: Repeat): Repeat['from'][] {
  const { dueDate, completion, dueDateSkippingMissed: byDefault } = REPEAT_FROM;
  // Counted from completion, a task on its last chosen date could never be completed.
  if (repeat.kind === 'dates') return [byDefault];
  return repeat.kind === 'curve' || isOnWorkday(repeat) ? [byDefault, completion] : [byDefault, dueDate, completion];
}

export function monthsOf(calendar: Calendar): number[] {
  return calendar === 'HEBCAL' ? numbersUpTo(13).filter((month) => month !== ADAR_I) : numbersUpTo(12);
}

export function daysOfMonthOf({ kind, calendar, month }: Repeat): number[] {
  const LEAP_YEAR = 2024;
  if (calendar === GREGORIAN) return [...numbersUpTo(kind === 'year' ? lengthOfMonth(LEAP_YEAR, month) : 31), LAST];
  return [...numbersUpTo(calendar === 'PERSIAN' || calendar === 'SHAKA' ? 31 : 30), LAST];
}

const numbersUpTo = (last: number) => Array.from({ length: last }, (_, index) => index + 1);

/** Resets the fields whose values the calculator doesn't support in this combination. */
export function normalize(draft: Repeat): Repeat {
  const offered = <Value>(value: Value, values: Value[]) => (values.includes(value) ? value : values[0]);
  const repeat = { ...draft };
  if (!hasCalendar(repeat)) repeat.calendar = GREGORIAN;
  if (!hasUnit(repeat)) repeat.interval = 1;
  if (repeat.kind === 'dates') repeat.end = 'never';
  repeat.dayKind = offered(repeat.dayKind, dayKindsOf(repeat));
  repeat.skip = offered(repeat.skip, skipsOf(repeat));
  repeat.from = offered(repeat.from, startingPointsOf(repeat));
  repeat.monthDay = Math.min(repeat.monthDay, Math.max(...daysOfMonthOf(repeat)));
  return repeat;
}

/** Converts a day number to the calendar's month and day of the month. */
export function inCalendar(calendar: Calendar, day: number): Pick<Repeat, 'calendar' | 'month' | 'monthDay'> {
  const rule = new OrvRRule(`${calendar}:FREQ=YEARLY`);
  rule.setYearRRule(calendarAt(day, 0, 'UTC'));
  // Both are missing if the day is outside the calendar's range.
  return { calendar, month: monthOfRule(rule) ?? 1, monthDay: rule.byMonthDay[0] ?? 1 };
}

function monthOfRule({ calendarName, byMonth: [month] }: OrvRRule): number | undefined {
  return calendarName === 'HEBCAL' && month === ADAR_I ? ADAR : month;
}

/** The default repeat for a day: weekly. The fields of the other kinds are prefilled from that day too. */
export function repeatOn(day: number, calendar: Calendar = GREGORIAN): Repeat {
  const { num: ordinal, wday } = RepeatUtils.createMonthWeekdayNum(calendarAt(day, 0, 'UTC'));
  return {
    kind: 'week',
    interval: 1,
    ...inCalendar(calendar, day),
    dayKind: 'date',
    weekdays: [wday.jsDayNum],
    monthDays: [fieldsOfDay(day).day],
    ordinal,
    weekday: wday.jsDayNum,
    dates: [day],
    cycle: 0,
    skip: 'none',
    end: 'never',
    until: null,
    count: 10,
    from: REPEAT_FROM.dueDateSkippingMissed,
  };
}

/** The rule of a normalized repeat. */
export function toRule(repeat: Repeat): string {
  const rule = hasUnit(repeat) ? new OrvRRule(`${repeat.calendar}:FREQ=${FREQUENCIES[repeat.kind]}`) : new OrvRRule();
  rule.interval = repeat.interval;
  rule.isForgettingCurveRepeat = repeat.kind === 'curve';
  rule.cycle = repeat.cycle;
  rule.isCustomRepeat = repeat.kind === 'dates';
  rule.byCustomDate = repeat.dates.map(dateValueOf);
  if (hasDays(repeat)) writeDays(repeat, rule);
  Object.assign(rule, SKIP_FLAGS[repeat.skip]);
  if (repeat.end === 'count') rule.count = repeat.count;
  if (repeat.end === 'until' && repeat.until !== null) rule.until = dateValueOf(repeat.until);
  return rule.toOrvaneIcal();
}

/** Always writes the day. If it came from the task's date, the 31st would stay the 28th after February. */
function writeDays(repeat: Repeat, rule: OrvRRule): void {
  if (repeat.kind === 'year') rule.byMonth = [repeat.month];
  if (repeat.kind === 'week') {
    rule.byDay = repeat.weekdays.map((weekday) => new WeekdayNum(0, RepeatUtils.getWeekDay(weekday)));
    // In "every other week", this decides which weeks a Sunday belongs to.
    if (repeat.interval > 1) rule.setWkSt(RepeatUtils.getWeekDay(firstWeekday()));
  } else if (repeat.dayKind === 'weekday') {
    rule.byDay = [new WeekdayNum(repeat.ordinal, RepeatUtils.getWeekDay(repeat.weekday))];
  } else if (repeat.dayKind === 'date') {
    rule.byMonthDay = hasMonthDays(repeat) ? repeat.monthDays : [repeat.monthDay];
  }
  rule.isMonthFirstWorkDayRepeat = repeat.dayKind === 'firstWorkday';
  rule.isMonthLastWorkDayRepeat = repeat.dayKind === 'lastWorkday';
}

/** Reads the rule of a task that is due on `day`. Null if it is invalid or has a frequency that the editor lacks. */
export function fromRule(text: string, from: Repeat['from'], day: number): Repeat | null {
  let rule: OrvRRule;
  try {
    rule = new OrvRRule(text);
  } catch {
    return null;
  }
  const kind = kindOf(rule);
  if (!kind) return null;
  const defaults = repeatOn(day, rule.calendarName ?? GREGORIAN);
  const hasFlagsOf = (skip: Skip) =>
    Object.entries(SKIP_FLAGS[skip]).every(([flag, isSet]) => rule[flag as keyof typeof SKIP_FLAGS.none] === isSet);
  const chosen = rule.getCustomDateSorted().filter((date) => isDate(date.year(), date.month(), date.day()));
  return normalize({
    ...defaults,
    ...readDays(rule),
    kind,
    interval: Math.max(rule.interval, 1),
    month: monthOfRule(rule) ?? defaults.month,
    dates: [day, ...chosen.map(dayOfValue).filter((date) => date > day)],
    cycle: rule.cycle,
    skip: SKIPS.find(hasFlagsOf) ?? 'none',
    end: rule.until ? 'until' : rule.count > 0 ? 'count' : 'never',
    until: rule.until && dayOfValue(rule.until),
    count: rule.count || defaults.count,
    from,
  });
}

function kindOf(rule: OrvRRule): Repeat['kind'] | undefined {
  if (rule.isForgettingCurveRepeat) return 'curve';
  if (rule.isCustomRepeat) return 'dates';
  return (Object.keys(FREQUENCIES) as Unit[]).find((unit) => rule.freq === Frequency[FREQUENCIES[unit]]);
}

function readDays(rule: OrvRRule): Partial<Repeat> {
  const { byDay, byMonthDay } = rule;
  // The working-day flags are checked first: moving the task adds a BYMONTHDAY, which the calculator ignores.
  if (rule.isMonthFirstWorkDayRepeat) return { dayKind: 'firstWorkday' };
  if (rule.isMonthLastWorkDayRepeat) return { dayKind: 'lastWorkday' };
  if (byMonthDay.length > 0) return { monthDay: byMonthDay[0], ...(!rule.calendarName && { monthDays: byMonthDay }) };
  if (byDay.length === 0) return {};
  if (rule.freq === Frequency.WEEKLY) return { weekdays: byDay.map(({ wday }) => wday.jsDayNum) };
  return { dayKind: 'weekday', ordinal: byDay[0].num, weekday: byDay[0].wday.jsDayNum };
}

const firstWeekday = () => CalendarWrapperUtils.getFirstDayOfWeek() - 1;

/** The seven weekdays in the order of the user's week; 0 is Sunday. */
export const weekdaysInOrder = (): number[] => numbersUpTo(7).map((place) => (firstWeekday() + place - 1) % 7);

const dayOfValue = (date: DateValue) => dayOf(date.year(), date.month(), date.day());

function dateValueOf(dayNumber: number): DateValue {
  const { year, month, day } = fieldsOfDay(dayNumber);
  return new DateValueImpl(year, month, day);
}
