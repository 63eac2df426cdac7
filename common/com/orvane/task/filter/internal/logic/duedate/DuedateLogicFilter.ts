import { FilterData } from '../../../filterInterface/data/FilterData.ts';
import type { LogicFilter } from '../../LogicFilter.ts';

/**
 * A condition on an item's date, which is an instant or a range. Bounds are epoch milliseconds. A note dated before
 * `today` matches neither the condition nor its negation, unless the rule explicitly selects notes.
 */
abstract class DatedLogicFilter implements LogicFilter {
  constructor(readonly today: number) {}

  filter(filterData: FilterData, isDueDateMatch: boolean[], isNotLogic = false, hasNoteTypeRule = false): boolean {
    const { type, startDate, dueDate } = filterData;
    if (startDate == null) return this.matchesUndated();
    if (type === FilterData.TYPE_NOTE && startDate < this.today && !hasNoteTypeRule) return isNotLogic;
    const matches = this.matches(startDate, dueDate);
    if (type === FilterData.TYPE_CHECKLIST) isDueDateMatch.push(matches !== isNotLogic);
    return matches;
  }

  protected matchesUndated(): boolean {
    return false;
  }

  protected abstract matches(start: number, end: number | null): boolean;
}

export class DuedateSpanLogicFilter extends DatedLogicFilter {
  constructor(
    readonly first: number,
    readonly second: number,
    today: number,
  ) {
    super(today);
  }

  protected matches(start: number, end: number | null): boolean {
    return start < this.second && (end == null ? start >= this.first : end > this.first);
  }
}

/** Matches items that are over before the instant `first`. */
export class DuedateOverdueLogicFilter extends DatedLogicFilter {
  constructor(
    readonly first: number,
    today: number,
  ) {
    super(today);
  }

  protected matches(start: number, end: number | null): boolean {
    return end == null ? start < this.first : end <= this.first;
  }
}

/** Matches items that start at or after the instant `first`, or extend past it. */
export class DuedateLaterWithOverdueLogicFilter extends DatedLogicFilter {
  constructor(
    readonly first: number,
    today: number,
  ) {
    super(today);
  }

  protected matches(start: number, end: number | null): boolean {
    return start >= this.first || (end != null && end > this.first);
  }
}

/** The variant for values like "7dayslater". It skips the check for past notes, so its negation includes them. */
export class DuedateLaterLogicFilter extends DuedateLaterWithOverdueLogicFilter {
  constructor(first: number) {
    super(first, Number.NEGATIVE_INFINITY);
  }
}

export class StartDateNotNullLogicFilter extends DatedLogicFilter {
  protected matches(): boolean {
    return true;
  }
}

export class StartDateNullLogicFilter extends DatedLogicFilter {
  protected override matchesUndated(): boolean {
    return true;
  }

  protected matches(): boolean {
    return false;
  }
}

export class RepeatFlagNotNullLogicFilter implements LogicFilter {
  filter({ repeatFlag }: FilterData): boolean {
    return !!repeatFlag;
  }
}
