/*
 * Reads and writes a time of day as a decimal number of hours, minutes or seconds. One factory
 * serves the three units, and each value is measured from the start of the enclosing day, hour or
 * minute. Reading adds up the shares of the finer units, while writing splits the value into whole
 * seconds and nanoseconds, so 12.5 hours become 45000 seconds, or 12:30.
 */
import { Decimal } from '#core/Decimal.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import { toInt64 } from '#core/Int64.ts';
import { ClockUnit } from '../../ClockUnit.ts';
import { type ElementRule, elementRule, given } from '../../engine/ElementRule.ts';
import { PlainTime } from '../../PlainTime.ts';

const { HOURS, MINUTES, SECONDS, NANOS } = ClockUnit;

/** The rule of the decimal hour of the day, minute of the hour or second of the minute. */
export function decimalRule(unit: ClockUnit, maximum: Decimal): ElementRule<PlainTime, Decimal> {
  /** Truncates the time to the start of the enclosing day, hour or minute. */
  const start = ({ nanoOfDay }: PlainTime) => nanoOfDay - (nanoOfDay % (unit.nanos * 60));
  return elementRule<PlainTime, Decimal>({
    getValue: (time) => decimalOf(time.nanoOfDay - start(time), unit),
    getMinimum: () => Decimal.ZERO,
    // At 24:00 the minute and the second can only be 0, whereas the hour keeps its normal maximum.
    getMaximum: (time) => (time === PlainTime.MAX && unit !== HOURS ? Decimal.ZERO : maximum),
    withValue: (time, value, lenient) => {
      const newValue = given(value);
      const seconds = newValue.multiply(Decimal.of(unit.getLength()));
      const whole = seconds.setScale(0, 'FLOOR');
      const fraction = seconds.subtract(whole).multiply(Decimal.of(1e9)).setScale(0, 'HALF_UP').toNumber();
      // Rounding half up can give a full second: a fraction of 0.9999999999 becomes 1e9
      // nanoseconds. The cap keeps the result within the same second.
      const nano = Math.min(fraction, 999_999_999);
      const from = PlainTime.createFromNanos(start(time));
      // There is no range check here, and the excess carries over: setting 90.5 minutes at 10:15
      // adds 5430 seconds to 10:00 and gives 11:30:30.
      if (lenient) return from.plus(toInt64(whole.digits), SECONDS).plus(nano, NANOS);
      checkRange(newValue, unit);
      return PlainTime.createFromNanos(from.nanoOfDay + whole.toNumber() * 1e9 + nano);
    },
  });
}

/** Each finer unit's share is truncated to nine significant digits, so 12:20 is 12.333333333 hours. */
function decimalOf(nanos: number, unit: ClockUnit): Decimal {
  let rest = nanos;
  let sum = Decimal.ZERO;
  for (const part of [HOURS, MINUTES, SECONDS, NANOS]) {
    if (part.nanos > unit.nanos) continue;
    const count = Math.floor(rest / part.nanos);
    rest -= count * part.nanos;
    sum = sum.add(Decimal.of(count).divide(Decimal.of(unit.nanos / part.nanos), 9, 'FLOOR'));
  }
  return sum.setScale(15, 'FLOOR').stripTrailingZeros();
}

function checkRange(value: Decimal, unit: ClockUnit): void {
  const whole = value.setScale(0, 'FLOOR').toNumber();
  if (whole >= 0 && whole <= (unit === HOURS ? 24 : 59)) return;
  if (unit === HOURS) throw new IllegalArgumentException(`Value out of range: ${value}`);
  const field = unit === MINUTES ? 'MINUTE_OF_HOUR' : 'SECOND_OF_MINUTE';
  throw new IllegalArgumentException(`${field} out of range: ${whole}`);
}
