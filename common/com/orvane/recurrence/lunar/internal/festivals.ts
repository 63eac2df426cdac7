import { dayOf, weekdayOf } from '#core/gregorian.ts';

/** By month × 100 + day. New Year's Eve is not listed because its day depends on the length of month 12. */
const LUNAR_FESTIVALS: Readonly<Record<number, string>> = {
  101: '春节',
  115: '元宵',
  505: '端午节',
  707: '七夕',
  715: '中元节',
  815: '中秋节',
  909: '重阳节',
  1208: '腊八',
  1223: '北小年',
  1224: '南小年',
};

/** By month × 100 + day. */
const GREGORIAN_FESTIVALS: Readonly<Record<number, string>> = {
  101: '元旦',
  214: '情人节',
  308: '妇女节',
  401: '愚人节',
  501: '劳动节',
  601: '儿童节',
  701: '建党节',
  801: '建军节',
  910: '教师节',
  1001: '国庆节',
  1031: '万圣夜',
  1224: '平安夜',
  1225: '圣诞节',
};

const SUNDAY = 0;
const THURSDAY = 4;

/** Festivals on the nth weekday of a month. */
const WEEKDAY_FESTIVALS = [
  { name: '母亲节', month: 5, nth: 2, weekday: SUNDAY },
  { name: '父亲节', month: 6, nth: 3, weekday: SUNDAY },
  { name: '感恩节', month: 11, nth: 4, weekday: THURSDAY },
];

/** The festival on a day of an ordinary lunar month with the given length. */
export function lunarFestival(month: number, day: number, monthLength: number): string | null {
  return month === 12 && day === monthLength ? '除夕' : (LUNAR_FESTIVALS[month * 100 + day] ?? null);
}

/** The festival on a Gregorian day (month 1 to 12). */
export function gregorianFestival(year: number, month: number, day: number): string | null {
  const fixed = GREGORIAN_FESTIVALS[month * 100 + day];
  if (fixed) return fixed;
  const nth = Math.ceil(day / 7);
  const weekday = weekdayOf(dayOf(year, month, day));
  return (
    WEEKDAY_FESTIVALS.find((entry) => entry.month === month && entry.nth === nth && entry.weekday === weekday)?.name ??
    null
  );
}
