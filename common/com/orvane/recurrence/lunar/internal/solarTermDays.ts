import { TERM_DAYS, TERM_MINUTES, TERM_NAMES } from './data/solarTerms.ts';

export const FIRST_TABLE_YEAR = 2000;
export const LAST_TABLE_YEAR = 2099;
const TROPICAL_YEAR_MS = 31_556_925_974.7;

export function isTableYear(year: number): boolean {
  return year >= FIRST_TABLE_YEAR && year <= LAST_TABLE_YEAR;
}

/** The name of the solar term on a Gregorian day (month 1 to 12), or an empty string. */
export function solarTermOn(year: number, month: number, day: number): string {
  const first = 2 * (month - 1);
  const term = [first, first + 1].find((index) => dayOfTerm(year, index) === day);
  return TERM_NAMES[term ?? -1] ?? '';
}

/** The day of the month on which a term (0 to 23) falls. Outside the table it is an estimate that can be a day off. */
export function dayOfTerm(year: number, term: number): number | undefined {
  const row = TERM_DAYS[term];
  const minutes = TERM_MINUTES[term];
  if (!row || minutes === undefined) return undefined;
  if (isTableYear(year)) return row[0] + Number(row[1][year - FIRST_TABLE_YEAR]);
  // The first term of 1900 in Chinese time. It is stored and read as UTC so that the user's zone has no effect.
  const base = Date.UTC(1900, 0, 6, 2, 5);
  return new Date(TROPICAL_YEAR_MS * (year - 1900) + 60_000 * minutes + base).getUTCDate();
}
