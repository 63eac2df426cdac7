import { Decimal } from '#core/Decimal.ts';
import { once } from '#core/once.ts';
import type { Function } from './custom/Function.ts';
import { type AnyEntity, ChronoOperator } from './engine/ChronoOperator.ts';
import { INTEGER, LONG, type ValueType } from './engine/ValueType.ts';
import { PlainTime } from './PlainTime.ts';
import { ProportionalElement } from './ProportionalElement.ts';
import { ZonalElement } from './ZonalElement.ts';

/** Below a second there is no finer element to set: what counts so many nanoseconds at once cuts the others itself. */
const FRACTIONS = new Map([
  ['MILLI_OF_SECOND', 1e6],
  ['MILLI_OF_DAY', 1e6],
  ['MICRO_OF_SECOND', 1e3],
  ['MICRO_OF_DAY', 1e3],
]);

/** The base of the numbers in a time of day. */
export abstract class AbstractTimeElement extends ProportionalElement {
  override isTimeElement(): boolean {
    return true;
  }

  protected override floor(): Function<AnyEntity, AnyEntity> {
    return this.fraction(false) ?? super.floor();
  }

  protected override ceiling(): Function<AnyEntity, AnyEntity> {
    return this.fraction(true) ?? super.ceiling();
  }

  private fraction(up: boolean): ChronoOperator<AnyEntity> | null {
    const length = FRACTIONS.get(this.elementName());
    if (!length) return null;
    return new ChronoOperator((entity: AnyEntity) => {
      const nano = entity.get(PlainTime.NANO_OF_SECOND);
      const floor = nano - (nano % length);
      // At 24:00 the maximum is 0.
      const maximum = entity.getMaximum(PlainTime.NANO_OF_SECOND);
      return entity.with(PlainTime.NANO_OF_SECOND, up ? Math.min(floor + length - 1, maximum) : floor);
    });
  }
}

/** A number of 32 bits in a time of day, such as the minute of the hour. */
export class IntegerTimeElement extends AbstractTimeElement {
  static createTimeElement(name: string, minimum: number, maximum: number, symbol?: string): IntegerTimeElement {
    return new IntegerTimeElement(name, INTEGER, minimum, maximum, symbol);
  }

  /** An hour as clocks without a zero show it: midnight is 12 or 24. */
  static createClockElement(name: string, has24Hours: boolean): IntegerTimeElement {
    return IntegerTimeElement.createTimeElement(name, 1, has24Hours ? 24 : 12, has24Hours ? 'k' : 'h');
  }
}

/** A number beyond 32 bits in a time of day, such as the nanosecond of the day. */
export class LongElement extends AbstractTimeElement {
  private static readonly dayOverflow = once(() =>
    LongElement.create('DAY_OVERFLOW', Number.MIN_SAFE_INTEGER, Number.MAX_SAFE_INTEGER),
  );

  /** The whole days by which a parsed time runs past its day. Mergers leave it for one another. */
  static get DAY_OVERFLOW(): LongElement {
    return LongElement.dayOverflow();
  }

  static create(name: string, minimum: number, maximum: number): LongElement {
    return new LongElement(name, LONG as ValueType<number>, minimum, maximum);
  }
}

/** A part of the time of day as a decimal number, such as 12.5 hours. */
export class DecimalTimeElement extends ZonalElement<Decimal> {
  constructor(name: string, maximum: Decimal) {
    super(name, Decimal, Decimal.ZERO, maximum);
  }

  override isTimeElement(): boolean {
    return true;
  }
}
