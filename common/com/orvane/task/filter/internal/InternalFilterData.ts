/*
 * Parses a stored rule, compiles it into a tree of filters and keeps the items that the tree
 * matches. `TreeBuilder` alternates between groups and condition nodes until it reaches plain
 * values, which it turns into leaf filters by category. The tree is built once per call and then
 * run on each item. Date conditions report their results for checklist items through an array
 * shared by the whole run.
 */
import { FILTER_VERSION } from '#task/constant/vocabulary.ts';
import { ConditionModel, type ConditionValues } from '../data/model/ConditionModel.ts';
import type { FilterModel } from '../data/model/FilterModel.ts';
import { FilterData } from '../filterInterface/data/FilterData.ts';
import { lazyCurrentUser } from '../rules/currentUser.ts';
import { toKeywords, toPriority } from '../rules/values.ts';
import { toFilterModel } from '../ruleText.ts';
import { CategoryType, FilterTaskType } from '../vocabulary.ts';
import type { LogicFilter } from './LogicFilter.ts';
import { AssigneeLogicFilter } from './logic/assignee/AssigneeLogicFilter.ts';
import { DuedateLogicFilterBuild } from './logic/duedate/DuedateLogicFilterBuild.ts';
import { KeywordLogicFilter } from './logic/keyword/KeywordLogicFilter.ts';
import { AndLogicFilter, LogicGroup, NotLogicFilter, OrLogicFilter } from './logic/LogicGroup.ts';
import { ListOrGroupLogicFilter } from './logic/listorgroup/ListOrGroupLogicFilter.ts';
import { PriorityLogicFilter } from './logic/priority/PriorityLogicFilter.ts';
import { TagLogicFilter } from './logic/tag/TagLogicFilter.ts';
import { TaskTypeLogicFilter } from './logic/tasktype/TaskTypeLogicFilter.ts';

const { TYPE_TASK, TYPE_NOTE, TYPE_CHECKLIST, TYPE_CALENDAR } = FilterData;

/** Applies one stored rule to items. */
export class InternalFilterData {
  /**
   * A blank rule gives no items here, whereas `QueryFilterDataHelper.filterData` handles blank
   * rules earlier and returns all items. A rule that yields no tree also gives an empty result.
   */
  static filterDataByFilter(
    allFilterData: readonly FilterData[],
    filterRule: string | null | undefined,
    currentUser = lazyCurrentUser(),
  ): FilterData[] {
    if (!filterRule?.trim()) return [];
    const tree = new TreeBuilder(currentUser).buildTree(toFilterModel(filterRule));
    if (!tree) return [];
    // Depends only on the rule, so it is computed once and passed down to every node.
    const hasNoteTypeRule = selectsNotes(tree);
    const isDueDateMatch: boolean[] = [];
    return allFilterData.filter((item) => {
      const matches = tree.filter(item, isDueDateMatch, false, hasNoteTypeRule);
      // `splice(0)` returns the recorded date results and empties the array, so they can't leak
      // into the next checklist item. With results [false, true] the item passes if the tree
      // matches too; with no date condition the array is empty and the item is rejected. The tree
      // must run first, because it fills the array.
      return item.type === TYPE_CHECKLIST ? isDueDateMatch.splice(0).includes(true) && matches : matches;
    });
  }
}

/** Compiles a rule into a tree of `LogicFilter` nodes. */
class TreeBuilder {
  constructor(private readonly currentUser: () => string) {}

  buildTree(model: FilterModel): LogicFilter | null {
    // A rule from a newer format version gives no tree, and so no items, instead of being applied
    // in part.
    if (model.version > FILTER_VERSION) return null;
    // The OR conditions win if the model has both kinds. The empty category suits the top level,
    // where the entries are condition nodes that bring their own names.
    if (model.conditionOr) return new OrLogicFilter(this.toFilters('', model.conditionOr));
    return model.conditionAnd && new AndLogicFilter(this.toFilters('', model.conditionAnd, true));
  }

