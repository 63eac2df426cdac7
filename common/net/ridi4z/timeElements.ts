import { Decimal } from '#core/Decimal.ts';
import { once } from '#core/once.ts';
import type { Function } from './custom/Function.ts';
import { type AnyEntity, ChronoOperator } from './engine/ChronoOperator.ts';
import { INTEGER, LONG, type ValueType } from './engine/ValueType.ts';
import { PlainTime } from './PlainTime.ts';
import { ProportionalElement } from './ProportionalElement.ts';
import { ZonalElement } from './ZonalElement.ts';

/**
 * The length in nanoseconds of the sub-second elements. They have no child element, so their floor and ceiling are
 * computed directly on the nanoseconds.
 */
const FRACTIONS = new Map([
  ['MILLI_OF_SECOND', 1e6],
  ['MILLI_OF_DAY', 1e6],
  ['MICRO_OF_SECOND', 1e3],
  ['MICRO_OF_DAY', 1e3],
]);

/** The base class of the integer elements of a time of day. */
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

/** A 32-bit integer element of a time of day, such as the minute of the hour. */
export class IntegerTimeElement extends AbstractTimeElement {
  static createTimeElement(name: string, minimum: number, maximum: number, symbol?: string): IntegerTimeElement {
    return new IntegerTimeElement(name, INTEGER, minimum, maximum, symbol);
  }

  /** Creates an hour element that counts from 1, so that midnight is 12 or 24. */
  static createClockElement(name: string, has24Hours: boolean): IntegerTimeElement {
    return IntegerTimeElement.createTimeElement(name, 1, has24Hours ? 24 : 12, has24Hours ? 'k' : 'h');
  }
}

/** An integer element of a time of day that exceeds 32 bits, such as the nanosecond of the day. */
export class LongElement extends AbstractTimeElement {
  private static readonly dayOverflow = once(() =>
    LongElement.create('DAY_OVERFLOW', Number.MIN_SAFE_INTEGER, Number.MAX_SAFE_INTEGER),
  );

  /** The whole days by which a leniently parsed time overflows. The time merger sets it for the timestamp merger. */
  static get DAY_OVERFLOW(): LongElement {
    return LongElement.dayOverflow();
  }

  static create(name: string, minimum: number, maximum: number): LongElement {
    return new LongElement(name, LONG as ValueType<number>, minimum, maximum);
  }
}

/** A decimal element of a time of day, such as 12.5 hours. */
export class DecimalTimeElement extends ZonalElement<Decimal> {
  constructor(name: string, maximum: Decimal) {
    super(name, Decimal, Decimal.ZERO, maximum);
  }

  override isTimeElement(): boolean {
    return true;
  }
}
