import { OVCalendar } from '#task/OVCalendar.ts';
import { LookaheadIterator } from './internal/LookaheadIterator.ts';
import type { OrvRRule } from './OrvRRule.ts';

const DAYS_BETWEEN_LATE_REVIEWS = 15;

/** Yields the start, then review dates at growing intervals, beginning at the rule's stage (CYCLE). It never ends. */
export class ForgettingCurveIterator extends LookaheadIterator {
  /** The day of each stage, counted from stage 0. */
  static readonly FORGETTING_CURVE_INTERVAL_DAYS: readonly number[] = [0, 1, 2, 4, 7, 15];

  private readonly current: OVCalendar;
  private cycle: number;

  constructor(startDate: OVCalendar, rrule: OrvRRule) {
    super(startDate);
    this.current = startDate.copy();
    this.cycle = Math.max(rrule.cycle, 0);
  }

  protected findNext(): OVCalendar {
    const [from = 0, to] = ForgettingCurveIterator.FORGETTING_CURVE_INTERVAL_DAYS.slice(this.cycle++);
    this.current.add(OVCalendar.DAY_OF_MONTH, to === undefined ? DAYS_BETWEEN_LATE_REVIEWS : to - from);
    return this.current.copy();
  }
}
