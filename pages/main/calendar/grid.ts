import { dayOf, lengthOfMonth, weekdayOf } from '#core/gregorian.ts';
import { CalendarWrapperUtils } from '#task/index.ts';
import { fieldsOfDay } from '../dates/days.ts';

/** What the calendar shows: a month, named by its first day, and a chosen day in that month's grid. */
export interface Position {
  month: number;
  day: number;
}

export const monthOf = (day: number): number => day - fieldsOfDay(day).day + 1;

export const positionAt = (day: number): Position => ({ month: monthOf(day), day });

/** Weeks begin on the locale's first weekday. */
const startOfWeek = (day: number): number =>
  day - ((weekdayOf(day) + 8 - CalendarWrapperUtils.getFirstDayOfWeek()) % 7);

/** The same day of another month, or that month's last day. */
export function addMonths(day: number, count: number): number {
  const date = fieldsOfDay(day);
  const months = date.year * 12 + date.month - 1 + count;
  const [year, month] = [Math.floor(months / 12), (months % 12) + 1];
  return dayOf(year, month, Math.min(date.day, lengthOfMonth(year, month)));
}

/** The whole weeks that cover a month. */
export const gridOf = (month: number): { firstDay: number; lastDay: number } => ({
  firstDay: startOfWeek(month),
  lastDay: startOfWeek(addMonths(month, 1) - 1) + 6,
});

/** The month turns only for a day outside its grid, so that a clicked cell stays under the pointer. */
export function chooseDay({ month }: Position, day: number): Position {
  const { firstDay, lastDay } = gridOf(month);
  return day >= firstDay && day <= lastDay ? { month, day } : positionAt(day);
}

/** A chosen day of a neighbouring month gives way to the new month's first day. */
export const turnMonth = ({ month, day }: Position, count: number): Position =>
  positionAt(addMonths(monthOf(day) === month ? day : month, count));

/** Where a key pressed in the grid leads; undefined for other keys. */
export function positionAfterKey(position: Position, key: string): Position | undefined {
  if (key === 'PageUp' || key === 'PageDown') return turnMonth(position, key === 'PageUp' ? -1 : 1);
  const { day } = position;
  const target = new Map([
    ['ArrowLeft', day - 1],
    ['ArrowRight', day + 1],
    ['ArrowUp', day - 7],
    ['ArrowDown', day + 7],
    ['Home', startOfWeek(day)],
    ['End', startOfWeek(day) + 6],
  ]).get(key);
  return target === undefined ? undefined : chooseDay(position, target);
}
