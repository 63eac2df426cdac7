import { once } from '#core/once.ts';
import { ClockUnit } from './ClockUnit.ts';
import { TimeUnit } from './custom/TimeUnit.ts';
import { BasicElement } from './engine/BasicElement.ts';
import type { ChronoDisplay } from './engine/ChronoDisplay.ts';
import type { ChronoUnit } from './engine/ChronoUnit.ts';
import type { ValueType } from './engine/ValueType.ts';

/** The longest unit of which a time is a whole multiple. Setting it to a longer unit truncates the time. */
export class PrecisionElement<U extends ChronoUnit> extends BasicElement<U> {
  private static readonly clock = once(() => new PrecisionElement(ClockUnit, ClockUnit.HOURS, ClockUnit.NANOS));
  private static readonly time = once(() => new PrecisionElement(TimeUnit, TimeUnit.DAYS, TimeUnit.NANOSECONDS));

  private constructor(type: ValueType<U>, longest: U, shortest: U) {
    super('PRECISION', type, longest, shortest);
  }

  /** The precision of a `PlainTime`. */
  static get CLOCK_PRECISION(): PrecisionElement<ClockUnit> {
    return PrecisionElement.clock();
  }

  /** The precision of a `Moment`. */
  static get TIME_PRECISION(): PrecisionElement<TimeUnit> {
    return PrecisionElement.time();
  }

  override isTimeElement(): boolean {
    return true;
  }

  /** Sorts the coarser precision first, regardless of the declaration order of the units. */
  override compare(first: ChronoDisplay, second: ChronoDisplay): number {
    return Math.sign(second.get(this).getLength() - first.get(this).getLength());
  }

  protected override doEquals(other: this): boolean {
    return other.getType() === this.getType();
  }
}
