/*
 * Models one row of a rule as a numeric row type plus an optional entity, and supplies the
 * factories that make such rows. Editor input enters through `buildValidExpression`, which picks
 * an entity builder by filter type. Several builders pass their string on to `withValues`, which
 * sets the logic type and parses the values, while the list, keyword and priority builders fill
 * their entity themselves. Factories for operators and placeholders leave the entity null.
 * Conversion to the stored form is delegated to the entity, so it applies only to condition rows.
 */
import { trim } from '#core/trim.ts';
import type { ConditionModel } from './data/model/ConditionModel.ts';
import { FilterAssignEntity } from './entity/FilterAssignEntity.ts';
import { FilterCompletedTimeEntity } from './entity/FilterCompletedTimeEntity.ts';
import { FilterDateEntity } from './entity/FilterDateEntity.ts';
import { FilterDuedateEntity } from './entity/FilterDuedateEntity.ts';
import { FilterItemBaseEntity } from './entity/FilterItemBaseEntity.ts';
import { FilterKeywordsEntity } from './entity/FilterKeywordsEntity.ts';
import { FilterListOrGroupEntity } from './entity/FilterListOrGroupEntity.ts';
import { FilterPriorityEntity } from './entity/FilterPriorityEntity.ts';
import { FilterStatusEntity } from './entity/FilterStatusEntity.ts';
import { FilterTagEntity } from './entity/FilterTagEntity.ts';
import { FilterTaskTypeEntity } from './entity/FilterTaskTypeEntity.ts';
import { parseItem, parsePriorities } from './rules/values.ts';
import { CategoryType, FilterEditType, LogicType } from './vocabulary.ts';

type NullableString = string | null | undefined;

/** One row of a rule: either a condition with its entity, or the AND or OR operator between two conditions. */
export class FilterConditionModel {
  /**
   * These numbers are independent of the ones in `FilterDisplayModel`: AND is 3 here but 5 there,
   * so the two sets must not be mixed.
   */
  private static readonly TYPE_INIT_LOGIC = 0;
  private static readonly TYPE_INIT_EXPRESSION = 1;
  static readonly TYPE_VALID_EXPRESSION = 2;
  static readonly TYPE_LOGIC_AND = 3;
  static readonly TYPE_LOGIC_OR = 4;
  static readonly TYPE_SORT = 5;
  static readonly TYPE_SHOW_ITEM = 6;

  /**
   * Without arguments the type is 0, which makes the row an operator placeholder rather than a
   * condition.
   */
  constructor(
    public type = 0,
    public entity: FilterItemBaseEntity | null = null,
  ) {}

  get isInvalid(): boolean {
    return false;
  }

  /**
   * Callers must handle null: operators and placeholders return it, and so does a condition row
   * whose entity is null. `conditionType` is passed to the entity unchanged.
   */
  toParseConditionModel(conditionType: number | null): ConditionModel | null {
    return this.type === FilterConditionModel.TYPE_VALID_EXPRESSION
      ? (this.entity?.toParseConditionModel(conditionType) ?? null)
      : null;
  }

  toString(): string {
    if (this.type === FilterConditionModel.TYPE_LOGIC_AND) return 'and';
    if (this.type === FilterConditionModel.TYPE_LOGIC_OR) return 'or';
    // A condition whose `mValue` holds "home" and "work" prints as "[home, work]". One without an
    // entity falls through to the generic form, "FilterConditionModel(type=2)".
    return this.type === FilterConditionModel.TYPE_VALID_EXPRESSION && this.entity
      ? `[${this.entity.mValue.join(', ')}]`
      : `FilterConditionModel(type=${this.type})`;
  }

  static buildInitLogic(): FilterConditionModel {
    return new FilterConditionModel(FilterConditionModel.TYPE_INIT_LOGIC);
  }

  static buildInitExpression(): FilterConditionModel {
    return new FilterConditionModel(FilterConditionModel.TYPE_INIT_EXPRESSION);
  }

  static buildLogicAnd(): FilterConditionModel {
    return new FilterConditionModel(FilterConditionModel.TYPE_LOGIC_AND);
  }

  static buildLogicOr(): FilterConditionModel {
    return new FilterConditionModel(FilterConditionModel.TYPE_LOGIC_OR);
  }

  static buildSortItem(): FilterConditionModel {
    return new FilterConditionModel(FilterConditionModel.TYPE_SORT);
  }

  static buildShowItem(): FilterConditionModel {
    return new FilterConditionModel(FilterConditionModel.TYPE_SHOW_ITEM);
  }

