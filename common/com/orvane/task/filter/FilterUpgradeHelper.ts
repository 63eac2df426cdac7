import { trim } from '#core/trim.ts';
import { FilterConditionModel } from './FilterConditionModel.ts';
import { ParseUtils } from './ParseUtils.ts';
import { CategoryType, FilterEditType, LogicType } from './vocabulary.ts';

/** Matches "AND" as a separate word or directly before a category name, but not at the end of a value like "BRAND". */
const SEPARATOR = /(?<!\S)AND(?!\S)|AND(?=\s*(?:priority|assignee|tag|dueDate|list|group|team):)/;

/** The prefixes of the parts that each become a separate condition, with their condition types. */
const KINDS = [
  [CategoryType.CATEGORY_PRIORITY, FilterEditType.TYPE_PRIORITY],
  [CategoryType.CATEGORY_ASSIGNEE, FilterEditType.TYPE_ASSIGN],
  [CategoryType.CATEGORY_TAG, FilterEditType.TYPE_TAG],
  [CategoryType.CATEGORY_DUEDATE, FilterEditType.TYPE_DUEDATE],
] as const;

/** Converts the legacy rule format of older clients, such as "list:p1,p2 AND tag:home". */
export class FilterUpgradeHelper {
  private constructor() {}

  /** Returns the rule as JSON, or an empty string if it has no recognized conditions. */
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
