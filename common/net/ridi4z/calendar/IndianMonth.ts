/*
 * Represents the months as shared constants, each of which can test whether a date falls in it.
 * `IndianCalendar` maps its month number to one of them.
 */
import { DatePart } from '../engine/DatePart.ts';
import type { IndianCalendar } from './IndianCalendar.ts';

/** A month of the Indian national calendar. */
export class IndianMonth extends DatePart<IndianCalendar> {
  static readonly typeName = 'net.ridi4z.calendar.IndianMonth';
  /**
   * The second argument counts from 0, whereas `IndianCalendar` numbers months from 1.
   */
  static readonly CHAITRA = new IndianMonth('CHAITRA', 0);
  static readonly VAISHAKHA = new IndianMonth('VAISHAKHA', 1);
  static readonly JYESHTHA = new IndianMonth('JYESHTHA', 2);
  static readonly ASHADHA = new IndianMonth('ASHADHA', 3);
  static readonly SHRAVANA = new IndianMonth('SHRAVANA', 4);
  static readonly BHAADRA = new IndianMonth('BHAADRA', 5);
  static readonly ASHWIN = new IndianMonth('ASHWIN', 6);
  static readonly KARTIKA = new IndianMonth('KARTIKA', 7);
  static readonly AGRAHAYANA = new IndianMonth('AGRAHAYANA', 8);
  static readonly PAUSHA = new IndianMonth('PAUSHA', 9);
  static readonly MAGHA = new IndianMonth('MAGHA', 10);
  static readonly PHALGUNA = new IndianMonth('PHALGUNA', 11);

  test(context: IndianCalendar): boolean {
    // Identity is enough because `month` gets its result from `IndianMonth.valueOf`.
    return context.month === this;
  }
}
