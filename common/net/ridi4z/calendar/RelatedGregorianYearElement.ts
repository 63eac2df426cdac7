/*
 * Works out, for a date of another calendar, the Gregorian year that contains day 1 of that date's
 * calendar year. The rule goes back from the date to that first day with the help of the
 * calendar's day-of-year element. The smallest and largest values come from the same calculation
 * on the calendar's first and last dates. Setting a value accepts the one that the date already
 * has and throws for the rest.
 */
import { IllegalArgumentException } from '#core/errors.ts';
import { yearIn } from '#core/gregorian.ts';
import { once } from '#core/once.ts';
import { GregorianMath } from '../base/GregorianMath.ts';
import { dateOfUtcDay } from '../base/utcDays.ts';
import { BasicElement } from '../engine/BasicElement.ts';
import type { ChronoElement } from '../engine/ChronoElement.ts';
import { type ElementRule, elementRule } from '../engine/ElementRule.ts';
import { EpochDays } from '../engine/EpochDays.ts';
import { INTEGER } from '../engine/ValueType.ts';
import type { AnyDate } from '../GeneralTimestamp.ts';

/** The Gregorian year in which a date's calendar year starts. It is read-only. */
export class RelatedGregorianYearElement extends BasicElement<number> {
  private static readonly instance = once(() => {
    const { MIN_YEAR, MAX_YEAR } = GregorianMath;
    return new RelatedGregorianYearElement('RELATED_GREGORIAN_YEAR', INTEGER, MIN_YEAR, MAX_YEAR, 'r');
  });

  static get SINGLETON(): RelatedGregorianYearElement {
    return RelatedGregorianYearElement.instance();
  }

  /** Creates the rule for a calendar, given its day-of-year element. */
  static rule<T extends AnyDate<T>>(dayOfYear: ChronoElement<number>): ElementRule<T, number> {
    // The day of the year counts from 1, hence the + 1: UTC day 100 as day 10 of its year leads to
    // 100 - 10 + 1 = 91.
    const yearOf = (date: T) => yearIn(dateOfUtcDay(date.getDaysSinceEpochUTC() - date.get(dayOfYear) + 1));
    const onDay = (date: T, day: number) => date.with(EpochDays.UTC, day);
    return elementRule<T, number>({
      getValue: yearOf,
      getMinimum: (date) => yearOf(onDay(date, date.getMinimum(EpochDays.UTC))),
      getMaximum: (date) => yearOf(onDay(date, date.getMaximum(EpochDays.UTC))),
      isValid: (date, value) => value === yearOf(date),
      withValue: (date, value) => {
        if (value === yearOf(date)) return date;
        throw new IllegalArgumentException('The related gregorian year is read-only.');
      },
    });
  }

  override isDateElement(): boolean {
    return true;
  }
}
