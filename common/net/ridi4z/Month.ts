/*
 * Names the twelve months as fixed instances and converts between months and quarters. The
 * constructor's second argument counts from 0, but value counts from 1. The quarter arithmetic
 * depends on that, and so does test, which compares value with a date's getMonth().
 */
import type { GregorianDate } from './base/GregorianDate.ts';
import { GregorianMath } from './base/GregorianMath.ts';
import { CyclicPart } from './engine/DatePart.ts';
import { Quarter } from './Quarter.ts';

/** A month of the ISO calendar. */
export class Month extends CyclicPart<GregorianDate> {
  static readonly typeName = 'net.ridi4z.Month';
  static readonly JANUARY = new Month('JANUARY', 0);
  static readonly FEBRUARY = new Month('FEBRUARY', 1);
  static readonly MARCH = new Month('MARCH', 2);
  static readonly APRIL = new Month('APRIL', 3);
  static readonly MAY = new Month('MAY', 4);
  static readonly JUNE = new Month('JUNE', 5);
  static readonly JULY = new Month('JULY', 6);
  static readonly AUGUST = new Month('AUGUST', 7);
  static readonly SEPTEMBER = new Month('SEPTEMBER', 8);
  static readonly OCTOBER = new Month('OCTOBER', 9);
  static readonly NOVEMBER = new Month('NOVEMBER', 10);
  static readonly DECEMBER = new Month('DECEMBER', 11);

  static atStartOfQuarterYear(quarter: Quarter): Month {
    // Quarter 2 gives 2 * 3 - 2 = 4, April, and its last month is 2 * 3 = 6, June.
    return Month.valueOf(quarter.value * 3 - 2);
  }

  static atEndOfQuarterYear(quarter: Quarter): Month {
    return Month.valueOf(quarter.value * 3);
  }

  get quarterOfYear(): Quarter {
    // Rounding up puts months 4, 5 and 6 in quarter 2: May gives 5 / 3, which rounds up to 2.
    return Quarter.valueOf(Math.ceil(this.value / 3));
  }

  getLength(year: number): number {
    return GregorianMath.getLengthOfMonth(year, this.value);
  }

  test(context: GregorianDate): boolean {
    return context.getMonth() === this.value;
  }
}
