import type { FilterData } from '../../../filterInterface/data/FilterData.ts';
import type { LogicFilter } from '../../LogicFilter.ts';

// Conditions on the completion time. `today` is unused, because only tasks have a completion time. It is there so that
// the constructors match those of the due date filters.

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
