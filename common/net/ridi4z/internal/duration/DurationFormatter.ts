/*
 * Ties the general time span formatter to `IsoDuration`. The parent class works with the pattern,
 * while this class decides which unit a pattern letter means and builds the duration from the
 * amounts and the sign.
 */
import { IllegalArgumentException } from '#core/errors.ts';
import type { Int64 } from '#core/Int64.ts';
import { CalendarUnit } from '../../CalendarUnit.ts';
import { ClockUnit } from '../../ClockUnit.ts';
import { interfaceType, type ValueType } from '../../engine/ValueType.ts';
import { TimeSpanFormatter } from '../../format/TimeSpanFormatter.ts';
import { IsoDuration } from '../../IsoDuration.ts';
import type { IsoUnit } from '../../IsoUnit.ts';

/**
 * Interfaces do not exist at run time, so this value represents the unit type when the caller
 * names none.
 */
const ISO_UNIT = interfaceType<IsoUnit>('net.ridi4z.IsoUnit', 'getSymbol');

/** Formats and parses durations with a pattern, in which `hh:mm` stands for hours and minutes and `Y` for years. */
export class DurationFormatter<U extends IsoUnit = IsoUnit> extends TimeSpanFormatter<U, IsoDuration> {
  static ofPattern(pattern: string): DurationFormatter;
  /** Restricts parsing to units of one type, such as `ClockUnit`. */
  static ofPattern<U extends IsoUnit>(type: ValueType<U>, pattern: string): DurationFormatter<U>;
  /**
   * With a single argument, that argument is the pattern and the unit type is the general one.
   */
  static ofPattern(first: string | ValueType<IsoUnit>, pattern = ''): DurationFormatter {
    return typeof first === 'string' ? new DurationFormatter(ISO_UNIT, first) : new DurationFormatter(first, pattern);
  }

  /** Returns a formatter that puts the sign on each amount: "P-1Y-2M". */
  static ofJodaStyle(): DurationFormatter {
    // The quoted capital is the literal after the number, so `m` and `M` both write M. Only the T
    // before the time part tells minutes from months.
    const amount = (letter: string, more = '') => `[-#################${letter}${more}'${letter.toUpperCase()}']`;
    const date = ['Y', 'M', 'W', 'D'].map((letter) => amount(letter)).join('');
    const time = `${amount('h')}${amount('m')}${amount('s', '[.fffffffff]')}`;
    return DurationFormatter.ofPattern(`'P'${date}['T'${time}]`);
  }

  getUnit(symbol: string): U {
    const { HOURS, MINUTES, SECONDS, NANOS } = ClockUnit;
    // Case matters: `m` is found here as minutes, while `M` falls through to the calendar units
    // and their symbols.
    const clockUnits = new Map([
      ['h', HOURS],
      ['m', MINUTES],
      ['s', SECONDS],
      ['f', NANOS],
    ]);
    const unit = clockUnits.get(symbol) ?? CalendarUnit.values().find((other) => other.getSymbol() === symbol);
    if (!unit) throw new IllegalArgumentException(`Unsupported pattern symbol: ${symbol}`);
    return unit as IsoUnit as U;
  }

  convert(amounts: ReadonlyMap<U, Int64>, negative: boolean): IsoDuration {
    return IsoDuration.create(amounts, negative);
  }
}
