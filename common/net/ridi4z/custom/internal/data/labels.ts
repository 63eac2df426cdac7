/**
 * The names of months and days in other calendars, the first month or day first.
 * Right-to-left names are written as escapes: editors reorder them, and some end in an invisible character.
 */

export const CHINESE_LEAP_PREFIX = '闰';
export const CHINESE_MONTHS = [
  '正月',
  '二月',
  '三月',
  '四月',
  '五月',
  '六月',
  '七月',
  '八月',
  '九月',
  '十月',
  '冬月',
  '腊月',
];
// biome-ignore format: ten days per line
export const CHINESE_DAYS = [
  '初一', '初二', '初三', '初四', '初五', '初六', '初七', '初八', '初九', '初十',
  '十一', '十二', '十三', '十四', '十五', '十六', '十七', '十八', '十九', '二十',
  '廿一', '廿二', '廿三', '廿四', '廿五', '廿六', '廿七', '廿八', '廿九', '三十',
];

export const KOREAN_LEAP_PREFIX = '윤';
export const KOREAN_MONTHS = [
  '정월',
  '여월',
  '가월',
  '초월',
  '매월',
  '계하',
  '교월',
  '계월',
  '현월',
  '개동',
  '설한',
  '극월',
];

export const INDIAN_MONTHS = ['Chai', 'Vai', 'Jya', 'Asad', 'Sra', 'Bha', 'Asv', 'Kar', 'Agr', 'Pau', 'Mag', 'Pha'];

export const HIJRI_MONTHS_EN = [
  'Mhrm.',
  'Safr.',
  'Rab.Ⅰ',
  'Rab.Ⅱ',
  'Jmd.Ⅰ',
  'Jmd.Ⅱ',
  'Rajb.',
  'Shbn.',
  'Rmdn.',
  'Shwl.',
  "Dhu'l-Q.",
  "Dhu'l-H.",
];
export const HIJRI_MONTHS = [
  '\u0645\u062D\u0631\u0645', // Muharram
  '\u0635\u0641\u0631', // Safar
  '\u0631\u0628\u064A\u0639\u0661', // Rabi I
  '\u0631\u0628\u064A\u0639\u0662', // Rabi II
  '\u062C\u0645\u0627', // Jumada I
  '\u062C\u0645\u0627\u0662', // Jumada II
  '\u0631\u062C\u0628', // Rajab
  '\u0634\u0639\u0628\u0627\u0646', // Shaban
  '\u0631\u0645\u0636\u0627\u0646', // Ramadan
  '\u0634\u0648\u0627\u0644', // Shawwal
  '\u0630\u0648\u002E\u0020\u0642', // Dhu al-Qidah
  '\u0630\u0648\u002E\u0020\u062D', // Dhu al-Hijjah
];

export const PERSIAN_MONTHS_EN = [
  'Far',
  'Ord',
  'Kho',
  'Tir',
  'Mor',
  'Shah',
  'Mehr',
  'Aban',
  'Azar',
  'Dey',
  'Bah',
  'Esf',
];
export const PERSIAN_MONTHS = [
  '\u0641\u0631\u0648\u0631\u062F\u064A\u0646', // Farvardin
  '\u0627\u0631\u062F\u06CC\u0628\u0647\u0634\u062A', // Ordibehesht
  '\u062E\u0631\u062F\u0627\u062F', // Khordad
  '\u062A\u06CC\u0631', // Tir
  '\u0645\u0631\u062F\u0627\u062F', // Mordad
  '\u0634\u0647\u0631\u064A\u0648\u0631', // Shahrivar
  '\u0645\u0647\u0631', // Mehr
  '\u0622\u0628\u0627\u0646', // Aban
  '\u0622\u0630\u0631', // Azar
  '\u062F\u06CC', // Dey
  '\u0628\u0647\u0645\u0646', // Bahman
  '\u0627\u0633\u0641\u0646\u062F', // Esfand
];

export const HEBREW_MONTHS_EN = ['Tis', 'Hes', 'Kis', 'Tev', 'She', 'Ada', 'Nis', 'Iya', 'Siv', 'Tam', 'Av', 'Elu'];
/** Adar I and Adar II, which take the place of Adar in a leap year. */
export const HEBREW_ADARS_EN = ['Adar I', 'Ada Ⅱ'];
/** Kislev, Shevat and Av end in a left-to-right mark. */
export const HEBREW_MONTHS = [
  '\u05EA\u05B4\u05BC\u05E9\u05B0\u05C1\u05E8\u05B5\u05D9', // Tishri
  '\u05D7\u05B6\u05E9\u05B0\u05C1\u05D5\u05B8\u05DF', // Heshvan
  '\u05DB\u05B4\u05BC\u05E1\u05B0\u05DC\u05B5\u05D5\u200E', // Kislev
  '\u05D8\u05B5\u05D1\u05B5\u05EA', // Tevet
  '\u05E9\u05B0\u05C1\u05D1\u05B8\u05D8\u200E', // Shevat
  '\u05D0\u05B2\u05D3\u05B8\u05E8', // Adar
  '\u05E0\u05B4\u05D9\u05E1\u05B8\u05DF', // Nisan
  '\u05D0\u05B4\u05D9\u05B8\u05BC\u05D9\u05E8', // Iyar
  '\u05E1\u05B4\u05D9\u05D5\u05B8\u05DF', // Sivan
  '\u05EA\u05B7\u05BC\u05DE\u05BC\u05D5\u05BC\u05D6', // Tamuz
  '\u05D0\u05B8\u05D1\u200E', // Av
  '\u05D0\u05B1\u05DC\u05D5\u05BC\u05DC', // Elul
];
export const HEBREW_ADARS = [
  '\u05D0\u05B2\u05D3\u05B8\u05E8\u0020\u05D0\u05F3', // Adar I
  '\u05D0\u05B2\u05D3\u05B8\u05E8\u0020\u05D1\u0027', // Adar II
];
