import { Enumeration } from '#core/Enumeration.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import type { GregorianDate } from '../base/GregorianDate.ts';
import { utcDayOf } from '../base/utcDays.ts';
import { deltaT, deltaTOnDay } from './deltaT.ts';

/** The supported time scales. Each counts seconds from its own epoch. */
export class TimeScale extends Enumeration {
  static readonly typeName = 'net.ridi4z.scale.TimeScale';
  /** Since 1970-01-01, without leap seconds. */
  static readonly POSIX = new TimeScale('POSIX', 0);
  /** Since 1972-01-01, with leap seconds. */
  static readonly UTC = new TimeScale('UTC', 1);
  /** International Atomic Time, since 1958-01-01. */
  static readonly TAI = new TimeScale('TAI', 2);
  /** GPS time, since 1980-01-06. */
  static readonly GPS = new TimeScale('GPS', 3);
  /** Terrestrial Time, since 1972-01-01. The positions of the sun and moon are calculated in it. */
  static readonly TT = new TimeScale('TT', 4);
  /** Universal Time (mean solar time, which follows the earth's rotation), since 1972-01-01. */
  static readonly UT = new TimeScale('UT', 5);

  /** Returns ΔT = `TT` - `UT` in seconds, for the years -2000 to 3000. Future values are estimates. */
  static deltaT(date: GregorianDate): number;
  /** Returns ΔT in the middle of a month. */
  static deltaT(year: number, month: number): number;
  static deltaT(when: GregorianDate | number, month = 0): number {
    if (typeof when === 'number') {
      if (month >= 1 && month <= 12) return deltaT(when, (month - 0.5) / 12);
      throw new IllegalArgumentException(`Month out of range: ${month}`);
    }
    return deltaTOnDay(utcDayOf(when.getYear(), when.getMonth(), when.getDayOfMonth()));
  }
}
