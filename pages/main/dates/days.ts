// On this page a calendar date is a `day`: the number of days since 1970-01-01, without a time zone.
import { dateOf, dayIn, dayOf, monthIn, yearIn } from '#core/gregorian.ts';
import { CalendarWrapperUtils, OVCalendar } from '#task/index.ts';
import type { TaskDate } from '../../../shell/messages.ts';

export const MS_PER_DAY = 86_400_000;

export const now = (): number => CalendarWrapperUtils.currentTimeMillis();

export const currentZone = (): string => CalendarWrapperUtils.getCurrentTimeZoneID();

/** The date that a calendar value shows in its own zone. */
export const dayOfCalendar = ({ year, month, day }: OVCalendar): number => dayOf(year, month + 1, day);

export const minutesOfCalendar = ({ hour, minute }: OVCalendar): number => hour * 60 + minute;

/** The date of an instant in the current zone. */
export const dayAt = (instant: number): number => dayOfCalendar(new OVCalendar(instant));

export const today = (): number => dayAt(now());

/** The month counts from 1. */
export function fieldsOfDay(day: number): { year: number; month: number; day: number } {
  const date = dateOf(day);
  return { year: yearIn(date), month: monthIn(date), day: dayIn(date) };
}

/** A time of a day in a zone. A time that the clocks skip moves forward by the skipped amount. */
export function calendarAt(day: number, minutes = 0, timeZone = currentZone()): OVCalendar {
  const date = fieldsOfDay(day);
  const wallClock = new OVCalendar(date.year, date.month - 1, date.day, 0, minutes, 0, 0, timeZone);
  return new OVCalendar(wallClock.getTimeInMillis(), timeZone);
}

export const midnightOf = (day: number): number => calendarAt(day).getTimeInMillis();

/** A timed date in the given zone, or an all-day date (`minutes` null), which always belongs to the current zone. */
export function taskDate(day: number, minutes: number | null = null, timeZone = currentZone()): TaskDate {
  const zone = minutes === null ? currentZone() : timeZone;
  return { instant: calendarAt(day, minutes ?? 0, zone).getTimeInMillis(), day, minutes, timeZone: zone };
}

/** The same time of day on another day. */
export const onDay = ({ minutes, timeZone }: TaskDate, day: number): TaskDate => taskDate(day, minutes, timeZone);

/** The day on which the user sees the date. For a timed task of another zone that can differ from `date.day`. */
export const localDay = (date: TaskDate): number => (date.minutes === null ? date.day : dayAt(date.instant));