  /**
   * Accepts a single node, an array of nodes or an array of plain values. The first element
   * decides how the whole array is read, so the two kinds must not be mixed. `isAnd` matters only
   * for plain values.
   */
  private toFilters(category: string, conditions: ConditionValues | ConditionModel, isAnd = false): LogicFilter[] {
    if (conditions instanceof ConditionModel) return this.toGroups(conditions);
    const [first] = conditions;
    if (first === undefined) return [];
    return first instanceof ConditionModel
      ? (conditions as ConditionModel[]).flatMap((node) => this.toGroups(node))
      : this.toLeaves(category, conditions as string[] | number[], isAnd);
  }

  /**
   * Each list that is present becomes its own group, and the parent group combines them. Under an
   * AND parent, a node with both an OR list and a NOT list must satisfy both.
   */
  private toGroups(node: ConditionModel): LogicFilter[] {
    const name = node.conditionName ?? '';
    const { conditionAndList: and, conditionOrList: or, conditionNotList: not } = node;
    return [
      ...(and ? [new AndLogicFilter(this.toFilters(name, and, true))] : []),
      ...(or ? [new OrLogicFilter(this.toFilters(name, or))] : []),
      ...(not ? [new NotLogicFilter(this.toFilters(name, not))] : []),
    ];
  }

  /** Returns no filters for a category that in-memory items lack, such as status, so that it excludes nothing. */
  private toLeaves(category: string, values: string[] | number[], isAnd: boolean): LogicFilter[] {
    // Numbers are dropped for the categories that use `strings`. Priority and task type read
    // `values` instead, because they accept numbers too.
    const strings = values.filter((value) => typeof value === 'string');
    switch (category) {
      case CategoryType.CATEGORY_TAG:
        // `TagLogicFilter.build` may return several filters for one tag, and any of them may
        // match. Wrapping each tag in an OR group keeps these alternatives together, so AND
        // applies between tags and not between the alternatives.
        return isAnd
          ? strings.map((tag) => new OrLogicFilter(TagLogicFilter.build([tag])))
          : TagLogicFilter.build(strings);
      case CategoryType.CATEGORY_PRIORITY:
        return PriorityLogicFilter.build(values.flatMap(toPriority));
      case CategoryType.CATEGORY_ASSIGNEE:
        return AssigneeLogicFilter.build(strings, this.currentUser);
      case CategoryType.CATEGORY_DUEDATE:
        return DuedateLogicFilterBuild.build(strings);
      case CategoryType.CATEGORY_COMPLETED_TIME:
        return DuedateLogicFilterBuild.build(strings, false);
      case CategoryType.CATEGORY_LIST_OR_GROUP:
        return ListOrGroupLogicFilter.build(strings);
      case CategoryType.CATEGORY_LIST:
        return ListOrGroupLogicFilter.buildList(strings);
      case CategoryType.CATEGORY_GROUP:
        return ListOrGroupLogicFilter.buildGroup(strings);
      case CategoryType.CATEGORY_TEAM:
        return ListOrGroupLogicFilter.buildTeam(strings);
      case CategoryType.CATEGORY_KEYWORDS: {
        // Only the first string is read; further values are ignored. If it yields no keywords, no
        // filter is added.
        const keywords = toKeywords(strings[0]);
        return keywords.length > 0 ? [new KeywordLogicFilter(keywords)] : [];
      }
      case CategoryType.CATEGORY_TASK_TYPE:
        return TaskTypeLogicFilter.build(toItemTypes(values));
      default:
        return [];
    }
  }
}

/**
 * Numbers pass through as item types. The name for tasks also covers checklist items and calendar
 * events, so the names for task and note together give [1, 3, 4, 2]. Unknown names add nothing.
 */
function toItemTypes(values: readonly (string | number)[]): number[] {
  return values.flatMap((value) => {
    if (typeof value === 'number') return [value];
    const typeName = value.toLowerCase();
    if (typeName === FilterTaskType.TYPE_TASK) return [TYPE_TASK, TYPE_CHECKLIST, TYPE_CALENDAR];
    return typeName === FilterTaskType.TYPE_NOTE ? [TYPE_NOTE] : [];
  });
}

/**
 * Searches the tree depth-first and stops at the first task type filter that lists notes. Other
 * leaves count as false.
 */
function selectsNotes(node: LogicFilter): boolean {
  if (node instanceof TaskTypeLogicFilter) return node.expected.includes(TYPE_NOTE);
  return node instanceof LogicGroup && node.logicFilters.some(selectsNotes);
}
