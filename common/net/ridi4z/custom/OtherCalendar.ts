import { Enumeration } from '#core/Enumeration.ts';
import { once } from '#core/once.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { ChineseCalendar } from '../calendar/ChineseCalendar.ts';
import type { EastAsianMonth } from '../calendar/EastAsianMonth.ts';
import { HebrewCalendar } from '../calendar/HebrewCalendar.ts';
import { HijriAlgorithm } from '../calendar/HijriAlgorithm.ts';
import { HijriCalendar } from '../calendar/HijriCalendar.ts';
import { IndianCalendar } from '../calendar/IndianCalendar.ts';
import { JapaneseCalendar } from '../calendar/JapaneseCalendar.ts';
import { KoreanCalendar } from '../calendar/KoreanCalendar.ts';
import { PersianCalendar } from '../calendar/PersianCalendar.ts';
import { VietnameseCalendar } from '../calendar/VietnameseCalendar.ts';
import type { ValueType } from '../engine/ValueType.ts';
import { PlainDate } from '../PlainDate.ts';
import * as labels from './internal/calendarLabels.ts';

/**
 * In the four lunisolar calendars the year is the Gregorian year in which their year begins, and `leap` marks a leap
 * month. In the Hebrew and Persian calendars it marks a leap year. Hebrew months count from Tishri as in a leap year,
 * so a common year has no month 6.
 */
export type OtherDate = [year: number, month: number, day: number, leap: boolean];

class CalendarType extends Enumeration {
  static readonly typeName = 'net.ridi4z.custom.OtherCalendar.CalendarType';
  static readonly LUNAR = new CalendarType('LUNAR', 0, 'lunar');
  static readonly JAPAN = new CalendarType('JAPAN', 1, 'japanese-lunar');
  static readonly KOREAN = new CalendarType('KOREAN', 2, 'korean-lunar');
  static readonly HIJRI = new CalendarType('HIJRI', 3, 'hijri');
  static readonly HEBCAL = new CalendarType('HEBCAL', 4, 'hebcal');
  static readonly SHAKA = new CalendarType('SHAKA', 5, 'shaka');
  static readonly PERSIAN = new CalendarType('PERSIAN', 6, 'persian');
  static readonly VIETNAM = new CalendarType('VIETNAM', 7, 'vietnam');
  static readonly HIJRI_KUWAITI = new CalendarType('HIJRI_KUWAITI', 8, 'hijri-kuwaiti');
  static readonly HIJRI_SAUDI = new CalendarType('HIJRI_SAUDI', 9, 'hijri-saudi');

  private constructor(
    name: string,
    ordinal: number,
    /** The key that callers pass. */
    readonly type: string,
  ) {
    super(name, ordinal);
  }
}

/** The host's locale keys. Only `EN` has an effect: every other locale gets a calendar's native names. */
class Locale extends Enumeration {
  static readonly typeName = 'net.ridi4z.custom.OtherCalendar.LOCALE';
  static readonly EN = new Locale('EN', 0, 'en');
  static readonly ZHCN = new Locale('ZHCN', 1, 'zh-rCN');
  static readonly ZHHK = new Locale('ZHHK', 2, 'zh-rHK');
  static readonly AR = new Locale('AR', 3, 'ar');
  static readonly KO = new Locale('KO', 4, 'ko');
  static readonly IW = new Locale('IW', 5, 'iw');
  static readonly FA = new Locale('FA', 6, 'fa');

  private constructor(
    name: string,
    ordinal: number,
    readonly locale: string,
  ) {
    super(name, ordinal);
  }
}

/** Converts Gregorian dates into the calendars that a user can show or repeat tasks in, and labels their days. */
export class OtherCalendar {
  static readonly CalendarType = CalendarType;
  static readonly LOCALE = Locale;
  static readonly fetchStringAtIndex = labels.fetchStringAtIndex;

  private constructor() {}

