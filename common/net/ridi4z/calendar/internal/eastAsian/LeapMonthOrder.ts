import { EastAsianMonth } from '../../EastAsianMonth.ts';
import type { LeapMonthTable } from '../data/leapMonths.ts';
import type { MonthOrder } from '../MonthArithmetic.ts';

/** The months of each related Gregorian year in a lunisolar calendar: twelve, and at most one leap month. */
export class LeapMonthOrder implements MonthOrder<EastAsianMonth> {
  /** `leapMonth` returns the number of a year's leap month, or 0 if it has none. */
  constructor(readonly leapMonth: (year: number) => number) {}

  has(year: number, month: EastAsianMonth): boolean {
    return !month.isLeap || month.number === this.leapMonth(year);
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
    return this.has(year, month) ? month : EastAsianMonth.valueOf(month.number);
  }
}

/** The Chinese, Korean or Vietnamese months, from the country's table. A year outside the table has no leap month. */
export class TableMonthOrder extends LeapMonthOrder {
  constructor({ firstYear, years }: LeapMonthTable) {
    const leapMonths = Array.from(years.join(''), (digit) => (digit === '.' ? 0 : Number.parseInt(digit, 16)));
    super((year) => leapMonths[year - firstYear] ?? 0);
  }

  /** These calendars count whole years by month number. The Japanese calendar counts them by position. */
  rankOf(_year: number, { number, isLeap }: EastAsianMonth): number {
    return 2 * number + Number(isLeap);
  }
}
