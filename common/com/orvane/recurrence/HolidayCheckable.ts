import type { OVCalendar } from '#task/OVCalendar.ts';

/** The host's public holidays and official working days. A day is passed as midnight in the task's zone. */
export interface HolidayCheckable {
  /** Whether the day is a public holiday. */
  isRest(day: OVCalendar): boolean;
  /** Whether the day is declared a working day, even if it falls on a weekend. */
  isWorkday(day: OVCalendar): boolean;
}
