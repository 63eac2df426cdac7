import type { FilterModel } from '../data/model/FilterModel.ts';
import { isTagFlag, LogicType } from '../vocabulary.ts';
import type { FilterRule } from './FilterRule.ts';

/** A smart list: its rule string and the values parsed from it. */
export class Filter {
  completedTimeRules: FilterRule[] = [];
  taskStatusRules: FilterRule[] = [];
  /** The logic type of `duedateRules`. With NOT, a date must match none of them. */
  duedateLogicType: number = LogicType.OR;

  constructor(
    public sid: string | null = null,
    public rule: string | null = null,
    public projectIds: string[] = [],
    public groupSids: string[] = [],
    public teamSids: string[] = [],
    public tags: string[] = [],
    public duedateRules: FilterRule[] = [],
    public assigneeRules: FilterRule[] = [],
    public priorityRules: FilterRule[] = [],
    public filterModel: FilterModel | null = null,
    public keywordsRules: FilterRule[] = [],
    public taskTypeRules: FilterRule[] = [],
  ) {}

  get validTags(): string[] {
    return this.tags.filter((tag) => !isTagFlag(tag));
  }

  /** Whether the rule can combine conditions with both AND and OR. A normal rule uses only AND. */
  get isAdvanceRule(): boolean {
    return this.filterModel?.type === 1;
  }

  toString(): string {
    const line = (name: string, items: readonly (string | FilterRule)[]) =>
      `${name}:${items.map((item) => `${typeof item === 'string' ? item : item.rule},`).join('')}`;
    return [
      line('project', this.projectIds),
      line('group', this.groupSids),
      line('teamSids', this.teamSids),
      line('tag', this.tags),
      line('duedate', this.duedateRules),
      line('completedTime', this.completedTimeRules),
      line('priority', this.priorityRules),
      line('assignee', this.assigneeRules),
    ].join('\n');
  }
}
