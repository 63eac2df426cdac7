/*
 * Represents the months as shared constants that double as conditions on a date, and offers an
 * operator that shifts a date by months. The shift itself is left to the month unit of
 * `HijriCalendar`.
 */
import { ChronoOperator } from '../engine/ChronoOperator.ts';
import { DatePart } from '../engine/DatePart.ts';
import { HijriCalendar } from './HijriCalendar.ts';

/** Adds months to a date, clamping the day to the length of the new month. */
class Operator extends ChronoOperator<HijriCalendar> {
  constructor(steps: number) {
    // The unit is looked up when the operator is applied, not when it is constructed, so creating
    // one does not need `HijriCalendar` to be initialised.
    super((date) => HijriCalendar.Unit.MONTHS.addTo(date, steps));
  }
}

/** A month of the Islamic calendar. */
export class HijriMonth extends DatePart<HijriCalendar> {
  static readonly typeName = 'net.ridi4z.calendar.HijriMonth';
  static readonly Operator = Operator;
  static readonly MUHARRAM = new HijriMonth('MUHARRAM', 0);
  static readonly SAFAR = new HijriMonth('SAFAR', 1);
  static readonly RABI_I = new HijriMonth('RABI_I', 2);
  static readonly RABI_II = new HijriMonth('RABI_II', 3);
  static readonly JUMADA_I = new HijriMonth('JUMADA_I', 4);
  static readonly JUMADA_II = new HijriMonth('JUMADA_II', 5);
  static readonly RAJAB = new HijriMonth('RAJAB', 6);
  static readonly SHABAN = new HijriMonth('SHABAN', 7);
  static readonly RAMADAN = new HijriMonth('RAMADAN', 8);
  static readonly SHAWWAL = new HijriMonth('SHAWWAL', 9);
  static readonly DHU_AL_QIDAH = new HijriMonth('DHU_AL_QIDAH', 10);
  static readonly DHU_AL_HIJJAH = new HijriMonth('DHU_AL_HIJJAH', 11);

  test(context: HijriCalendar): boolean {
    // Compares by identity, so `context.month` must return one of the constants above.
    return context.month === this;
  }
}
