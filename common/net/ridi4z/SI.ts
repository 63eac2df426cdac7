import { Enumeration } from '#core/Enumeration.ts';
import type { Int64 } from '#core/Int64.ts';
import { addLong, multiplyLong } from './base/longs.ts';
import { elapsed } from './base/readings.ts';
import type { ChronoUnit } from './engine/ChronoUnit.ts';
import { Moment } from './Moment.ts';
import { TimeScale } from './scale/TimeScale.ts';

/** SI seconds and nanoseconds, for arithmetic on `Moment`. Unlike `TimeUnit`, they count leap seconds. */
export class SI extends Enumeration implements ChronoUnit {
  static readonly typeName = 'net.ridi4z.SI';
  static readonly SECONDS = new SI('SECONDS', 0, 1e9);
  static readonly NANOSECONDS = new SI('NANOSECONDS', 1, 1);

  private constructor(
    name: string,
    ordinal: number,
    /** The length in nanoseconds. */
    readonly nanos: number,
  ) {
    super(name, ordinal);
  }

  getLength(): number {
    return this.nanos / 1e9;
  }

  isCalendrical(): boolean {
    return false;
  }

  /** Returns the number of whole units from `start` to `end`. Throws for instants before 1972. */
  between(start: Moment, end: Moment): Int64 {
    Moment.check1972(start);
    Moment.check1972(end);
    const { seconds, nanos } = elapsed(start.read(TimeScale.UTC), end.read(TimeScale.UTC));
    return this === SI.SECONDS ? seconds : addLong(multiplyLong(seconds, 1e9), nanos);
  }
}
