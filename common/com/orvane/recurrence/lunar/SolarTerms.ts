import { isTableYear, solarTermOn } from './internal/solarTermDays.ts';

/** The 24 solar terms of the Chinese calendar in the years 2000 to 2099. */
export class SolarTerms {
  private constructor() {}

  /** The term on a Gregorian day (month 1 to 12), an empty string when there is none, or null for other years. */
  static tryGetSolarTerm(year: number, month: number, dayOfMonth: number): string | null {
    return isTableYear(year) ? solarTermOn(year, month, dayOfMonth) : null;
  }
}
