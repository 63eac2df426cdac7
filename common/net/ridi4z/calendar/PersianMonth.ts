/*
 * Names the twelve Persian months as constants that also serve as conditions on a date.
 * `PersianCalendar` is imported as a type, which adds no circular import at run time.
 */
import { DatePart } from '../engine/DatePart.ts';
import type { PersianCalendar } from './PersianCalendar.ts';

/** A month of the Persian calendar. */
export class PersianMonth extends DatePart<PersianCalendar> {
  static readonly typeName = 'net.ridi4z.calendar.PersianMonth';
  /**
   * The ordinals count from 0 but a date's month number from 1, so `ESFAND` has ordinal 11 and is
   * month 12.
   */
  static readonly FARVARDIN = new PersianMonth('FARVARDIN', 0);
  static readonly ORDIBEHESHT = new PersianMonth('ORDIBEHESHT', 1);
  static readonly KHORDAD = new PersianMonth('KHORDAD', 2);
  static readonly TIR = new PersianMonth('TIR', 3);
  static readonly MORDAD = new PersianMonth('MORDAD', 4);
  static readonly SHAHRIVAR = new PersianMonth('SHAHRIVAR', 5);
  static readonly MEHR = new PersianMonth('MEHR', 6);
  static readonly ABAN = new PersianMonth('ABAN', 7);
  static readonly AZAR = new PersianMonth('AZAR', 8);
  static readonly DEY = new PersianMonth('DEY', 9);
  static readonly BAHMAN = new PersianMonth('BAHMAN', 10);
  static readonly ESFAND = new PersianMonth('ESFAND', 11);

  test(context: PersianCalendar): boolean {
    return context.month === this;
  }
}
