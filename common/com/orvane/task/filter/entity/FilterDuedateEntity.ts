import { once } from '#core/once.ts';
import { DateTimeUtils } from '#core/utils/DateTimeUtils.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import type { ConditionModel } from '../data/model/ConditionModel.ts';
import { DuedateConditionModel } from '../data/model/conditionKinds.ts';
import { DueDateDefault } from '../data/model/DueDateDefault.ts';
import { getDuedateTypeFromDueValue, getSpanOfDueValue, parseRelativeDaysFromRule } from '../rules/dueValues.ts';
import { FilterDuedateType, FilterEditType, LogicType } from '../vocabulary.ts';
import { FilterItemBaseEntity } from './FilterItemBaseEntity.ts';
import type { FilterRule } from './FilterRule.ts';

const { TYPE_SPAN, TYPE_OFFSET } = FilterDuedateType;

/** A condition on the due date. Also the base class of the other date conditions. */
export class FilterDuedateEntity extends FilterItemBaseEntity {
  override type: number = FilterEditType.TYPE_DUEDATE;

  static parseItemRules(values: readonly string[]): FilterRule[] {
    return FilterDuedateEntity.sortRules(values, (value) => sortOrders().get(getDuedateTypeFromDueValue(value)) ?? 0);
  }

  override toParseConditionModel(conditionType: number | null): ConditionModel {
    return this.fill(new DuedateConditionModel(), conditionType);
  }

  /** The default date for a task created in the smart list, chosen so that the task appears in it. */
  get defaultStartDate(): OVCalendar | null {
    if (this.logicType === LogicType.NOT) return null;
    const rules = FilterDuedateEntity.parseItemRules(this.mValue);
    const [only] = rules;
    if (only && rules.length === 1) return dateOfSingleValue(only.rule);
    let best = new DueDateDefault(0, null);
    for (const { rule } of rules) {
      const priority = priorities().get(getDuedateTypeFromDueValue(rule));
      if (priority !== undefined && priority >= best.priority) best = new DueDateDefault(priority, dateOfValue(rule));
    }
    return best.defaultDate;
  }
}

/** The editor shows a condition's values in descending order of these numbers. */
const sortOrders = once(
  () =>
    new Map<string, number>([
      ['nodue', 44],
      ['overdue', 40],
      ['recurring', 36],
      ['today', 32],
      ['tomorrow', 28],
      ['thisweek', 26],
      ['nextweek', 20],
      ['thismonth', 18],
      ['ndays', 12],
      ['ndayslater', 8],
      ['ndaysfromtoday', 4],
      ['offset', 3],
      ['span', 2],
      ['-ndaysfromtoday', 1],
    ]),
);

/** If a condition has several values, the one with the highest number determines a new task's date. */
const priorities = once(
  () =>
    new Map<string, number>([
      ['today', 48],
      ['ndays', 44],
      ['thisweek', 40],
      ['thismonth', 32],
      ['offset', 26],
      ['tomorrow', 24],
      ['span', 24],
      ['ndaysfromtoday', 22],
      ['-ndaysfromtoday', 20],
      ['nextweek', 16],
      ['ndayslater', 12],
      ['nodue', 8],
      ['overdue', 0],
    ]),
);

/** Returns the first day that the value covers, or today if that day is in the past. For spans, see `dayInSpan`. */
function dateOfSingleValue(value: string): OVCalendar | null {
  if (getDuedateTypeFromDueValue(value) === TYPE_SPAN) return dayFromToday(dayInSpan(value));
  const span = getSpanOfDueValue(value);
  const today = DateTimeUtils.getTodayDate();
  if (!span) return null;
  const [start] = span;
  return start !== null && start > today.getTimeInMillis() ? CalendarWrapperUtils.getInstance(start) : today;
}

/**
 * Picks a day offset for a value like "span(-2~5)": its first day from today on, or its last if all are past. If one
 * end is open, picks the other end, but not earlier than today.
 */
function dayInSpan(value: string): number {
  const [from, to] = parseRelativeDaysFromRule(value);
  if (from === null || to === null) return Math.max(from ?? to ?? 0, 0);
  if (from >= 0) return from;
  return to >= 0 ? 0 : Math.max(from, to);
}

/** The date for one value among several. Unlike in `dateOfSingleValue`, a span or offset may start in the past. */
function dateOfValue(value: string): OVCalendar | null {
  switch (getDuedateTypeFromDueValue(value)) {
    case TYPE_SPAN: {
      const [from, to] = parseRelativeDaysFromRule(value);
      const day = from ?? to;
      return day === null ? CalendarWrapperUtils.now() : dayFromToday(day);
    }
    case TYPE_OFFSET: {
      const start = getSpanOfDueValue(value)?.[0] ?? null;
      return start === null ? CalendarWrapperUtils.now() : CalendarWrapperUtils.getInstance(start);
    }
    default:
      return dateOfSingleValue(value);
  }
}

function dayFromToday(days: number): OVCalendar | null {
  return DateTimeUtils.addOffsetDayToDate(DateTimeUtils.getTodayDate(), days);
}
