import { findMonth, type LunarMonth, monthContaining, SYNODIC_MONTH } from './lunarMonths.ts';

export interface LunarDate {
  readonly month: LunarMonth;
  readonly day: number;
}

/**
 * The lunar years, months and days from one date to the same or a later one. A leap month counts as a month, and day 30
 * matches the last day of a shorter month.
 */
export function lunarDifference(from: LunarDate, to: LunarDate): [years: number, months: number, days: number] {
  const days = to.day - Math.min(from.day, to.month.length);
  const monthOrder = to.month.number - from.month.number || Number(to.month.isLeap && !from.month.isLeap);
  const hasReachedAnniversary = monthOrder > 0 || (monthOrder === 0 && days >= 0);
  const anniversaryYear = hasReachedAnniversary ? to.month.year : to.month.year - 1;
  const years = anniversaryYear - from.month.year;

  // A leap month's anniversary falls in the ordinary month in years without that leap month.
  const anniversary =
    findMonth(anniversaryYear, from.month.number, from.month.isLeap) ??
    findMonth(anniversaryYear, from.month.number, false) ??
    from.month;
  const months = Math.max(0, Math.round((to.month.firstDay - anniversary.firstDay) / SYNODIC_MONTH));
  if (days >= 0) return [years, months, days];

  const previousLength = monthContaining(to.month.firstDay - 1)?.length ?? 0;
  return [years, months - 1, to.day + Math.max(previousLength - from.day, 0)];
}
