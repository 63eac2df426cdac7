/*
 * Pairs a priority with a date that may be null as an immutable value object: `copy` builds
 * changed instances, and `equals` and `hashCode` go by content.
 */
import { hashOf } from '#core/hash.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';

/** The date that one due value suggests for a new task. Among several values, the highest priority wins. */
export class DueDateDefault {
  constructor(
    readonly priority: number,
    readonly defaultDate: OVCalendar | null,
  ) {}

  /**
   * A default applies only to undefined, so passing null as `defaultDate` clears the date instead
   * of keeping the current one.
   */
  copy({ priority = this.priority, defaultDate = this.defaultDate } = {}): DueDateDefault {
    return new DueDateDefault(priority, defaultDate);
  }

  *[Symbol.iterator](): Iterator<number | OVCalendar | null> {
    yield this.priority;
    yield this.defaultDate;
  }

  equals(other: unknown): boolean {
    return (
      other instanceof DueDateDefault &&
      this.priority === other.priority &&
      (this.defaultDate ? this.defaultDate.equals(other.defaultDate) : !other.defaultDate)
    );
  }

  hashCode(): number {
    return hashOf(this.priority, this.defaultDate?.hashCode() ?? 0);
  }

  toString(): string {
    return `DueDateDefault(priority=${this.priority}, defaultDate=${this.defaultDate})`;
  }
}
