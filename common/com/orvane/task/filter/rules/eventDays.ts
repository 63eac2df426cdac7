// Works out which days of the subscribed calendars a host must load for a smart list. The ranges may be too wide but
// never too narrow: every event that the rule selects overlaps at least one of them.
import { DateTimeUtils } from '#core/utils/DateTimeUtils.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { ConditionModel, type ConditionValues } from '../data/model/ConditionModel.ts';
import type { Filter } from '../entity/Filter.ts';
import { ParseUtils } from '../ParseUtils.ts';
import { toFilterModel } from '../ruleText.ts';
import { CategoryType, FilterDuedateType } from '../vocabulary.ts';
import {
  getDayCountOrZero,
  getDuedateTypeFromDueValue,
  getSpanOfDueValue,
  parseRelativeDaysFromRule,
} from './dueValues.ts';

/** A half-open range of day offsets from today. */
export type DayRange = readonly [first: number, second: number];

const FARTHEST_DAY = 90;
const EARLIEST_DAY = -360;
const ALL_DAYS: readonly DayRange[] = [[-Infinity, Infinity]];

/** Returns one range covering every event that the due values can select, or null if they don't limit the days. */
export function parseToDueDateSpanForEvents(defaultMinDayOffset: number, dueDates: readonly string[]): DayRange | null;
/** Returns the day ranges whose calendar events the smart list needs. */
export function parseToDueDateSpanForEvents(defaultMinDayOff: number, filter: Filter): DayRange[];
export function parseToDueDateSpanForEvents(
  earliest: number,
  source: readonly string[] | Filter,
): DayRange | DayRange[] | null {
  return 'rule' in source ? daysOfRule(earliest, source.rule) : daysOfValues(source);
}

function daysOfRule(earliest: number, rule: string | null): DayRange[] {
  if (!rule) return [[earliest, FARTHEST_DAY]];
  if (earliest >= FARTHEST_DAY) return [];
  if (!ParseUtils.rule2AdvanceConds(rule)?.length) return [[earliest, FARTHEST_DAY]];
  const { conditionOr, conditionAnd } = toFilterModel(rule);
  const ranges = conditionOr ? anyOf(childrenOf(conditionOr)) : allOf(childrenOf(conditionAnd));

  // An event that extends into the window from a range outside it must cover the window's first or last day.
  const clamp = (day: number) => Math.max(earliest, Math.min(day, FARTHEST_DAY - 1));
  const days = ranges.filter(([first, second]) => first < second);
  // An empty range, as from "today AND tomorrow", only matches events that span it. Loading one day finds those.
  for (const [first, second] of ranges) {
    if (first >= second && !days.some(([from, to]) => from <= first && second <= to)) days.push([first, first + 1]);
  }
  return merge(days.map(([first, second]) => [clamp(first), clamp(second - 1) + 1]));
}

/** Returns the ranges of each nested condition. A condition that isn't about dates can match on any day. */
function childrenOf(conditions: ConditionValues | ConditionModel | null): (readonly DayRange[])[] {
  const nodes = [conditions ?? []].flat().filter((node) => node instanceof ConditionModel);
  return nodes.flatMap(({ conditionName, conditionAndList: and, conditionOrList: or, conditionNotList: not }) => {
    const isDue = conditionName === CategoryType.CATEGORY_DUEDATE;
    // Events have no completion time, so it is safe to limit such a condition in the same way as a due date.
    const isDated = isDue || conditionName === CategoryType.CATEGORY_COMPLETED_TIME;
    const positive = (values: ConditionValues, join: typeof anyOf) => {
      const days = isDated ? daysOfValues(values.map(String)) : null;
      if (!days) return join(childrenOf(values));
      // EARLIEST_DAY represents an unbounded start, and the host's window may begin before it.
      return [days[0] > EARLIEST_DAY ? days : ([-Infinity, days[1]] as const)];
    };
    return [
      ...(and ? [positive(and, allOf)] : []),
      ...(or ? [positive(or, anyOf)] : []),
      ...(not ? [isDue ? daysOutside(not.map(String)) : ALL_DAYS] : []),
    ];
  });
}

