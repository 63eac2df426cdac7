import { OtherCalendar } from '#chrono/custom/index.ts';
import { Lunar } from '#recurrence/lunar/index.ts';
import type { OVCalendar } from '#task/index.ts';
import { calendarAt } from '../dates/days.ts';
import { locale } from '../locale.ts';

export const SECOND_CALENDARS = [
  'none',
  'lunar',
  'korean-lunar',
  'vietnam',
  'hijri',
  'hijri-kuwaiti',
  'hijri-saudi',
  'hebcal',
  'persian',
  'shaka',
] as const;

export type SecondCalendar = (typeof SECOND_CALENDARS)[number];

export interface DayLabel {
  /** For a cell of the grid. */
  short: string;
  /** With the month, for the chosen day. */
  full: string;
  /** A festival, a solar term or the first day of a month. */
  isSpecial: boolean;
}

/** Until the user has chosen, Chinese texts come with the Chinese calendar. */
export const secondCalendarOf = (preference: string | undefined): SecondCalendar =>
  SECOND_CALENDARS.find((calendar) => calendar === preference) ?? (locale.language === 'zh' ? 'lunar' : 'none');

/** Null without a second calendar, and for a day outside the calendar's range. */
export function dayLabel(calendar: SecondCalendar, day: number): DayLabel | null {
  if (calendar === 'none') return null;
  const date = calendarAt(day, 0, 'UTC');
  if (calendar === 'lunar') return chineseLabel(date);
  try {
    return otherLabel(calendar, date);
  } catch {
    return null;
  }
}

function chineseLabel(date: OVCalendar): DayLabel | null {
  const lunar = new Lunar(date);
  if (lunar.year === 0) return null;
  const name = lunar.holiday ?? lunar.getLunarDay();
  const monthAndDay = `${lunar.isLeap ? '闰' : ''}${lunar.toDisplayMonthDay()}`;
  const isNamed = !monthAndDay.endsWith(name);
  if (isNamed) return { short: name, full: `${monthAndDay} ${name}`, isSpecial: true };
  const isFirst = lunar.day === 1;
  return { short: isFirst ? lunar.lunarMonth : name, full: monthAndDay, isSpecial: isFirst };
}

/** The first day of a month is labelled with the month. */
function otherLabel(calendar: SecondCalendar, date: OVCalendar): DayLabel {
  const fields = OtherCalendar.calendarToOtherCalendar(calendar, date);
  const { EN, ZHCN } = OtherCalendar.LOCALE;
  const language = locale.language === 'zh' ? ZHCN : EN;
  const [year, month, day] = OtherCalendar.formatCalendar(calendar, ...fields, language.locale);
  const isFirst = fields[2] === 1;
  // These months are only numbers, so they need the day beside them, in the order that is usual in their country.
  const numbered = new Map([
    ['korean-lunar', `${month} ${day}`],
    ['vietnam', `${day}/${month}`],
  ]).get(calendar);
  return {
    short: isFirst ? (numbered ?? month) : day.trim(),
    full: numbered ?? `${day.trim()} ${month} ${year}`,
    isSpecial: isFirst,
  };
}
