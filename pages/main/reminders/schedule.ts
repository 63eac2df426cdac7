import type { Task, TaskDate } from '../../../shell/messages.ts';
import { calendarAt, now } from '../dates/days.ts';

const ALL_DAY_REMINDER_MINUTES = 9 * 60;

/** When the reminder of a date is due: at its time, or at 09:00 for an all-day date. */
export const reminderTime = (date: TaskDate): number =>
  date.minutes === null ? calendarAt(date.day, ALL_DAY_REMINDER_MINUTES).getTimeInMillis() : date.instant;

/** The reminder's state for a new date. A time that has already passed isn't announced: the user has just chosen it. */
export function reminderFor(isOn: boolean, date: TaskDate | null): Task['reminder'] {
  if (!isOn || !date) return 'off';
  return reminderTime(date) > now() ? 'armed' : 'fired';
}
