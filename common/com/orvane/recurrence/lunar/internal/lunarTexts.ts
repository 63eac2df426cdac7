export const MONTH_NUMERALS: readonly string[] = [
  '正',
  '二',
  '三',
  '四',
  '五',
  '六',
  '七',
  '八',
  '九',
  '十',
  '冬',
  '腊',
];
const DAY_TENS = '初十廿三';
export const DAY_UNITS: readonly string[] = ['一', '二', '三', '四', '五', '六', '七', '八', '九', '十'];
const STEMS = '甲乙丙丁戊己庚辛壬癸';
const BRANCHES = '子丑寅卯辰巳午未申酉戌亥';
/** A year that began a sexagenary cycle. */
const CYCLE_START = 1864;

/** The character written before "月"; empty for a month outside 1 to 12. */
export function monthNumeral(month: number): string {
  return MONTH_NUMERALS[month - 1] ?? '';
}

/** "初一" to "三十"; empty for a day outside 1 to 30. */
export function dayNumeral(day: number): string {
  if (day < 1 || day > 30) return '';
  if (day === 10) return '初十';
  if (day === 20) return '二十';
  return DAY_TENS.charAt(Math.floor(day / 10)) + DAY_UNITS[(day - 1) % 10];
}

/** As in "八月十五". */
export function monthDayText(month: number, day: number): string {
  return `${monthNumeral(month)}月${dayNumeral(day)}`;
}

export function lastDayText(month: number): string {
  return `${monthNumeral(month)}月最后一天`;
}

/** The year's stem and branch, as in "甲辰". */
export function sexagenaryName(year: number): string {
  const index = (((year - CYCLE_START) % 60) + 60) % 60;
  return STEMS.charAt(index % 10) + BRANCHES.charAt(index % 12);
}