  /**
   * `month` is 1 to 12. An unknown key gives [1, 1, 1, false].
   * Throws for an invalid date and for one outside the calendar's range.
   */
  static gregorianToCalendar(type: string, year: number, month: number, day: number): OtherDate {
    const calendar = calendars().get(type);
    return calendar ? calendar.convert(PlainDate.of(year, month, day)) : [1, 1, 1, false];
  }

  /** Reads only the date's year, month and day, not its time or zone. */
  static calendarToOtherCalendar(type: string, date: OVCalendar): OtherDate {
    return OtherCalendar.gregorianToCalendar(type, date.year, date.month + 1, date.day);
  }

  /** Labels a result of `gregorianToCalendar`. Never throws: an unknown key, month or day gives an empty string. */
  static formatCalendar(
    type: string,
    year: number,
    month: number,
    day: number,
    leap: boolean,
    locale: string,
  ): [year: string, month: string, day: string] {
    const calendar = calendars().get(type);
    if (!calendar) return [String(year), '', ''];
    const names = (locale === Locale.EN.locale && calendar.english) || calendar.native;
    return [String(year), names.month(month, leap), names.day(day)];
  }
}

interface Calendar {
  convert(date: PlainDate): OtherDate;
  readonly native: labels.Labels;
  readonly english?: labels.Labels;
}

const calendars = once(
  () =>
    new Map<string, Calendar>([
      [CalendarType.LUNAR.type, lunisolar(ChineseCalendar, labels.CHINESE)],
      [CalendarType.KOREAN.type, lunisolar(KoreanCalendar, labels.KOREAN)],
      [CalendarType.VIETNAM.type, lunisolar(VietnameseCalendar, labels.NUMERIC)],
      [CalendarType.JAPAN.type, lunisolar(JapaneseCalendar, labels.NUMERIC)],
      [CalendarType.HIJRI.type, hijri(HijriAlgorithm.WEST_ISLAMIC_CIVIL.getVariant())],
      [CalendarType.HIJRI_KUWAITI.type, hijri(HijriAlgorithm.WEST_ISLAMIC_ASTRO.getVariant())],
      [CalendarType.HIJRI_SAUDI.type, hijri(HijriCalendar.VARIANT_UMALQURA)],
      [CalendarType.HEBCAL.type, withLeapYears(HebrewCalendar, labels.HEBREW, labels.HEBREW_EN)],
      [CalendarType.PERSIAN.type, withLeapYears(PersianCalendar, labels.PERSIAN, labels.PERSIAN_EN)],
      [CalendarType.SHAKA.type, { convert: (date) => fieldsOf(date.transform(IndianCalendar)), native: labels.INDIAN }],
    ]),
);

interface LunisolarDate {
  readonly relatedGregorianYear: number;
  readonly month: EastAsianMonth;
  readonly dayOfMonth: number;
}

interface NumberedDate {
  readonly year: number;
  readonly monthNumber: number;
  readonly dayOfMonth: number;
}

function lunisolar(type: ValueType<LunisolarDate>, native: labels.Labels): Calendar {
  const convert = (date: PlainDate): OtherDate => {
    const { relatedGregorianYear, month, dayOfMonth } = date.transform(type);
    return [relatedGregorianYear, month.number, dayOfMonth, month.isLeap];
  };
  return { convert, native };
}

function hijri(variant: string): Calendar {
  const convert = (date: PlainDate) => fieldsOf(date.transform(HijriCalendar, variant));
  return { convert, native: labels.HIJRI, english: labels.HIJRI_EN };
}

function withLeapYears(
  type: ValueType<NumberedDate & { readonly isLeapYear: boolean }>,
  native: labels.Labels,
  english: labels.Labels,
): Calendar {
  const convert = (date: PlainDate) => {
    const converted = date.transform(type);
    return fieldsOf(converted, converted.isLeapYear);
  };
  return { convert, native, english };
}

function fieldsOf({ year, monthNumber, dayOfMonth }: NumberedDate, leap = false): OtherDate {
  return [year, monthNumber, dayOfMonth, leap];
}
