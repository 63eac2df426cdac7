/*
 * Builds operators that move a date to a chosen occurrence of a weekday in the same month. The
 * named setters all pass through `setTo`, which captures the ordinal and weekday, and the date
 * arithmetic runs later, when the operator is applied to an entity.
 */
import { ChronoException } from '#core/errors.ts';
import { once } from '#core/once.ts';
import { required } from '#core/required.ts';
import { AbstractDateElement } from './AbstractDateElement.ts';
import { CalendarUnit } from './CalendarUnit.ts';
import { ElementOperator } from './ElementOperator.ts';
import { type AnyEntity, ChronoOperator } from './engine/ChronoOperator.ts';
import { INTEGER } from './engine/ValueType.ts';
import { daysToOrdinal, LAST } from './internal/date/weekRules.ts';
import type { OrdinalWeekdayElement } from './OrdinalWeekdayElement.ts';
import { PlainDate } from './PlainDate.ts';
import type { Weekday } from './Weekday.ts';

/** The occurrence of a weekday within its month, as in "the second Friday" or "the last Monday". */
export class WeekdayInMonthElement extends AbstractDateElement<number> implements OrdinalWeekdayElement {
  /**
   * The maximum is 5 because days 29 to 31 can hold a fifth occurrence, while a sixth would need
   * at least 36 days.
   */
  private static readonly instance = once(() => new WeekdayInMonthElement('WEEKDAY_IN_MONTH', INTEGER, 1, 5, 'F'));

  static readonly LAST = LAST;

  static get INSTANCE(): WeekdayInMonthElement {
    return WeekdayInMonthElement.instance();
  }

  setToFirst(dayOfWeek: Weekday): ElementOperator {
    return this.setTo(1, dayOfWeek);
  }

  setToSecond(dayOfWeek: Weekday): ElementOperator {
    return this.setTo(2, dayOfWeek);
  }

  setToThird(dayOfWeek: Weekday): ElementOperator {
    return this.setTo(3, dayOfWeek);
  }

  setToFourth(dayOfWeek: Weekday): ElementOperator {
    return this.setTo(4, dayOfWeek);
  }

  setToLast(dayOfWeek: Weekday): ElementOperator {
    return this.setTo(LAST, dayOfWeek);
  }

  /** If the month has no such occurrence, the result is in a neighbouring month. */
  setTo(ordinal: number, dayOfWeek: Weekday): ElementOperator {
    // Checked here so that a missing weekday fails when the operator is created, not when it is
    // first applied.
    required(dayOfWeek, 'Missing value.');
    const change = new ChronoOperator((entity: AnyEntity) => {
      if (!entity.contains(PlainDate.CALENDAR_DATE)) {
        throw new ChronoException(`Rule not found for ordinal day of week in month: ${entity}`);
      }
      const date: PlainDate = entity.get(PlainDate.CALENDAR_DATE);
      // The result is a signed distance from the current day. For Wednesday the 15th and the
      // second Friday, the Fridays fall on the 3rd and 10th, so the distance is -5.
      const days = daysToOrdinal(date.getDayOfMonth(), date.lengthOfMonth(), date.dayOfWeek, ordinal, dayOfWeek);
      // Only the date part is replaced, so the operator also works on entities that hold more than
      // a date.
      return entity.with(PlainDate.CALENDAR_DATE, date.plus(days, CalendarUnit.DAYS));
    });
    return new ElementOperator(this, ElementOperator.OP_WIM, change);
  }
}
