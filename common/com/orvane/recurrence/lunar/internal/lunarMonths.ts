import { utcDayOf } from '#chrono/base/utcDays.ts';
import { once } from '#core/once.ts';
import { LUNAR_INFO } from './data/lunarYears.ts';

export const FIRST_YEAR = 1900;
/** The last year that conversions and repeat rules accept. The table holds one more. */
export const LAST_YEAR = 2099;
/** The mean length of a lunar month in days. A month start estimated from it is at most two days off. */
export const SYNODIC_MONTH = 29.530588;

export interface LunarMonth {
  readonly year: number;
  /** 1 to 12. A leap month repeats the number of the month before it. */
  readonly number: number;
  readonly isLeap: boolean;
  /** Days since 1972-01-01. */
  readonly firstDay: number;
  readonly length: number;
}

/** New Year of the first lunar year, in days since 1972-01-01. */
export const firstTableDay = (): number => utcDayOf(FIRST_YEAR, 1, 31);

/** The number of the year's leap month, 0 when it has none, or null for a year outside the table. */
export function leapMonthOf(year: number): number | null {
  const entry = LUNAR_INFO[year - FIRST_YEAR];
  return entry === undefined ? null : entry & 0xf;
}

/** The 12 or 13 months of a year in order; empty for a year outside the table. */
export function monthsOfYear(year: number): readonly LunarMonth[] {
  return table().years[year - FIRST_YEAR] ?? [];
}

export function findMonth(year: number, number: number, isLeap: boolean): LunarMonth | undefined {
  return monthsOfYear(year).find((month) => month.number === number && month.isLeap === isLeap);
}

/** The month that contains a day, given as days since 1972-01-01; undefined outside the table. */
export function monthContaining(day: number): LunarMonth | undefined {
  const { months } = table();
  const estimate = Math.floor((day - firstTableDay()) / SYNODIC_MONTH);
  for (let index = estimate - 1; index <= estimate + 1; index++) {
    const month = months[index];
    if (month && day >= month.firstDay && day < month.firstDay + month.length) return month;
  }
  return undefined;
}

const table = once(() => {
  let nextDay = firstTableDay();
  const years = LUNAR_INFO.map((entry, index) => {
    const months: LunarMonth[] = [];
    const append = (number: number, isLeap: boolean, lengthBit: number) => {
      const length = entry & lengthBit ? 30 : 29;
      months.push({ year: FIRST_YEAR + index, number, isLeap, firstDay: nextDay, length });
      nextDay += length;
    };
    for (let number = 1; number <= 12; number++) {
      append(number, false, 0x10000 >> number);
      if (number === (entry & 0xf)) append(number, true, 0x10000);
    }
    return months;
  });
  return { years, months: years.flat() };
});
