import { DateTimeUtils } from '#core/utils/DateTimeUtils.ts';
import { getDuedateTypeFromDueValue, getSpanOfDueValue } from '../../../dueValues.ts';
import { FilterDuedateType } from '../../../vocabulary.ts';
import type { LogicFilter } from '../../LogicFilter.ts';
import {
  CompletedTimeSpanLogicFilter,
  DuedateLaterLogicFilter,
  DuedateOverdueLogicFilter,
  DuedateSpanLogicFilter,
  RepeatFlagNotNullLogicFilter,
  StartDateNullLogicFilter,
} from './DuedateLogicFilter.ts';

const { TYPE_NODUE, TYPE_RECURRING, TYPE_NDAYS_LATER } = FilterDuedateType;
const { NEGATIVE_INFINITY: ALWAYS, POSITIVE_INFINITY: NEVER } = Number;

export class DuedateLogicFilterBuild {
  /** One condition for each value that is known; `dueDate` is false for completion times. */
  static build(dates: readonly string[], dueDate = true): LogicFilter[] {
    const today = DateTimeUtils.getCurrentDate().getTimeInMillis();
    return dates.flatMap((value) => toFilter(value, dueDate, today) ?? []);
  }
}

function toFilter(value: string, dueDate: boolean, today: number): LogicFilter | null {
  const kind = getDuedateTypeFromDueValue(value);
  if (kind === TYPE_NODUE) return new StartDateNullLogicFilter(today);
  if (kind === TYPE_RECURRING) return new RepeatFlagNotNullLogicFilter();
  const span = getSpanOfDueValue(value);
  if (!span) return null;
  const [first, second] = span;
  if (first === null && second === null) return new DuedateLaterLogicFilter(ALWAYS, today);
  if (!dueDate) return new CompletedTimeSpanLogicFilter(first ?? ALWAYS, second ?? NEVER);
  if (first === null) return new DuedateOverdueLogicFilter(second as number, today);
  if (second !== null) return new DuedateSpanLogicFilter(first, second, today);
  // "7dayslater" can't reach into the past, so its NOT leaves no note out.
  return new DuedateLaterLogicFilter(first, kind === TYPE_NDAYS_LATER ? ALWAYS : today);
}
