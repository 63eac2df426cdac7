import { IllegalStateException } from '#core/errors.ts';
import { TimeUnit } from '../../../custom/TimeUnit.ts';
import { Moment } from '../../../Moment.ts';
import type { PlainTimestamp } from '../../../PlainTimestamp.ts';
import type { TZID } from '../../../tz/TZID.ts';

interface Bound {
  readonly utc: Moment;
  readonly local: PlainTimestamp;
}

interface Interval {
  readonly start: Bound;
  readonly end: Bound;
}

/** The interval of a day in which the sun is up, exposed as `SolarTime.Sunshine`. The end is exclusive. */
export class Sunshine {
  private constructor(private readonly interval: Interval | null) {}

  static between(start: Moment, end: Moment, tzid: TZID): Sunshine {
    const bound = (utc: Moment) => ({ utc, local: utc.toZonalTimestamp(tzid) });
    return new Sunshine({ start: bound(start), end: bound(end) });
  }

  static absent(): Sunshine {
    return new Sunshine(null);
  }

  /** True in the polar night. The start and end getters then throw. */
  get isAbsent(): boolean {
    return this.interval === null;
  }

  startUTC(): Moment {
    return this.requireInterval().start.utc;
  }

  endUTC(): Moment {
    return this.requireInterval().end.utc;
  }

  startLocal(): PlainTimestamp {
    return this.requireInterval().start.local;
  }

  endLocal(): PlainTimestamp {
    return this.requireInterval().end.local;
  }

  /** Whether the sun is up at an instant or at a local time. */
  isPresent(time: Moment | PlainTimestamp): boolean {
    if (!this.interval) return false;
    const { start, end } = this.interval;
    if (time instanceof Moment) return !time.isBefore(start.utc) && time.isBefore(end.utc);
    return !time.isBefore(start.local) && time.isBefore(end.local);
  }

  /** In whole seconds. */
  length(): number {
    return this.isAbsent ? 0 : Number(this.startUTC().until(this.endUTC(), TimeUnit.SECONDS));
  }

  toString(): string {
    if (!this.interval) return 'Polar night';
    const { start, end } = this.interval;
    return `Sunshine[utc=${start.utc}/${end.utc},local=${start.local}/${end.local},length=${this.length()}]`;
  }

  private requireInterval(): Interval {
    if (!this.interval) throw new IllegalStateException('Sunshine is absent (polar night).');
    return this.interval;
  }
}
