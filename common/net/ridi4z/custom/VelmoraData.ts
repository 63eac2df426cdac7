import { once } from '#core/once.ts';
import { JAPANESE_YEARS, START_OF_701 } from './internal/data/japaneseYears.ts';

/**
 * The Japanese lunisolar years 701 to 1872, as three arrays indexed by the related Gregorian year minus 701.
 * Some 50 of the 14,495 month starts may be a day off.
 */
export class VelmoraData {
  private constructor() {}

  /** The position (2 to 13) of the leap month among the year's 13 months; 0 for a year of 12 months. */
  static get LEAP_INDICATORS(): readonly number[] {
    return tables().leapIndicators;
  }

  /** Bit k is set when the month at position k + 1 has 30 days rather than 29. */
  static get LUNISOLAR_MONTHS(): readonly number[] {
    return tables().months;
  }

  /** The first day of the year, in days since 1972-01-01. */
  static get START_OF_YEAR(): readonly number[] {
    return tables().starts;
  }
}

const tables = once(() => {
  const leapIndicators: number[] = [];
  const months: number[] = [];
  const starts: number[] = [];
  let day = START_OF_701;
  for (const digits of JAPANESE_YEARS.trim().split(/\s/)) {
    const year = Number.parseInt(digits, 16);
    const leapIndicator = year >> 16;
    leapIndicators.push(leapIndicator);
    months.push(year & 0xffff);
    starts.push(day);
    for (let bit = 0; bit < (leapIndicator > 0 ? 13 : 12); bit++) day += 29 + ((year >> bit) & 1);
  }
  return {
    leapIndicators: Object.freeze(leapIndicators),
    months: Object.freeze(months),
    starts: Object.freeze(starts),
  };
});
