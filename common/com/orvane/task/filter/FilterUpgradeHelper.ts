import { trim } from '#core/trim.ts';
import { FilterConditionModel } from './FilterConditionModel.ts';
import { ParseUtils } from './ParseUtils.ts';
import { CategoryType, FilterEditType, LogicType } from './vocabulary.ts';

/** "AND" as a word of its own, or right before the next part; never the end of a value such as "BRAND". */
const SEPARATOR = /(?<!\S)AND(?!\S)|AND(?=\s*(?:priority|assignee|tag|dueDate|list|group|team):)/;

/** Each part that makes a condition of its own begins with one of these words. */
const KINDS = [
  [CategoryType.CATEGORY_PRIORITY, FilterEditType.TYPE_PRIORITY],
  [CategoryType.CATEGORY_ASSIGNEE, FilterEditType.TYPE_ASSIGN],
  [CategoryType.CATEGORY_TAG, FilterEditType.TYPE_TAG],
  [CategoryType.CATEGORY_DUEDATE, FilterEditType.TYPE_DUEDATE],
] as const;

/** Older clients stored rules such as "list:p1,p2 AND tag:home". */
export class FilterUpgradeHelper {
  private constructor() {}

  /** The same rule as JSON; empty when nothing in it is known here. */
  static upgrade(rule: string | null | undefined): string {
    const rows: FilterConditionModel[] = [];
    const others: string[] = [];
    for (const part of (rule ?? '').split(SEPARATOR)) {
      const kind = KINDS.find(([name]) => trim(part).startsWith(name));
      if (kind) rows.push(FilterConditionModel.buildValidExpression(kind[1], LogicType.OR, [part]));
      else others.push(part);
    }
    const lists = FilterConditionModel.buildValidExpression(FilterEditType.TYPE_LIST, LogicType.OR, others);
    return ParseUtils.normalConds2Rule([lists, ...rows]);
  }
}
