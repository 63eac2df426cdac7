import { Enumeration } from '#core/Enumeration.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import { once } from '#core/once.ts';
import { isWithin } from '../base/longs.ts';
import type { AttributeKey } from '../engine/AttributeKey.ts';
import { ConditionEnumeration } from '../engine/ConditionEnumeration.ts';
import { Attributes } from '../format/Attributes.ts';
import type { OutputContext } from '../format/OutputContext.ts';
import type { TextWidth } from '../format/TextWidth.ts';
import type { HebrewCalendar } from './HebrewCalendar.ts';

/** How months are numbered in text. */
class Order extends Enumeration {
  static readonly typeName = 'net.ridi4z.calendar.HebrewMonth.Order';
  /** From Tishri. */
  static readonly CIVIL = new Order('CIVIL', 0);
  /** From Nisan. */
  static readonly BIBLICAL = new Order('BIBLICAL', 1);
  /** Numbered by `value`, so a standard year has no month 6. */
  static readonly ENUM = new Order('ENUM', 2);
  /** Another spelling of `BIBLICAL`, with the same meaning. */
  static readonly BIBILICAL = new Order('BIBILICAL', 3);
}

const orderKey = once(() => Attributes.createKey('HEBREW_MONTH_ORDER', Order));

/** A month of the Hebrew calendar. Only leap years have `ADAR_I`; the Adar of a standard year is `ADAR_II`. */
export class HebrewMonth extends ConditionEnumeration<HebrewCalendar> {
  static readonly typeName = 'net.ridi4z.calendar.HebrewMonth';
  static readonly Order = Order;
  static readonly TISHRI = new HebrewMonth('TISHRI', 0);
  static readonly HESHVAN = new HebrewMonth('HESHVAN', 1);
  static readonly KISLEV = new HebrewMonth('KISLEV', 2);
  static readonly TEVET = new HebrewMonth('TEVET', 3);
  static readonly SHEVAT = new HebrewMonth('SHEVAT', 4);
  static readonly ADAR_I = new HebrewMonth('ADAR_I', 5);
  static readonly ADAR_II = new HebrewMonth('ADAR_II', 6);
  static readonly NISAN = new HebrewMonth('NISAN', 7);
  static readonly IYAR = new HebrewMonth('IYAR', 8);
  static readonly SIVAN = new HebrewMonth('SIVAN', 9);
  static readonly TAMUZ = new HebrewMonth('TAMUZ', 10);
  static readonly AV = new HebrewMonth('AV', 11);
  static readonly ELUL = new HebrewMonth('ELUL', 12);

  static override valueOf(name: string): HebrewMonth;
  static override valueOf(value: number): HebrewMonth;
  static override valueOf(key: number | string): HebrewMonth {
    if (typeof key === 'string') return Enumeration.valueOf.call(HebrewMonth, key) as HebrewMonth;
    return HebrewMonth.values()[checked(key, true) - 1] as HebrewMonth;
  }

  /** The month by its number from Tishri. */
  static valueOfCivil(month: number, leapYear: boolean): HebrewMonth {
    checked(month, leapYear);
    return HebrewMonth.valueOf(leapYear || month < 6 ? month : month + 1);
  }

  /** The month by its number from Nisan. */
  static valueOfBiblical(month: number, leapYear: boolean): HebrewMonth {
    checked(month, leapYear);
    if (month === 12 && !leapYear) return HebrewMonth.ADAR_II;
    return HebrewMonth.valueOf(month <= 6 ? month + 7 : month - 6);
  }

  /** The attribute that selects the numbering for printing and parsing. Without it, the numbering is `CIVIL`. */
  static order(): AttributeKey<Order> {
    return orderKey();
  }

  /** 1 to 13, the same in every year. */
  get value(): number {
    return this.ordinal + 1;
  }

  getCivilValue(leapYear: boolean): number {
    return leapYear || this.value < 7 ? this.value : this.value - 1;
  }

  getBiblicalValue(leapYear: boolean): number {
    if (this === HebrewMonth.ADAR_II && !leapYear) return 12;
    return this.value <= 7 ? this.value + 6 : this.value - 7;
  }

  /** The library has no localized names. */
  getDisplayName(locale: string, leapYear: boolean): string;
  getDisplayName(locale: string, width: TextWidth, context: OutputContext, leapYear: boolean): string;
  getDisplayName(): string {
    return '';
  }

  test(context: HebrewCalendar): boolean {
    return context.month === this;
  }
}

function checked(month: number, leapYear: boolean): number {
  if (isWithin(month, 1, leapYear ? 13 : 12)) return month;
  throw new IllegalArgumentException(`Hebrew month out of range: ${month}`);
}
