/*
 * Turns the due values of a rule into in-memory filters. The kind of a value settles the undated
 * and recurring cases; otherwise the value is resolved to a span, and which of its ends are null
 * decides the filter class. The current date is read once per `build` call, so the filters built
 * together agree on `today`.
 */
import { DateTimeUtils } from '#core/utils/DateTimeUtils.ts';
import { getDuedateTypeFromDueValue, getSpanOfDueValue } from '../../../rules/dueValues.ts';
import { FilterDuedateType } from '../../../vocabulary.ts';
import type { LogicFilter } from '../../LogicFilter.ts';
import {
  CompletedTimeLaterLogicFilter,
  CompletedTimeLaterWithOverdueLogicFilter,
  CompletedTimeOverdueLogicFilter,
  CompletedTimeSpanLogicFilter,
} from './CompletedTimeLogicFilter.ts';
import {
  DuedateLaterLogicFilter,
  DuedateLaterWithOverdueLogicFilter,
  DuedateOverdueLogicFilter,
  DuedateSpanLogicFilter,
  RepeatFlagNotNullLogicFilter,
  StartDateNotNullLogicFilter,
  StartDateNullLogicFilter,
} from './DuedateLogicFilter.ts';

const { TYPE_NODUE, TYPE_RECURRING, TYPE_NDAYS_LATER } = FilterDuedateType;

export class DuedateLogicFilterBuild {
  /** Builds one filter per recognized value. Pass `dueDate` = false to filter on the completion time. */
  static build(dates: readonly string[], dueDate = true): LogicFilter[] {
    const today = DateTimeUtils.getCurrentDate().getTimeInMillis();
    // A null result becomes an empty array, so an unrecognized value is dropped and the result can
    // be shorter than `dates`.
    return dates.flatMap((value) => toFilter(value, dueDate, today) ?? []);
  }
}

function toFilter(value: string, dueDate: boolean, today: number): LogicFilter | null {
  const kind = getDuedateTypeFromDueValue(value);
  // These two kinds are settled before the span lookup and ignore `dueDate`.
  if (kind === TYPE_NODUE) return new StartDateNullLogicFilter(today);
  if (kind === TYPE_RECURRING) return new RepeatFlagNotNullLogicFilter();
  const span = getSpanOfDueValue(value);
  if (!span) return null;
  const [start, end] = span;
  if (start !== null && end !== null) {
    return new (dueDate ? DuedateSpanLogicFilter : CompletedTimeSpanLogicFilter)(start, end, today);
  }
  // At least one end is null from here on. With both null, any dated item matches.
  if (end !== null) return new (dueDate ? DuedateOverdueLogicFilter : CompletedTimeOverdueLogicFilter)(end, today);
  if (start === null) return new StartDateNotNullLogicFilter(today);
  return kind === TYPE_NDAYS_LATER
    ? new (dueDate ? DuedateLaterLogicFilter : CompletedTimeLaterLogicFilter)(start)
    : new (dueDate ? DuedateLaterWithOverdueLogicFilter : CompletedTimeLaterWithOverdueLogicFilter)(start, today);
}
