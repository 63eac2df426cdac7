import { DateTimeUtils } from '#core/utils/DateTimeUtils.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { EntityIdentify } from '#task/constant/records.ts';
import type { Filter } from '../entity/Filter.ts';
import { FilterDuedateEntity } from '../entity/FilterDuedateEntity.ts';
import type { FilterItemBaseEntity } from '../entity/FilterItemBaseEntity.ts';
import { FilterConditionModel } from '../FilterConditionModel.ts';
import { ParseUtils } from '../ParseUtils.ts';
import { FilterDuedateType, LogicType } from '../vocabulary.ts';
import {
  getDayCountOrZero,
  getDuedateTypeFromDueValue,
  parseOffsetFromRule,
  parseRelativeDaysFromRule,
} from './dueValues.ts';

/** Days counted from today; the second one is no longer part of the range. */
export type DayRange = readonly [first: number, second: number];

const FARTHEST_DAY = 90;
const EARLIEST_DAY = -360;

/** The days whose calendar events any of the due values can select; nothing when none of them names a day. */
export function parseToDueDateSpanForEvents(defaultMinDayOffset: number, dueDates: readonly string[]): DayRange | null;
/** The days whose calendar events the smart list needs. */
export function parseToDueDateSpanForEvents(defaultMinDayOff: number, filter: Filter): DayRange[];
export function parseToDueDateSpanForEvents(
  earliest: number,
  source: readonly string[] | Filter,
): DayRange | DayRange[] | null {
  return 'rule' in source ? daysOfRule(earliest, source.rule) : daysOfValues(source);
}

function daysOfRule(earliest: number, rule: string | null): DayRange[] {
  const allDays: DayRange[] = [[earliest, FARTHEST_DAY]];
  if (!rule) return allDays;
  const rows = ParseUtils.rule2AdvanceConds(rule) ?? [];
  let days: DayRange[] = [];
  rows.forEach(({ entity }, at) => {
    const own = entity && daysOfCondition(entity, earliest);
    if (!own) return;
    const and = at <= 1 || rows[at - 1]?.type === FilterConditionModel.TYPE_LOGIC_AND;
    days = days.length === 0 ? own : and ? intersection(days, own) : union(days, own);
  });
  const hasDate = rows.some(({ entity }) => entity instanceof FilterDuedateEntity);
  return intersection(hasDate ? days : allDays, allDays);
}

/** Nothing for conditions that say nothing about events. */
function daysOfCondition(entity: FilterItemBaseEntity, earliest: number): DayRange[] | null {
  const allDays: DayRange[] = [[earliest, FARTHEST_DAY]];
  if (entity instanceof FilterDuedateEntity) {
    const days = daysOfValues(entity.mValue);
    if (!days) return allDays;
    if (entity.logicType !== LogicType.NOT) return [days];
    return [
      [earliest, days[0]],
      [days[1], FARTHEST_DAY],
    ];
  }
  const namesEvents = entity.isListOrGroupEntity && entity.mValue.includes(EntityIdentify.FILTER_CALENDAR_ID);
  return namesEvents || entity.isKeywordsEntity ? allDays : null;
}

function daysOfValues(values: readonly string[]): DayRange | null {
  const ranges = values.flatMap((value) => {
    const days = daysOfValue(value);
    return days ? [days] : [];
  });
  if (ranges.length === 0) return null;
  return [Math.min(...ranges.map(([first]) => first)), Math.max(0, ...ranges.map(([, second]) => second))];
}

function daysOfValue(value: string): DayRange | null {
  switch (getDuedateTypeFromDueValue(value)) {
    case FilterDuedateType.TYPE_TODAY:
      return [0, 1];
    case FilterDuedateType.TYPE_TOMORROW:
      return [1, 2];
    case FilterDuedateType.TYPE_THISWEEK:
      return [0, DateTimeUtils.getCurrentDiff(DateTimeUtils.getLastDayInThisWeek()) + 1];
    case FilterDuedateType.TYPE_NEXTWEEK:
      return [dayOf(DateTimeUtils.getSpanInNextWeek()[0]), 14];
    case FilterDuedateType.TYPE_THISMONTH:
      return [0, DateTimeUtils.getCurrentDiff(DateTimeUtils.getLastDayInThisMonth()) + 1];
    case FilterDuedateType.TYPE_NDAYS:
      return [0, getDayCountOrZero(value)];
    case FilterDuedateType.TYPE_NDAYS_LATER:
      return [getDayCountOrZero(value), FARTHEST_DAY];
    case FilterDuedateType.TYPE_OVERDUE:
      return [EARLIEST_DAY, EARLIEST_DAY];
    case FilterDuedateType.TYPE_NDAYSFROMTODAY:
      return [getDayCountOrZero(value), getDayCountOrZero(value) + 1];
    case FilterDuedateType.TYPE_NEGATIVE_NDAYSFROMTODAY:
      return [0 - getDayCountOrZero(value), 1 - getDayCountOrZero(value)];
    case FilterDuedateType.TYPE_SPAN: {
      const [from, to] = parseRelativeDaysFromRule(value);
      return [Math.max(from ?? EARLIEST_DAY, EARLIEST_DAY), to === null || to > FARTHEST_DAY ? FARTHEST_DAY : to + 1];
    }
    case FilterDuedateType.TYPE_OFFSET: {
      const [start, end] = parseOffsetFromRule(value);
      return start === null || end === null ? [FARTHEST_DAY, FARTHEST_DAY] : [dayOf(start), dayOf(end) + 1];
    }
    default:
      return null;
  }
}

function dayOf(instant: number): number {
  return DateTimeUtils.getCurrentDiff(CalendarWrapperUtils.getInstance(instant));
}

function intersection(firsts: readonly DayRange[], seconds: readonly DayRange[]): DayRange[] {
  return firsts.flatMap(([first, second]) =>
    seconds
      .filter(([from, to]) => first < to && from < second)
      .map(([from, to]): DayRange => [Math.max(first, from), Math.min(second, to)]),
  );
}

/** Ranges that overlap or touch become one. */
function union(firsts: readonly DayRange[], seconds: readonly DayRange[]): DayRange[] {
  let joined: DayRange[] = [];
  for (const range of [...firsts, ...seconds]) {
    const touches = ([first, second]: DayRange) => first <= range[1] && range[0] <= second;
    const together = [range, ...joined.filter(touches)];
    joined = [
      ...joined.filter((other) => !touches(other)),
      [Math.min(...together.map(([first]) => first)), Math.max(...together.map(([, second]) => second))],
    ];
  }
  return joined;
}
