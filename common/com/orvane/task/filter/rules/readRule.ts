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

/** Whether the text is the JSON of a rule; any other is taken for the form of older clients. */
export function isNewRule(rule: string): boolean {
  return rule.includes('version') && trim(rule).endsWith('}');
}

/**
 * Reads the filter's rule into its lists, after turning an old rule into JSON. An old rule without anything known
 * here keeps its text and has no conditions.
 */
export function parse(filter: Filter): Filter {
  if (!filter.rule) return filter;
  if (!isNewRule(filter.rule)) filter.rule = FilterUpgradeHelper.upgrade(filter.rule) || filter.rule;
  const { sid, rule } = filter;
  Object.assign(filter, new Filter(sid, rule));
  if (!isNewRule(rule)) return filter;
  filter.filterModel = ParseUtils.buildFilterModel(rule);
  for (const { entity } of getFilterConditionModelsByRule(rule, filter.isAdvanceRule)) if (entity) note(filter, entity);
  return filter;
}

/** The rule's conditions and the logic words between them; none when it can't be read. */
export function getFilterConditionModelsByRule(
  rule: string | null | undefined,
  isAdvance: boolean,
): FilterConditionModel[] {
  const { TYPE_VALID_EXPRESSION, TYPE_LOGIC_AND, TYPE_LOGIC_OR } = FilterConditionModel;
  const kept: number[] = [TYPE_VALID_EXPRESSION, TYPE_LOGIC_AND, TYPE_LOGIC_OR];
  const rows = isAdvance ? ParseUtils.rule2AdvanceConds(rule) : ParseUtils.rule2NormalConds(rule);
  return (rows ?? []).filter((row) => kept.includes(row.type));
}

/** The rows of a rule of any form, old ones too, and whether AND and OR stand between them. */
export function readRule(text: string | null | undefined): { models: FilterConditionModel[]; isAdvance: boolean } {
  const { rule, isAdvanceRule } = parse(new Filter(null, text));
  return { models: getFilterConditionModelsByRule(rule, isAdvanceRule), isAdvance: isAdvanceRule };
}

/** Of several conditions of a kind the last one with values counts. */
function note(filter: Filter, entity: FilterItemBaseEntity): void {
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
