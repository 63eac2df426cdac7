import { isWithin } from '../../base/longs.ts';
import * as names from './data/labels.ts';

/** How one calendar writes its months and days in one language. A number without a name gives an empty string. */
export interface Labels {
  /** `leap` marks a leap month in the lunisolar calendars and a leap year in the Hebrew one. */
  month(month: number, leap: boolean): string;
  day(day: number): string;
}

export function fetchStringAtIndex(table: readonly string[], index: number): string {
  return table[index] ?? '';
}

const ARABIC_INDIC_ZERO = 0x0660;
const PERSIAN_ZERO = 0x06f0;
const ALEF = 0x05d0;
const TET = '\u05D8';
/** Yod, kaf and lamed: 10, 20 and 30. */
const HEBREW_TENS = ['\u05D9', '\u05DB', '\u05DC'];
const GERESH = '\u05F3';

export const CHINESE: Labels = {
  month: (month, leap) => (leap ? names.CHINESE_LEAP_PREFIX : '') + nameOf(names.CHINESE_MONTHS, month),
  day: (day) => nameOf(names.CHINESE_DAYS, day),
};

export const KOREAN: Labels = {
  month: (month, leap) => (leap ? names.KOREAN_LEAP_PREFIX : '') + nameOf(names.KOREAN_MONTHS, month),
  day: (day) => (isWithin(day, 1, 30) ? `${day}일` : ''),
};

/** Leap months are not marked. */
export const NUMERIC: Labels = { month: (month) => String(month), day: plainDay };

export const INDIAN: Labels = { month: (month) => nameOf(names.INDIAN_MONTHS, month), day: plainDay };

export const HIJRI_EN: Labels = { month: (month) => nameOf(names.HIJRI_MONTHS_EN, month), day: plainDay };

export const HIJRI: Labels = {
  month: (month) => nameOf(names.HIJRI_MONTHS, month),
  day: (day) => (isWithin(day, 1, 30) ? withDigits(ARABIC_INDIC_ZERO, day) : ''),
};

export const PERSIAN_EN: Labels = { month: (month) => nameOf(names.PERSIAN_MONTHS_EN, month), day: plainDay };

/** The days 1 to 8 end in a space. */
export const PERSIAN: Labels = {
  month: (month) => nameOf(names.PERSIAN_MONTHS, month),
  day: (day) => (isWithin(day, 1, 31) ? withDigits(PERSIAN_ZERO, day) + (day <= 8 ? ' ' : '') : ''),
};

export const HEBREW_EN: Labels = {
  month: (month, leap) => hebrewMonth(names.HEBREW_MONTHS_EN, names.HEBREW_ADARS_EN, month, leap),
  day: plainDay,
};

export const HEBREW: Labels = {
  month: (month, leap) => hebrewMonth(names.HEBREW_MONTHS, names.HEBREW_ADARS, month, leap),
  day: (day) => (isWithin(day, 1, 30) ? hebrewNumeral(day) : ''),
};

function nameOf(table: readonly string[], number: number): string {
  return fetchStringAtIndex(table, number - 1);
}

function plainDay(day: number): string {
  return isWithin(day, 1, 31) ? String(day) : '';
}

/** Writes a number below 100 in the ten digits that start at the code point `zero`. */
function withDigits(zero: number, number: number): string {
  const tens = Math.floor(number / 10);
  return (tens > 0 ? String.fromCharCode(zero + tens) : '') + String.fromCharCode(zero + (number % 10));
}

/** Months are numbered as in a leap year: 6 is Adar I, and 7 is Adar II or the single Adar of a common year. */
function hebrewMonth(months: readonly string[], adars: readonly string[], month: number, leapYear: boolean): string {
  if (leapYear && (month === 6 || month === 7)) return adars[month - 6];
  return nameOf(months, month <= 6 ? month : month - 1);
}

/** 1 to 30. By tradition 15 and 16 are written as 9 + 6 and 9 + 7. */
function hebrewNumeral(number: number): string {
  const unitLetter = (units: number) => String.fromCharCode(ALEF + units - 1);
  if (number < 10) return unitLetter(number) + GERESH;
  if (number === 15 || number === 16) return `${TET}"${unitLetter(number - 9)}`;
  const tens = HEBREW_TENS[Math.floor(number / 10) - 1];
  return number % 10 === 0 ? tens + GERESH : `${tens}"${unitLetter(number % 10)}`;
}
