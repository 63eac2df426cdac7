import { GeneralException, NullPointerException } from '#core/errors.ts';
import { TimeUtils } from '../util/TimeUtils.ts';
import { type DateValue, hasTime } from './DateValue.ts';

/** A span of time. Both ends have a time of day, or neither has. */
export interface PeriodValue {
  start(): DateValue;
  end(): DateValue;
}

export class PeriodValueImpl implements PeriodValue {
  constructor(
    private readonly from: DateValue,
    private readonly to: DateValue,
  ) {
    if (from.compareTo(to) > 0) {
      throw new GeneralException(`IllegalArgumentException Start (${from}) must precede end (${to})`);
    }
    if (hasTime(from) !== hasTime(to)) {
      throw new GeneralException(
        `IllegalArgumentException Start (${from}) and end (${to}) must both have times or neither have times.`,
      );
    }
  }

  static create(start: DateValue | null, end: DateValue | null): PeriodValueImpl {
    if (!start || !end) throw new NullPointerException('A period needs its start and its end.');
    return new PeriodValueImpl(start, end);
  }

  /** The duration is a date whose fields are amounts; one with hours makes midnight of a start without time. */
  static createFromDuration(start: DateValue, dur: DateValue): PeriodValueImpl {
    const end = TimeUtils.add(start, dur);
    return new PeriodValueImpl(hasTime(end) && !hasTime(start) ? TimeUtils.dayStart(start) : start, end);
  }

  start(): DateValue {
    return this.from;
  }

  end(): DateValue {
    return this.to;
  }

  /** Periods that only touch don't. */
  intersects(other: PeriodValue): boolean {
    return this.from.compareTo(other.end()) < 0 && other.start().compareTo(this.to) < 0;
  }

  contains(other: PeriodValue): boolean {
    return this.from.compareTo(other.start()) <= 0 && other.end().compareTo(this.to) <= 0;
  }

  equals(other: unknown): boolean {
    return other instanceof PeriodValueImpl && this.from.equals(other.from) && this.to.equals(other.to);
  }

  hashCode(): number {
    return this.from.hashCode() ^ Math.imul(31, this.to.hashCode());
  }

  toString(): string {
    return `${this.from}/${this.to}`;
  }
}
