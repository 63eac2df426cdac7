import { once } from '#core/once.ts';
import { TERM_NAMES } from './internal/data/solarTerms.ts';
import { dayOfTerm, FIRST_TABLE_YEAR, isTableYear, LAST_TABLE_YEAR, solarTermOn } from './internal/solarTermDays.ts';

const termDatesByYear = once(() => {
  const years = new Map<number, string[]>();
  for (let year = FIRST_TABLE_YEAR; year <= LAST_TABLE_YEAR; year++) {
    const dates = TERM_NAMES.map((_, term) => (Math.floor(term / 2) + 1) * 100 + (dayOfTerm(year, term) ?? 0));
    years.set(
      year,
      dates.map((date) => String(date).padStart(4, '0')),
    );
  }
  return years;
});

/** The 24 solar terms of the Chinese calendar in the years 2000 to 2099. */
export class SolarTerms {
  static readonly solarTermNames = TERM_NAMES;

  private constructor() {}

  /** Each year's terms as "MMDD", in the order of `solarTermNames`. */
  static get solarTermData(): ReadonlyMap<number, readonly string[]> {
    return termDatesByYear();
  }

  /** The term on a Gregorian day (month 1 to 12), an empty string when there is none, or null for other years. */
  static tryGetSolarTerm(year: number, month: number, dayOfMonth: number): string | null {
    return isTableYear(year) ? solarTermOn(year, month, dayOfMonth) : null;
  }
}
