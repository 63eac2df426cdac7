import { Enumeration } from '#core/Enumeration.ts';
import type { Int64 } from '#core/Int64.ts';
import type { ChronoUnit } from '../engine/ChronoUnit.ts';
import type { TimePoint } from '../engine/TimePoint.ts';

/** The base class of each calendar's units. Shared code looks a unit up by its name. */
export abstract class DateUnit extends Enumeration implements ChronoUnit {
  protected constructor(
    name: 'ERAS' | 'CYCLES' | 'YEARS' | 'MONTHS' | 'WEEKS' | 'DAYS',
    ordinal: number,
    /** In seconds. */
    private readonly length: number,
  ) {
    super(name, ordinal);
  }

  getLength(): number {
    return this.length;
  }

  isCalendrical(): boolean {
    return true;
  }

  between<T extends TimePoint<T>>(start: T, end: T): Int64 {
    return start.until(end, this);
  }
}
