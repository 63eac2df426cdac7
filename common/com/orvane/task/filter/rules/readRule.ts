import { trim } from '#core/trim.ts';
import { Filter } from '../entity/Filter.ts';
import { FilterAssignEntity } from '../entity/FilterAssignEntity.ts';
import { FilterDuedateEntity } from '../entity/FilterDuedateEntity.ts';
import type { FilterItemBaseEntity } from '../entity/FilterItemBaseEntity.ts';
import { FilterKeywordsEntity } from '../entity/FilterKeywordsEntity.ts';
import { FilterListOrGroupEntity } from '../entity/FilterListOrGroupEntity.ts';
import { FilterPriorityEntity } from '../entity/FilterPriorityEntity.ts';
import { FilterStatusEntity } from '../entity/FilterStatusEntity.ts';
import { FilterTaskTypeEntity } from '../entity/FilterTaskTypeEntity.ts';
import { FilterConditionModel } from '../FilterConditionModel.ts';
import { FilterUpgradeHelper } from '../FilterUpgradeHelper.ts';
import { ParseUtils } from '../ParseUtils.ts';
import { FilterEditType } from '../vocabulary.ts';

/** Whether the string looks like a JSON rule. Anything else is treated as the legacy format. */
export function isNewRule(rule: string): boolean {
  return rule.includes('version') && trim(rule).endsWith('}');
}

/**
 * Parses the filter's rule into its fields, first upgrading a legacy rule to JSON. A legacy rule with no recognized
 * parts is left unchanged and has no conditions.
 */
export function parse(filter: Filter): Filter {
  if (!filter.rule) return filter;
  if (!isNewRule(filter.rule)) filter.rule = FilterUpgradeHelper.upgrade(filter.rule) || filter.rule;
  const { sid, rule } = filter;
  Object.assign(filter, new Filter(sid, rule));
  if (!isNewRule(rule)) return filter;
  filter.filterModel = ParseUtils.buildFilterModel(rule);
  for (const { entity } of getFilterConditionModelsByRule(rule, filter.isAdvanceRule))
    if (entity) storeCondition(filter, entity);
  return filter;
}

/** Returns the rule's condition and operator rows, or an empty array if it can't be parsed. */
export function getFilterConditionModelsByRule(
  rule: string | null | undefined,
  isAdvance: boolean,
): FilterConditionModel[] {
  const { TYPE_VALID_EXPRESSION, TYPE_LOGIC_AND, TYPE_LOGIC_OR } = FilterConditionModel;
  const rowTypes: number[] = [TYPE_VALID_EXPRESSION, TYPE_LOGIC_AND, TYPE_LOGIC_OR];
  const rows = isAdvance ? ParseUtils.rule2AdvanceConds(rule) : ParseUtils.rule2NormalConds(rule);
  return (rows ?? []).filter((row) => rowTypes.includes(row.type));
}

/** Parses a JSON or legacy rule. Returns its rows and whether it is an advanced rule. */
export function readRule(text: string | null | undefined): { models: FilterConditionModel[]; isAdvance: boolean } {
  const { rule, isAdvanceRule } = parse(new Filter(null, text));
  return { models: getFilterConditionModelsByRule(rule, isAdvanceRule), isAdvance: isAdvanceRule };
}

/** Copies a condition's values into the filter. Among conditions of the same type, the last with values wins. */
function storeCondition(filter: Filter, entity: FilterItemBaseEntity): void {
  if (entity instanceof FilterListOrGroupEntity) {
    if (entity.groupSids?.length) filter.groupSids = entity.groupSids;
    if (entity.teamSids?.length) filter.teamSids = entity.teamSids;
  }
  const values = entity.mValue;
  if (values.length === 0) return;
  switch (entity.type) {
    case FilterEditType.TYPE_LIST:
      filter.projectIds = values;
      break;
    case FilterEditType.TYPE_TAG:
      filter.tags = values;
      break;
    case FilterEditType.TYPE_PRIORITY:
      filter.priorityRules = FilterPriorityEntity.parseItemRules(values.map(Number));
      break;
    case FilterEditType.TYPE_DUEDATE:
      filter.duedateRules = FilterDuedateEntity.parseItemRules(values);
      filter.duedateLogicType = entity.logicType;
      break;
    case FilterEditType.TYPE_ASSIGN:
      filter.assigneeRules = FilterAssignEntity.parseItemRules(values);
      break;
    case FilterEditType.TYPE_KEYWORDS:
      filter.keywordsRules = FilterKeywordsEntity.parseItemRules(values);
      break;
    case FilterEditType.TYPE_TASK_TYPE:
      filter.taskTypeRules = FilterTaskTypeEntity.parseItemRules(values);
      break;
    case FilterEditType.TYPE_STATUS:
      filter.taskStatusRules = FilterStatusEntity.parseItemRules(values);
      break;
    case FilterEditType.TYPE_COMPLETED_TIME:
      filter.completedTimeRules = FilterDuedateEntity.parseItemRules(values);
      break;
  }
}
