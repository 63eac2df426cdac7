import { NullPointerException, UnsupportedOperationException } from '#core/errors.ts';
import type { Predicate } from '../util/Predicates.ts';
import { TimeUtils } from '../util/TimeUtils.ts';
import { type DateValue, DateValueImpl, hasTime } from '../values/DateValue.ts';
import type { RecurrenceIterator } from './RecurrenceIterator.ts';
import type { RuleExpansion } from './RuleExpansion.ts';

/** So many dates may be counted on the way to a later one: more than a decade of hours. */
const MAX_PASSED = 100_000;

/** The dates of one rule from its start on, up to where its condition ends it. */
export class RRuleIteratorImpl implements RecurrenceIterator {
  private pendingUtc: DateValue | null;
  private lastUtc: DateValue | null = null;
  private done = false;

  constructor(
    private readonly dtStart: DateValue,
    private readonly tzid: string | null,
    private readonly condition: Predicate<DateValue>,
    private readonly expansion: RuleExpansion,
    /** Whether dates may be passed over without showing them to the condition. */
    private readonly canShortcutAdvance: boolean,
  ) {
    this.pendingUtc = this.fetch();
  }

  hasNext(): boolean {
    this.pendingUtc ??= this.fetch();
    return this.pendingUtc !== null;
  }

  next(): DateValue {
    const next = this.pendingUtc ?? this.fetch();
    if (!next) throw new NullPointerException('The rule has no more dates.');
    this.pendingUtc = null;
    return next;
  }

  remove(): never {
    throw new UnsupportedOperationException('UnsupportedOperationException');
  }

  advanceTo(dateUtc: DateValue): void {
    if (this.pendingUtc && this.pendingUtc.compareTo(dateUtc) >= 0) return;
    const from = this.canShortcutAdvance ? this.wallClockFrom(dateUtc) : undefined;
    for (let passed = 0; passed < MAX_PASSED; passed++) {
      this.pendingUtc = this.fetch(from);
      if (!this.pendingUtc || this.pendingUtc.compareTo(dateUtc) >= 0) return;
    }
    this.pendingUtc = null;
    this.done = true;
  }

  /** What the clocks of the zone show at the earliest from that moment on. Whole days are the same in every zone. */
  private wallClockFrom(dateUtc: DateValue): DateValue {
    if (!hasTime(this.dtStart)) return TimeUtils.toDateValue(dateUtc);
    const utc = hasTime(dateUtc) ? dateUtc : TimeUtils.dayStart(dateUtc);
    const local = TimeUtils.fromUtc(utc, this.tzid);
    if (local === utc) return utc;
    // A time that the clocks have just skipped comes later than it says: the clock of the day before still knows it.
    const dayBefore = TimeUtils.fromUtc(TimeUtils.add(utc, new DateValueImpl(0, 0, -1)), this.tzid);
    const unskipped = TimeUtils.add(dayBefore, new DateValueImpl(0, 0, 1));
    return unskipped.compareTo(local) < 0 ? unskipped : local;
  }

  private fetch(from?: DateValue): DateValue | null {
    while (!this.done && this.expansion.next(from)) {
      const { at } = this.expansion;
      const local = hasTime(this.dtStart) ? at.toDateTime() : at.toDate();
      const date = TimeUtils.toUtc(local, this.tzid);
      // Two wall-clock times become one instant where the clocks skip an hour.
      if (date !== local && this.lastUtc && date.compareTo(this.lastUtc) <= 0) continue;
      this.lastUtc = date;
      if (this.condition.apply(date)) return date;
      break;
    }
    this.done = true;
    return null;
  }
}