  /**
   * Builds a condition row from editor input: a type, a logic type (if it has one) and strings like "tag:home,work".
   */
  static buildValidExpression(
    filterType: number,
    logicType: number,
    rule: readonly string[] | null | undefined,
  ): FilterConditionModel {
    // A missing or empty `rule` becomes an empty string, not null, so the builders that take
    // `text` pass their null checks and overwrite the entity's initial values. Only the list and
    // date builders receive the whole array; for the others, strings after the first are ignored.
    const text = rule?.[0] ?? '';
    return new FilterConditionModel(FilterConditionModel.TYPE_VALID_EXPRESSION, buildEntity());

    function buildEntity(): FilterItemBaseEntity {
      // `logicType` reaches only the list, tag, due date and completed time entities. Assignee,
      // task type, status and date get OR from the default in `withValues`, and keywords and
      // priority keep whatever their entity starts with.
      switch (filterType) {
        case FilterEditType.TYPE_LIST:
          return FilterConditionModel.buildListEntity(logicType, rule);
        case FilterEditType.TYPE_TAG:
          return FilterConditionModel.buildTagEntity(logicType, text);
        case FilterEditType.TYPE_DUEDATE:
          return FilterConditionModel.buildDuedateEntity(logicType, text);
        case FilterEditType.TYPE_PRIORITY:
          return FilterConditionModel.buildPriorityEntity(text);
        case FilterEditType.TYPE_ASSIGN:
          return FilterConditionModel.buildAssignEntity(text);
        case FilterEditType.TYPE_KEYWORDS:
          return FilterConditionModel.buildKeywordsEntity(text);
        case FilterEditType.TYPE_TASK_TYPE:
          return FilterConditionModel.buildTaskTypeEntity(text);
        case FilterEditType.TYPE_STATUS:
          return FilterConditionModel.buildStatusEntity(text);
        case FilterEditType.TYPE_COMPLETED_TIME:
          return FilterConditionModel.buildCompletedTimeEntity(logicType, text);
        case FilterEditType.TYPE_DATE:
          return FilterConditionModel.buildDateEntity(rule);
        default:
          // An unknown filter type yields a plain base entity instead of an exception, so the row
          // still has the type of a valid expression.
          return new FilterItemBaseEntity();
      }
    }
  }

  static buildTagEntity(logicType: number, rule: NullableString): FilterTagEntity {
    return withValues(new FilterTagEntity(), rule, logicType);
  }

  static buildDuedateEntity(logicType: number, rule: NullableString): FilterDuedateEntity {
    return withValues(new FilterDuedateEntity(), rule, logicType);
  }

  static buildCompletedTimeEntity(logicType: number, rule: NullableString): FilterCompletedTimeEntity {
    return withValues(new FilterCompletedTimeEntity(), rule, logicType);
  }

  static buildAssignEntity(rule: NullableString): FilterAssignEntity {
    return withValues(new FilterAssignEntity(), rule);
  }

  static buildTaskTypeEntity(rule: NullableString): FilterTaskTypeEntity {
    return withValues(new FilterTaskTypeEntity(), rule);
  }

  static buildStatusEntity(rule: NullableString): FilterStatusEntity {
    return withValues(new FilterStatusEntity(), rule);
  }

  /** The string isn't split, because a keyword may contain ":" and ",". */
  static buildKeywordsEntity(rule: NullableString): FilterKeywordsEntity {
    const entity = new FilterKeywordsEntity();
    // Null keeps the entity's initial value. An empty string gives an empty list rather than a
    // list holding one empty keyword, and "a:b,c" stays the single value "a:b,c".
    if (rule != null) entity.mValue = rule === '' ? [] : [rule];
    return entity;
  }

  static buildPriorityEntity(rule: NullableString): FilterPriorityEntity {
    const entity = new FilterPriorityEntity();
    // Priorities have their own parser and their own field, which is why this builder doesn't go
    // through `withValues`.
    if (rule != null) entity.priorities = parsePriorities(rule);
    return entity;
  }

  /**
   * Collects lists, groups and teams into a single entity, so ["list:p1", "group:g1"] fills
   * `mValue` from the first string and `groupSids` from the second.
   */
  static buildListEntity(logicType: number, rules: readonly string[] | null | undefined): FilterListOrGroupEntity {
    const entity = new FilterListOrGroupEntity();
    entity.logicType = logicType;
    // Trimming must come before the prefix tests. `FilterUpgradeHelper` splits "list:p1 AND
    // group:g1" into "list:p1 " and " group:g1", and the leading space would hide the second
    // prefix.
    for (const rule of (rules ?? []).map(trim)) {
      // Each match assigns rather than appends, so a later string of the same category replaces an
      // earlier one. Strings with none of the three prefixes are skipped.
      if (rule.startsWith(CategoryType.CATEGORY_LIST)) entity.mValue = parseItem(rule);
      else if (rule.startsWith(CategoryType.CATEGORY_GROUP)) entity.groupSids = parseItem(rule);
      else if (rule.startsWith(CategoryType.CATEGORY_TEAM)) entity.teamSids = parseItem(rule);
    }
    return entity;
  }

  static buildDateEntity(rules: readonly string[] | null | undefined): FilterDateEntity {
    // If several strings have the due date prefix, the last one wins. If none has it, the result
    // is undefined and `withValues` leaves the entity's initial values alone.
    const rule = rules?.map(trim).findLast((text) => text.startsWith(CategoryType.CATEGORY_DUEDATE));
    return withValues(new FilterDateEntity(), rule);
  }
}

/**
 * Fills the given entity and returns that same object, with its concrete type preserved through
 * `T`.
 */
function withValues<T extends FilterItemBaseEntity>(
  entity: T,
  rule: NullableString,
  logicType: number = LogicType.OR,
): T {
  entity.logicType = logicType;
  // The loose comparison covers undefined as well as null. An empty string does get parsed and
  // replaces the initial values.
  if (rule != null) entity.mValue = parseItem(rule);
  return entity;
}
