import type { TaskDate } from '../../../shell/messages.ts';
import { locale } from '../locale.ts';
import { currentZone, fieldsOfDay, localDay, MS_PER_DAY } from './days.ts';

/** Constructing a format takes about a hundred times as long as using it. */
const formats = new Map<string, Intl.DateTimeFormat>();

function dateFormat(options: Intl.DateTimeFormatOptions): Intl.DateTimeFormat {
  const key = JSON.stringify([locale.formats, options]);
  let format = formats.get(key);
  if (!format) formats.set(key, (format = new Intl.DateTimeFormat(locale.formats, options)));
  return format;
}

/**
 * Isolates a date or time in Hebrew or Arabic script from the left-to-right text around it, which would otherwise change
 * the order of its parts. One that also has English words, such as "Tomorrow", reads from left to right.
 */
export const isolate = (date: string): string =>
  /[\p{Script=Hebrew}\p{Script=Arabic}]/u.test(date) && !/\p{Script=Latin}/u.test(date) ? `\u2067${date}\u2069` : date;

export const formatDay = (day: number, options: Intl.DateTimeFormatOptions): string =>
  isolate(dateFormat({ ...options, timeZone: 'UTC' }).format(day * MS_PER_DAY));

/** The time of day in the current zone. */
export const formatTime = (instant: number): string =>
  isolate(dateFormat({ timeStyle: 'short', timeZone: currentZone() }).format(instant));

/** "Today", "Tomorrow" or "Yesterday"; otherwise the date, with its year unless that is the current one. */
export function formatRelativeDay(day: number, today: number): string {
  if (Math.abs(day - today) > 1) {
    const isThisYear = fieldsOfDay(day).year === fieldsOfDay(today).year;
    return formatDay(day, { year: isThisYear ? undefined : 'numeric', month: 'short', day: 'numeric' });
  }
  const word = new Intl.RelativeTimeFormat(locale.language, { numeric: 'auto' }).format(day - today, 'day');
  return word[0].toUpperCase() + word.slice(1);
}

export function formatTaskDate(date: TaskDate, today: number): string {
  const day = formatRelativeDay(localDay(date), today);
  return date.minutes === null ? day : isolate(`${day} ${formatTime(date.instant)}`);
}

/** The zone's everyday name, such as "Japan Standard Time". */
export function formatZoneName({ instant, timeZone }: TaskDate): string {
  const parts = dateFormat({ timeZone, timeZoneName: 'longGeneric' }).formatToParts(instant);
  return parts.find(({ type }) => type === 'timeZoneName')?.value ?? timeZone;
}
