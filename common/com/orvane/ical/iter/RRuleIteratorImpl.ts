import { NullPointerException, UnsupportedOperationException } from '#core/errors.ts';
import type { Predicate } from '../util/Predicates.ts';
import { TimeUtils } from '../util/TimeUtils.ts';
import { type DateValue, DateValueImpl, hasTime } from '../values/DateValue.ts';
import type { RecurrenceIterator } from './RecurrenceIterator.ts';
import type { RuleExpansion } from './RuleExpansion.ts';

/** `advanceTo` ends the iteration after skipping this many occurrences one by one: over ten years of an hourly rule. */
const MAX_SKIPPED = 100_000;

/** Iterates over the occurrences of one rule, from its start until its end condition returns false. */
export class RRuleIteratorImpl implements RecurrenceIterator {
  private pendingUtc: DateValue | null;
  private lastUtc: DateValue | null = null;
  private done = false;

  constructor(
    private readonly dtStart: DateValue,
    private readonly tzid: string | null,
    private readonly condition: Predicate<DateValue>,
    private readonly expansion: RuleExpansion,
    /** Whether `advanceTo` may skip occurrences without applying the condition to them. False for COUNT rules. */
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
    const from = this.canShortcutAdvance ? this.earliestLocalTime(dateUtc) : undefined;
    for (let skipped = 0; skipped < MAX_SKIPPED; skipped++) {
      this.pendingUtc = this.fetch(from);
      if (!this.pendingUtc || this.pendingUtc.compareTo(dateUtc) >= 0) return;
    }
    this.pendingUtc = null;
    this.done = true;
  }

  /** Returns a lower bound for the local times that fall at or after `dateUtc`. All-day dates aren't converted. */
  private earliestLocalTime(dateUtc: DateValue): DateValue {
    if (!hasTime(this.dtStart)) return TimeUtils.toDateValue(dateUtc);
    const utc = hasTime(dateUtc) ? dateUtc : TimeUtils.dayStart(dateUtc);
    const local = TimeUtils.fromUtc(utc, this.tzid);
    if (local === utc) return utc;
    // A local time in a DST gap resolves to a later instant. Also try the previous day's offset, so it isn't missed.
    const dayBefore = TimeUtils.fromUtc(TimeUtils.add(utc, new DateValueImpl(0, 0, -1)), this.tzid);
    const atPreviousOffset = TimeUtils.add(dayBefore, new DateValueImpl(0, 0, 1));
    return atPreviousOffset.compareTo(local) < 0 ? atPreviousOffset : local;
  }

  private fetch(from?: DateValue): DateValue | null {
    while (!this.done && this.expansion.next(from)) {
      const { at } = this.expansion;
      const local = hasTime(this.dtStart) ? at.toDateTime() : at.toDate();
      const date = TimeUtils.toUtc(local, this.tzid);
      // Around a DST gap two local times can map to the same instant. Return it only once.
      if (date !== local && this.lastUtc && date.compareTo(this.lastUtc) <= 0) continue;
      this.lastUtc = date;
      if (this.condition.apply(date)) return date;
      break;
    }
    this.done = true;
    return null;
  }
}
