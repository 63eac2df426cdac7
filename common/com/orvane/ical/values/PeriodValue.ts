import { GeneralException, NullPointerException } from '#core/errors.ts';
import { TimeUtils } from '../util/TimeUtils.ts';
import { type DateValue, hasTime } from './DateValue.ts';

/** A time interval. Either both ends have a time of day or neither does. */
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

  /** The fields of `dur` are amounts to add. If it has a time part, an all-day start becomes midnight. */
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

  /** Periods that only share an endpoint don't intersect. */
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
