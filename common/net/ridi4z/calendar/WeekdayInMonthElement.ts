/*
 * Numbers the occurrences of a weekday in a month by blocks of seven days, and moves dates between
 * them. Reading and setting the element keep the date's own weekday, so they need just the day of
 * the month. The `setTo` operators also choose the weekday, and therefore read the day-of-week
 * element as well.
 */
import { IllegalArgumentException } from '#core/errors.ts';
import { required } from '#core/required.ts';
import type { ChronoElement } from '../engine/ChronoElement.ts';
import type { ChronoEntity } from '../engine/ChronoEntity.ts';
import { type AnyEntity, ChronoOperator } from '../engine/ChronoOperator.ts';
import { type ElementRule, elementRule, given } from '../engine/ElementRule.ts';
import type { ValueType } from '../engine/ValueType.ts';
import type { AnyDate } from '../GeneralTimestamp.ts';
import { countInMonth, daysToOrdinal, LAST } from '../internal/date/weekRules.ts';
import type { Weekday } from '../Weekday.ts';
import type { OrdinalWeekdayElement } from './OrdinalWeekdayElement.ts';
import { dayOperator, daySteps } from './service/StdDateElement.ts';
import { StdIntegerDateElement } from './service/StdIntegerDateElement.ts';

/** The occurrence of a weekday within a calendar's month, as in "the second Friday" or "the last Monday". */
export class WeekdayInMonthElement extends StdIntegerDateElement implements OrdinalWeekdayElement {
  static readonly LAST = LAST;

  constructor(
    chronoType: ValueType<unknown>,
    private readonly dayOfMonth: ChronoElement<number>,
    private readonly dayOfWeek: ChronoElement<Weekday>,
  ) {
    // For months of up to 31 days the default maximum is 31 / 7 rounded down, 4. The rule works
    // out the maximum for a particular date separately.
    super('WEEKDAY_IN_MONTH', chronoType, 1, Math.floor(dayOfMonth.getDefaultMaximum() / 7), 'F', daySteps(7));
  }

  static getRule<T extends AnyDate<T>>(element: WeekdayInMonthElement): ElementRule<T, number> {
    const { dayOfMonth } = element;
    const rule: ElementRule<T, number> = elementRule({
      // Days 1 to 7 give 1 and days 8 to 14 give 2; day 15 gives 3.
      getValue: (date) => Math.ceil(date.get(dayOfMonth) / 7),
      getMinimum: () => 1,
      getMaximum: (date) => countInMonth(date.get(dayOfMonth), date.getMaximum(dayOfMonth)),
      withValue: (date, value) => {
        const wanted = given(value, 'Missing value.');
        if (!rule.isValid(date, wanted)) throw new IllegalArgumentException(`Invalid value: ${wanted}`);
        // Moving by whole weeks keeps the weekday: from day 3, occurrence 1, to occurrence 3 is 7
        // * (3 - 1) = 14 days, which leads to day 17.
        return dayOperator(7 * (wanted - rule.getValue(date))).apply(date);
      },
    });
    return rule;
  }

  setToFirst(dayOfWeek: Weekday): ChronoOperator<AnyEntity> {
    return this.setTo(1, dayOfWeek);
  }

  setToLast(dayOfWeek: Weekday): ChronoOperator<AnyEntity> {
    return this.setTo(WeekdayInMonthElement.LAST, dayOfWeek);
  }

  /** If the month has no such occurrence, the result is in a neighbouring month. */
  setTo(ordinal: number, dayOfWeek: Weekday): ChronoOperator<AnyEntity> {
    // Checked now, so that a missing weekday fails here and not later when the operator is
    // applied.
    required(dayOfWeek, 'Missing value.');
    return new ChronoOperator((date: ChronoEntity<AnyEntity>) => {
      // The fields are read when the operator is applied, so one operator can serve many dates.
      // From Monday the 3rd, the second Friday is the 14th, 11 days later.
      const [day, length] = [date.get(this.dayOfMonth), date.getMaximum(this.dayOfMonth)];
      return dayOperator(daysToOrdinal(day, length, date.get(this.dayOfWeek), ordinal, dayOfWeek)).apply(date);
    });
  }
}