function anyOf(children: readonly (readonly DayRange[])[]): readonly DayRange[] {
  return children.length === 0 ? ALL_DAYS : children.flat();
}

/** Intersects the ranges. Keeps empty intersections, because a long event can overlap two disjoint ranges. */
function allOf(children: readonly (readonly DayRange[])[]): readonly DayRange[] {
  return children.reduce(
    (ranges, child) => ranges.flatMap((a) => child.map((b): DayRange => [Math.max(a[0], b[0]), Math.min(a[1], b[1])])),
    ALL_DAYS,
  );
}

/** Returns the ranges that none of the values covers. */
function daysOutside(values: readonly string[]): DayRange[] {
  const covered = values.map(exactDays).filter((days): days is DayRange => days !== null && days[0] < days[1]);
  const gaps: DayRange[] = [];
  let start = -Infinity;
  for (const [first, second] of merge(covered)) {
    gaps.push([start, first]);
    start = second;
  }
  gaps.push([start, Infinity]);
  return gaps.filter(([first, second]) => first < second);
}

/** Returns one range that covers all the values, possibly with extra days. Its end is at least 0 (today). */
function daysOfValues(values: readonly string[]): DayRange | null {
  if (values.includes(FilterDuedateType.TYPE_RECURRING)) return null;
  const ranges = values.map(approximateDays).filter((days) => days !== null);
  if (ranges.length === 0) return null;
  return [Math.min(...ranges.map(([first]) => first)), Math.max(0, ...ranges.map(([, second]) => second))];
}

function approximateDays(value: string): DayRange | null {
  const days = exactDays(value);
  if (!days) return null;
  const [first, second] = days;
  const kind = getDuedateTypeFromDueValue(value);
  if (kind === FilterDuedateType.TYPE_SPAN || first === -Infinity || second === Infinity) {
    return [Math.max(first, EARLIEST_DAY), Math.min(second, FARTHEST_DAY)];
  }
  if (kind === FilterDuedateType.TYPE_NEXTWEEK) return [first, 14];
  return kind === FilterDuedateType.TYPE_OFFSET ? [first, second + 1] : days;
}

/** Returns null for a value that covers no days. Day counts aren't converted to dates, which they could overflow. */
function exactDays(value: string): DayRange | null {
  const count = getDayCountOrZero(value);
  switch (getDuedateTypeFromDueValue(value)) {
    case FilterDuedateType.TYPE_NDAYS:
      return [0, count];
    case FilterDuedateType.TYPE_NDAYS_LATER:
      return [count, Infinity];
    case FilterDuedateType.TYPE_NDAYSFROMTODAY:
      return [count, count + 1];
    case FilterDuedateType.TYPE_NEGATIVE_NDAYSFROMTODAY:
      return [0 - count, 1 - count]; // `0 - count` avoids the -0 that `-count` would produce
    case FilterDuedateType.TYPE_SPAN: {
      const [from, to] = parseRelativeDaysFromRule(value);
      return [from ?? -Infinity, (to ?? Infinity) + 1];
    }
    default: {
      const span = getSpanOfDueValue(value);
      return span && [span[0] === null ? -Infinity : dayOf(span[0]), span[1] === null ? Infinity : dayOf(span[1])];
    }
  }
}

function dayOf(instant: number): number {
  return DateTimeUtils.getCurrentDiff(CalendarWrapperUtils.getInstance(instant));
}

/** Sorts the ranges, and joins those that overlap or touch. */
function merge(ranges: readonly DayRange[]): DayRange[] {
  const merged: [number, number][] = [];
  for (const [first, second] of ranges.toSorted((a, b) => a[0] - b[0])) {
    const last = merged.at(-1);
    if (last && first <= last[1]) last[1] = Math.max(last[1], second);
    else merged.push([first, second]);
  }
  return merged;
}
