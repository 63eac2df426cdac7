import { EastAsianMonth } from '../../EastAsianMonth.ts';
import type { LeapMonthTable } from '../data/leapMonths.ts';
import type { MonthOrder } from '../MonthArithmetic.ts';

/** The months of each related Gregorian year, by a country's table. A year outside the table has no leap month. */
export class LeapMonthOrder implements MonthOrder<EastAsianMonth> {
  private readonly firstYear: number;
  private readonly leapMonths: readonly number[];

  constructor({ firstYear, years }: LeapMonthTable) {
    this.firstYear = firstYear;
    this.leapMonths = Array.from(years.join(''), (digit) => (digit === '.' ? 0 : Number.parseInt(digit, 16)));
  }

  /** The number of the year's leap month, or 0 if it has none. */
  leapMonth(year: number): number {
    return this.leapMonths[year - this.firstYear] ?? 0;
  }

  count(year: number): number {
    return this.leapMonth(year) > 0 ? 13 : 12;
  }

  monthAt(year: number, position: number): EastAsianMonth {
    const leapMonth = this.leapMonth(year);
    if (leapMonth === 0 || position <= leapMonth) return EastAsianMonth.valueOf(position);
    const month = EastAsianMonth.valueOf(position - 1);
    return month.number === leapMonth ? month.withLeap() : month;
  }

  positionOf(year: number, { number, isLeap }: EastAsianMonth): number {
    const leapMonth = this.leapMonth(year);
    return isLeap || (leapMonth > 0 && leapMonth < number) ? number + 1 : number;
  }

  /** A leap month that the year lacks becomes the ordinary month with its number. */
  inYear(year: number, month: EastAsianMonth): EastAsianMonth {
    return month.number === this.leapMonth(year) ? month : EastAsianMonth.valueOf(month.number);
  }

  rankOf(_year: number, { number, isLeap }: EastAsianMonth): number {
    return 2 * number + Number(isLeap);
  }
}
