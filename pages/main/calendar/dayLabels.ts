import { OtherCalendar } from '#chrono/custom/index.ts';
import { Lunar } from '#recurrence/lunar/index.ts';
import type { OVCalendar } from '#task/index.ts';
import { calendarAt } from '../dates/days.ts';
import { locale } from '../locale.ts';
import { dayName, isLunisolar, monthName } from '../repeat/names.ts';
import { ADAR, ADAR_I, type Calendar } from '../repeat/Repeat.ts';

/** The calendars that can be shown beside the Gregorian one, and what repeat rules call them. */
export const REPEAT_CALENDARS = {
  lunar: 'LUNAR',
  'korean-lunar': 'KOREAN',
  vietnam: 'VIETNAM',
  hijri: 'HIJRI',
  'hijri-kuwaiti': 'KUWAITI',
  'hijri-saudi': 'SAUDI',
  hebcal: 'HEBCAL',
  persian: 'PERSIAN',
  shaka: 'SHAKA',
} as const satisfies Record<string, Calendar>;

type LabelledCalendar = keyof typeof REPEAT_CALENDARS;
export type SecondCalendar = 'none' | LabelledCalendar;

export const SECOND_CALENDARS = ['none', ...Object.keys(REPEAT_CALENDARS)] as SecondCalendar[];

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
function otherLabel(calendar: LabelledCalendar, date: OVCalendar): DayLabel {
  const fields = OtherCalendar.calendarToOtherCalendar(calendar, date);
  const names = (locale.language === 'zh' ? chineseNames : englishNames)(calendar, fields);
  const isFirst = fields[2] === 1;
  return { short: isFirst ? names.month : names.day, full: names.full, isSpecial: isFirst };
}

type Names = Record<'month' | 'day' | 'full', string>;
/** The flag means a leap month in the lunisolar calendars of East Asia, and a leap year in the others. */
type Fields = ReturnType<typeof OtherCalendar.calendarToOtherCalendar>;

/** The repeat editor's names. Where a leap year has two months of one name, a prefix tells them apart. */
function chineseNames(calendar: LabelledCalendar, [year, month, dayOfMonth, isLeap]: Fields): Names {
  const repeatCalendar = REPEAT_CALENDARS[calendar];
  const isEastAsian = isLunisolar(repeatCalendar);
  let monthText = monthName(repeatCalendar, month);
  if (isLeap && isEastAsian) monthText = `闰${monthText}`;
  if (isLeap && calendar === 'hebcal' && month === ADAR_I) monthText = `第一${monthText}`;
  if (isLeap && calendar === 'hebcal' && month === ADAR) monthText = `第二${monthText}`;
  const day = dayName(repeatCalendar, dayOfMonth);
  return { month: monthText, day, full: `${isEastAsian ? '' : `${year}年`}${monthText}${day}` };
}

function englishNames(calendar: LabelledCalendar, fields: Fields): Names {
  const [, month, day, isLeap] = fields;
  if (isLunisolar(REPEAT_CALENDARS[calendar])) {
    // These months are only numbers, so they need the day beside them, in the order that is usual in their country.
    const full = `${isLeap ? 'leap ' : ''}${calendar === 'vietnam' ? `${day}/${month}` : `${month}/${day}`}`;
    return { month: full, day: String(day), full };
  }
  const [yearText, monthText, dayText] = OtherCalendar.formatCalendar(calendar, ...fields, 'en');
  return { month: monthText, day: dayText, full: `${dayText} ${monthText} ${yearText}` };
}
