import { Enumeration } from '#core/Enumeration.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import { required } from '#core/required.ts';
import { wholeNumber } from '../base/longs.ts';
import { MathUtils } from '../base/MathUtils.ts';
import type { Moment } from '../Moment.ts';
import { normalizeAngle } from './astro/internal/angles.ts';
import { solarLongitude } from './astro/internal/solarLongitude.ts';
import { JulianDay } from './astro/JulianDay.ts';
import type { EastAsianCalendar } from './EastAsianCalendar.ts';
import { type Names, nameIn, SOLAR_TERM_NAMES } from './internal/data/solarTermNames.ts';
import { MEAN_TROPICAL_YEAR } from './internal/eastAsian/Lunisolar.ts';

/** The sun reaches a longitude within this many days of the time that its mean motion predicts. */
const SEARCH_DAYS = 5;
/** Just under a second. */
const TOLERANCE_DAYS = 0.00001;

/** The 24 steps of 15° in the sun's yearly path. Those at multiples of 30° are the major terms. */
export class SolarTerm extends Enumeration {
  static readonly typeName = 'net.ridi4z.calendar.SolarTerm';
  static readonly MINOR_01_LICHUN_315 = new SolarTerm('MINOR_01_LICHUN_315', 0);
  static readonly MAJOR_01_YUSHUI_330 = new SolarTerm('MAJOR_01_YUSHUI_330', 1);
  static readonly MINOR_02_JINGZHE_345 = new SolarTerm('MINOR_02_JINGZHE_345', 2);
  static readonly MAJOR_02_CHUNFEN_000 = new SolarTerm('MAJOR_02_CHUNFEN_000', 3);
  static readonly MINOR_03_QINGMING_015 = new SolarTerm('MINOR_03_QINGMING_015', 4);
  static readonly MAJOR_03_GUYU_030 = new SolarTerm('MAJOR_03_GUYU_030', 5);
  static readonly MINOR_04_LIXIA_045 = new SolarTerm('MINOR_04_LIXIA_045', 6);
  static readonly MAJOR_04_XIAOMAN_060 = new SolarTerm('MAJOR_04_XIAOMAN_060', 7);
  static readonly MINOR_05_MANGZHONG_075 = new SolarTerm('MINOR_05_MANGZHONG_075', 8);
  static readonly MAJOR_05_XIAZHI_090 = new SolarTerm('MAJOR_05_XIAZHI_090', 9);
  static readonly MINOR_06_XIAOSHU_105 = new SolarTerm('MINOR_06_XIAOSHU_105', 10);
  static readonly MAJOR_06_DASHU_120 = new SolarTerm('MAJOR_06_DASHU_120', 11);
  static readonly MINOR_07_LIQIU_135 = new SolarTerm('MINOR_07_LIQIU_135', 12);
  static readonly MAJOR_07_CHUSHU_150 = new SolarTerm('MAJOR_07_CHUSHU_150', 13);
  static readonly MINOR_08_BAILU_165 = new SolarTerm('MINOR_08_BAILU_165', 14);
  static readonly MAJOR_08_QIUFEN_180 = new SolarTerm('MAJOR_08_QIUFEN_180', 15);
  static readonly MINOR_09_HANLU_195 = new SolarTerm('MINOR_09_HANLU_195', 16);
  static readonly MAJOR_09_SHUANGJIANG_210 = new SolarTerm('MAJOR_09_SHUANGJIANG_210', 17);
  static readonly MINOR_10_LIDONG_225 = new SolarTerm('MINOR_10_LIDONG_225', 18);
  static readonly MAJOR_10_XIAOXUE_240 = new SolarTerm('MAJOR_10_XIAOXUE_240', 19);
  static readonly MINOR_11_DAXUE_255 = new SolarTerm('MINOR_11_DAXUE_255', 20);
  static readonly MAJOR_11_DONGZHI_270 = new SolarTerm('MAJOR_11_DONGZHI_270', 21);
  static readonly MINOR_12_XIAOHAN_285 = new SolarTerm('MINOR_12_XIAOHAN_285', 22);
  static readonly MAJOR_12_DAHAN_300 = new SolarTerm('MAJOR_12_DAHAN_300', 23);

  static ofMajor(index: number): SolarTerm {
    return SolarTerm.ofMinor(index).roll(1);
  }

  static ofMinor(index: number): SolarTerm {
    const term = Number.isInteger(index) ? SolarTerm.values()[2 * (index - 1)] : undefined;
    if (!term) throw new IllegalArgumentException(`Out of range: ${index}`);
    return term;
  }

  /** The solar term in effect at an instant: the last one whose longitude the sun has reached. */
  static of(moment: Moment): SolarTerm {
    const longitude = solarLongitude(JulianDay.ofEphemerisTime(moment).getValue());
    return SolarTerm.MAJOR_02_CHUNFEN_000.roll(Math.floor(longitude / 15));
  }

  /** The sun's apparent longitude in degrees, from 0 to below 360, at a Julian day in Terrestrial Time. */
  static solarLongitude(jde: number): number {
    return solarLongitude(jde);
  }

  /** 1 to 12. A minor term shares its index with the major term after it. */
  get index(): number {
    return Math.floor(this.ordinal / 2) + 1;
  }

  get isMajor(): boolean {
    return this.ordinal % 2 === 1;
  }

  get isMinor(): boolean {
    return !this.isMajor;
  }

  /** In degrees. */
  get solarLongitude(): number {
    return ((this.ordinal + 21) % 24) * 15;
  }

  /** The term `amount` positions later; the first follows the last. */
  roll(amount: number): SolarTerm {
    return SolarTerm.values()[MathUtils.floorModulo(this.ordinal + Number(wholeNumber(amount)), 24)] as SolarTerm;
  }

  /**
   * When the term next starts, found by bisection to within a second. The result can lie on either side of the exact
   * instant, so `SolarTerm.of(result)` may be the previous term, and searching again from it may find next year's.
   */
  atOrAfter(moment: Moment): Moment {
    const start = JulianDay.ofEphemerisTime(moment).getValue();
    const degreesLeft = normalizeAngle(this.solarLongitude - solarLongitude(start));
    const estimate = start + (degreesLeft * MEAN_TROPICAL_YEAR) / 360;
    let low = Math.max(start, estimate - SEARCH_DAYS);
    let high = estimate + SEARCH_DAYS;
    while (high - low >= TOLERANCE_DAYS) {
      const middle = (low + high) / 2;
      if (normalizeAngle(solarLongitude(middle) - this.solarLongitude) < 180) high = middle;
      else low = middle;
    }
    return JulianDay.ofEphemerisTime((low + high) / 2).toMoment();
  }

  /** The day on which the term next starts in the date's country: the date itself if it starts on that day. */
  onOrAfter<T extends EastAsianCalendar<T>>(date: T): T {
    const system = required(date, 'Missing date.').getCalendarSystem();
    const day = date.getDaysSinceEpochUTC();
    const start = this.atOrAfter(system.midnight(day)).in(system.getOffset(day));
    return system.toDate(start.calendarDate.getDaysSinceEpochUTC());
  }

  getDisplayName(locale: string | null): string {
    return nameIn(SOLAR_TERM_NAMES[this.ordinal] as Names, locale);
  }
}
