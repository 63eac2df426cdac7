import { OVCalendar } from '#task/OVCalendar.ts';

/** A wall-clock time such as "2024-01-31", "2024-01-31 09:00" or "2024-01-31 09:00:45.500". */
export function at(text: string, zone: string): OVCalendar {
  // Missing parts take the defaults: "2024-01-31 09:00" splits into 2024, 1, 31, 9 and 0, which
  // leaves seconds and milliseconds at 0.
  const [year = 0, month = 1, day = 1, hour = 0, minute = 0, second = 0, millis = 0] = text.split(/\D/).map(Number);
  return new OVCalendar(year, month - 1, day, hour, minute, second, millis, zone);
}

const two = (n: number) => String(n).padStart(2, '0');
export const dayText = ({ year, month, day }: OVCalendar) => `${year}-${two(month + 1)}-${two(day)}`;
/**
 * Seconds appear only when they are not 0, so "09:00" also asserts that there are none.
 */
export const timeText = ({ hour, minute, second }: OVCalendar) =>
  `${two(hour)}:${two(minute)}${second ? `:${two(second)}` : ''}`;
export const dateText = (date: OVCalendar) => `${dayText(date)} ${timeText(date)}`;
