import type { CalendarDate } from '../../engine/CalendarDate.ts';
import type { CalendarEra } from '../../engine/CalendarEra.ts';
import { Chronology } from '../../engine/Chronology.ts';
import type { ValueType } from '../../engine/ValueType.ts';
import { type AnyDate, GeneralTimestamp } from '../../GeneralTimestamp.ts';
import { weekdayOf } from '../../internal/date/weekRules.ts';
import { PlainTime } from '../../PlainTime.ts';
import type { Weekday } from '../../Weekday.ts';
import type { EraYearMonthDaySystem } from '../EraYearMonthDaySystem.ts';
import type { StdIntegerDateElement } from '../service/StdIntegerDateElement.ts';
import type { StdWeekdayElement } from '../service/StdWeekdayElement.ts';
import type { WeekdayInMonthElement } from '../WeekdayInMonthElement.ts';

/* These members are mixins, because `Calendrical` and `CalendarVariant` have no common base below `ChronoEntity`. */

// biome-ignore lint/suspicious/noExplicitAny: TypeScript requires this signature of a mixin's base.
type DateClass = abstract new (...args: any[]) => CalendarDate;

/** Mixin with the members that all calendar dates share: the weekday, adding a time of day, and the day elements. */
export function dayMembers<B extends DateClass>(Base: B) {
  abstract class DayMembers extends Base {
    static get DAY_OF_MONTH(): StdIntegerDateElement {
      return registeredElement(this, 'DAY_OF_MONTH');
    }
    static get DAY_OF_YEAR(): StdIntegerDateElement {
      return registeredElement(this, 'DAY_OF_YEAR');
    }
    static get DAY_OF_WEEK(): StdWeekdayElement {
      return registeredElement(this, 'DAY_OF_WEEK');
    }
    static get WEEKDAY_IN_MONTH(): WeekdayInMonthElement {
      return registeredElement(this, 'WEEKDAY_IN_MONTH');
    }

    get dayOfWeek(): Weekday {
      return weekdayOf(this.getDaysSinceEpochUTC());
    }

    at<T extends AnyDate<T>>(this: T, time: PlainTime): GeneralTimestamp<T> {
      return GeneralTimestamp.of(this, time);
    }

    atTime<T extends AnyDate<T>>(this: T, hour: number, minute: number): GeneralTimestamp<T> {
      return GeneralTimestamp.of(this, PlainTime.of(hour, minute));
    }
  }
  return DayMembers;
}

export function registeredElement<E>(type: object, name: string): E {
  return Chronology.lookup(type as ValueType<unknown>)?.findElement(name) as E;
}

/** Mixin with the members that are derived from a date's year, month, day and calendar system. */
export function yearMonthMembers<B extends DateClass>(Base: B) {
  abstract class YearMonthMembers extends Base {
    // A getter, because the emitted declarations drop "abstract" here, and a getter cannot override a property.
    abstract get era(): CalendarEra;
    abstract readonly year: number;
    abstract readonly monthNumber: number;
    abstract readonly dayOfMonth: number;

    abstract getCalendarSystem(): EraYearMonthDaySystem<CalendarDate>;

    get dayOfYear(): number {
      const newYear = this.getCalendarSystem().create(this.year, 1, 1);
      return this.getDaysSinceEpochUTC() - newYear.getDaysSinceEpochUTC() + 1;
    }

    lengthOfMonth(): number {
      return this.getCalendarSystem().getLengthOfMonth(this.era, this.year, this.monthNumber);
    }

    lengthOfYear(): number {
      return this.getCalendarSystem().getLengthOfYear(this.era, this.year);
    }

    hashCode(): number {
      return (17 * this.dayOfMonth + 31 * this.monthNumber + 37 * this.year) | 0;
    }
  }
  return YearMonthMembers;
}

/** The fields of a date as "1944-07-04", or with the month's name in place of its number. */
export function fieldsText(year: number, month: number | string, day: number): string {
  return `${String(year).padStart(4, '0')}-${String(month).padStart(2, '0')}-${String(day).padStart(2, '0')}`;
}
