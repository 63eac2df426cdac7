// The names of weekdays, months and days. They are parts of sentences, so they follow the language of the texts and not
// the locale of the dates.
import { OtherCalendar } from '#chrono/custom/index.ts';
import { MS_PER_DAY } from '../dates/days.ts';
import { locale } from '../locale.ts';
import { ADAR_I, type Calendar, GREGORIAN } from './Repeat.ts';

/** 1970-01-04. */
const A_SUNDAY = 3;

/**
 * Formats in UTC because the callers build their instants from UTC days. In a zone west of it,
 * midnight would still belong to the day before.
 */
const format = (instant: number, options: Intl.DateTimeFormatOptions) =>
  new Intl.DateTimeFormat(locale.language, { ...options, timeZone: 'UTC' }).format(instant);

/** 0 is Sunday. */
export const weekdayName = (weekday: number, width: 'long' | 'short' = 'long'): string =>
  format((A_SUNDAY + weekday) * MS_PER_DAY, { weekday: width });

export const isLunisolar = (calendar: Calendar): boolean => ['LUNAR', 'KOREAN', 'VIETNAM'].includes(calendar);

// The library's English names are abbreviated for the month grid.
const HEBREW = {
  en: 'Tishri,Heshvan,Kislev,Tevet,Shevat,Adar,Nisan,Iyar,Sivan,Tammuz,Av,Elul',
  zh: '提斯利月,玛西班月,基斯流月,提别月,细罢特月,亚达月,尼散月,以珥月,西弯月,搭模斯月,埃波月,以禄月',
};
const ISLAMIC =
  'Muharram,Safar,Rabi I,Rabi II,Jumada I,Jumada II,Rajab,Shaban,Ramadan,Shawwal,Dhu al-Qadah,Dhu al-Hijjah';
/**
 * `monthName` splits these at commas and takes the name by position, so the order matters. A
 * calendar without an entry gets a numbered name such as "Month 3".
 */
const ENGLISH_MONTHS: Partial<Record<Calendar, string>> = {
  HIJRI: ISLAMIC,
  KUWAITI: ISLAMIC,
  SAUDI: ISLAMIC,
  PERSIAN: 'Farvardin,Ordibehesht,Khordad,Tir,Mordad,Shahrivar,Mehr,Aban,Azar,Dey,Bahman,Esfand',
  SHAKA: 'Chaitra,Vaisakha,Jyaishtha,Ashadha,Sravana,Bhadra,Asvina,Kartika,Agrahayana,Pausha,Magha,Phalguna',
};

/**
 * Gives the parts of a formatted date. `monthName` takes part 1 and `dayName` part 2, each passing
 * 1 for the value that it doesn't need.
 */
const chineseLunarNames = (month: number, day: number) =>
  OtherCalendar.formatCalendar('lunar', 0, month, day, false, '');

export function monthName(calendar: Calendar, month: number): string {
  // `ADAR_I` and the month after it both lead to index `ADAR_I - 1`, so they share a name and
  // twelve names cover thirteen months: month 13 gives index 11, the last.
  if (calendar === 'HEBCAL') return HEBREW[locale.language].split(',')[month - (month > ADAR_I ? 2 : 1)];
  if (locale.language === 'zh') return isLunisolar(calendar) ? chineseLunarNames(month, 1)[1] : `${month}月`;
  // `Date.UTC` counts months from 0, so month 3 is passed as 2 and gives March.
  if (calendar === GREGORIAN) return format(Date.UTC(2000, month - 1), { month: 'long' });
  return ENGLISH_MONTHS[calendar]?.split(',')[month - 1] ?? `Month ${month}`;
}

/** "15", "Day 15", "15日" or "十五". */
export function dayName(calendar: Calendar, day: number): string {
  if (locale.language === 'zh') return isLunisolar(calendar) ? chineseLunarNames(1, day)[2] : `${day}日`;
  return isLunisolar(calendar) ? `Day ${day}` : String(day);
}
