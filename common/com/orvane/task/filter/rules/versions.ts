import { FilterModel } from '../data/model/FilterModel.ts';
import type { FilterItemBaseEntity } from '../entity/FilterItemBaseEntity.ts';
import { FilterListOrGroupEntity } from '../entity/FilterListOrGroupEntity.ts';
import type { FilterConditionModel } from '../FilterConditionModel.ts';
import { FilterAssignType, FilterDuedateType, FilterEditType, LogicType } from '../vocabulary.ts';
import { getDuedateTypeFromDueValue } from './dueValues.ts';

const { VERSION_1, VERSION_2, VERSION_3, VERSION_4, VERSION_5, VERSION_6 } = FilterModel;
/** The assignee values that version 1 supports. */
const VERSION_1_ASSIGNEES: readonly string[] = [
  FilterAssignType.TYPE_ME,
  FilterAssignType.TYPE_OTHER,
  FilterAssignType.TYPE_NO_ASSIGNEE,
];

/** Returns the version that the conditions need, ignoring their logic types. Returns 0 if there are no conditions. */
export function getUpgradeVersion(conds: readonly FilterConditionModel[]): number {
  const entities = conds.flatMap(({ entity }) => entity ?? []);
  return entities.length === 0 ? 0 : Math.max(VERSION_1, ...entities.flatMap(versionsOf));
}

/** The version of a normal rule is the highest that any of its conditions needs. */
export function normalVersion(entities: readonly FilterItemBaseEntity[]): number {
  const valueVersions = entities.filter((entity) => entity.hasValue()).flatMap(versionsOf);
  return Math.max(VERSION_1, ...entities.map(logicVersion), ...valueVersions);
}

/** The version of an advanced rule comes from its first value that needs one, ignoring status and completion time. */
export function advancedVersion(entities: readonly FilterItemBaseEntity[]): number {
  const deciding = entities.map(decidingVersion).find((version) => version !== undefined);
  return deciding ?? Math.max(VERSION_1, ...entities.map(logicVersion));
}

function decidingVersion(entity: FilterItemBaseEntity): number | undefined {
  return entity.isStatusEntity || entity.isCompletedTimeEntity ? undefined : versionsOf(entity)[0];
}

function logicVersion({ logicType }: FilterItemBaseEntity): number {
  return logicType === LogicType.NOT ? VERSION_2 : VERSION_1;
}

/** Returns the versions above 1 that the condition's values need, in value order. */
function versionsOf(entity: FilterItemBaseEntity): number[] {
  switch (entity.type) {
    case FilterEditType.TYPE_KEYWORDS:
    case FilterEditType.TYPE_TASK_TYPE:
      return [VERSION_3];
    case FilterEditType.TYPE_ASSIGN:
      return entity.mValue.filter((value) => !VERSION_1_ASSIGNEES.includes(value)).map(() => VERSION_3);
    case FilterEditType.TYPE_DUEDATE:
      return entity.mValue.map(versionOfDueValue).filter((version) => version > VERSION_1);
    case FilterEditType.TYPE_LIST:
      return entity instanceof FilterListOrGroupEntity && entity.teamSids?.length ? [VERSION_5] : [];
    case FilterEditType.TYPE_STATUS:
    case FilterEditType.TYPE_COMPLETED_TIME:
      return [VERSION_6];
    default:
      return [];
  }
}

function versionOfDueValue(value: string): number {
  switch (getDuedateTypeFromDueValue(value)) {
    case FilterDuedateType.TYPE_RECURRING:
    case FilterDuedateType.TYPE_NDAYSFROMTODAY:
    case FilterDuedateType.TYPE_NEGATIVE_NDAYSFROMTODAY:
      return VERSION_3;
    case FilterDuedateType.TYPE_SPAN:
      return VERSION_4;
    case FilterDuedateType.TYPE_OFFSET:
      return VERSION_6;
    default:
      return VERSION_1;
  }
}
