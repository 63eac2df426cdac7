/*
 * Maps value type names between their iCalendar spelling, which uses hyphens, and constant names,
 * which use underscores. `fromIcal` and `toIcal` are the two directions, and `RDateList` uses the
 * second to write its VALUE parameter.
 */
import { Enumeration } from '#core/Enumeration.ts';

/** The value types that a content line's VALUE parameter can declare. */
export class IcalValueType extends Enumeration {
  static readonly typeName = 'com.orvane.ical.values.IcalValueType';
  static readonly BINARY = new IcalValueType('BINARY', 0);
  static readonly BOOLEAN = new IcalValueType('BOOLEAN', 1);
  static readonly CAL_ADDRESS = new IcalValueType('CAL_ADDRESS', 2);
  static readonly DATE = new IcalValueType('DATE', 3);
  static readonly DATE_TIME = new IcalValueType('DATE_TIME', 4);
  static readonly DURATION = new IcalValueType('DURATION', 5);
  static readonly FLOAT = new IcalValueType('FLOAT', 6);
  static readonly INTEGER = new IcalValueType('INTEGER', 7);
  static readonly PERIOD = new IcalValueType('PERIOD', 8);
  static readonly RECUR = new IcalValueType('RECUR', 9);
  static readonly TEXT = new IcalValueType('TEXT', 10);
  static readonly TIME = new IcalValueType('TIME', 11);
  static readonly URI = new IcalValueType('URI', 12);
  static readonly UTC_OFFSET = new IcalValueType('UTC_OFFSET', 13);
  static readonly X_NAME = new IcalValueType('X_NAME', 14);
  static readonly OTHER = new IcalValueType('OTHER', 15);

  /**
   * Case doesn't matter: "date-time" becomes "DATE_TIME" before the lookup. Text already written
   * with an underscore finds the same constant.
   */
  static fromIcal(text: string): IcalValueType {
    return IcalValueType.valueOf(text.toUpperCase().replaceAll('-', '_'));
  }

  /**
   * Reverses the replacement in `fromIcal`, so UTC_OFFSET is written as "UTC-OFFSET". The result
   * is in upper case, whatever case was read.
   */
  toIcal(): string {
    return this.name.replaceAll('_', '-');
  }
}
