import type { FilterData } from '../../../filterInterface/data/FilterData.ts';
import type { LogicFilter } from '../../LogicFilter.ts';

// Conditions on the time of completion. They are made as those on due dates are, so they take `today` without a use
// for it: only tasks have such a time.

export class CompletedTimeSpanLogicFilter implements LogicFilter {
  constructor(
    readonly first: number,
    readonly second: number,
    readonly today: number,
  ) {}

  filter({ completedTime }: FilterData): boolean {
    return completedTime != null && completedTime >= this.first && completedTime < this.second;
  }
}

export class CompletedTimeOverdueLogicFilter implements LogicFilter {
  constructor(
    readonly first: number,
    readonly today: number,
  ) {}

  filter({ completedTime }: FilterData): boolean {
    return completedTime != null && completedTime < this.first;
  }
}

export class CompletedTimeLaterLogicFilter implements LogicFilter {
  constructor(readonly first: number) {}

  filter({ completedTime }: FilterData): boolean {
    return completedTime != null && completedTime >= this.first;
  }
}

export class CompletedTimeLaterWithOverdueLogicFilter extends CompletedTimeLaterLogicFilter {
  constructor(
    first: number,
    readonly today: number,
  ) {
    super(first);
  }
}
