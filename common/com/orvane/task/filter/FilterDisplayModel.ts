/*
 * Wraps rule rows for display in the editor, giving each a display type of its own. Conditions,
 * operators and placeholders carry a `FilterConditionModel`, while the two footer rows are built
 * without one. The brace and validity queries look through that row to its entity and fall back to
 * a neutral answer where there is none.
 */
import { FilterItemBaseEntity } from './entity/FilterItemBaseEntity.ts';
import { FilterConditionModel } from './FilterConditionModel.ts';

/** One row of the rule editor. It references the rule's row rather than a copy, so changes affect both. */
export class FilterDisplayModel {
  static readonly TYPE_CONDITION = 0;
  static readonly TYPE_HAVE_PROBLEM = 1;
  static readonly TYPE_ADD_MORE = 2;
  static readonly TYPE_INIT_LOGIC = 3;
  static readonly TYPE_INIT_EXP = 4;
  static readonly TYPE_LOGIC_AND = 5;
  static readonly TYPE_LOGIC_OR = 6;

  constructor(
    public type = 0,
    public entity: unknown = null,
  ) {}

  /** Whether the editor puts the condition's values in braces. */
  shouldShowBrace(): boolean {
    return this.condition?.hasMultipleValue() ?? false;
  }

  get validStatus(): number {
    // Rows without a condition entity, such as operators and footers, count as valid.
    return this.condition?.getValidStatus() ?? FilterItemBaseEntity.ValidStatus.VALID;
  }

  private get condition(): FilterItemBaseEntity | null {
    // `entity` is typed as unknown, so the `instanceof` check is what permits the access. The
    // result is null both for a row that wraps nothing and for an operator, whose wrapped row has
    // a null entity.
    return this.entity instanceof FilterConditionModel ? this.entity.entity : null;
  }

  static buildInitLogicModel(): FilterDisplayModel {
    return new FilterDisplayModel(FilterDisplayModel.TYPE_INIT_LOGIC, FilterConditionModel.buildInitLogic());
  }

  static buildInitExpModel(): FilterDisplayModel {
    return new FilterDisplayModel(FilterDisplayModel.TYPE_INIT_EXP, FilterConditionModel.buildInitExpression());
  }

  static buildConditionModel(condition: FilterConditionModel): FilterDisplayModel {
    return new FilterDisplayModel(FilterDisplayModel.TYPE_CONDITION, condition);
  }

  static buildAddMoreModel(): FilterDisplayModel {
    return new FilterDisplayModel(FilterDisplayModel.TYPE_ADD_MORE);
  }

  static buildHaveProblemModel(): FilterDisplayModel {
    return new FilterDisplayModel(FilterDisplayModel.TYPE_HAVE_PROBLEM);
  }

  static buildLogicAndModel(): FilterDisplayModel {
    return new FilterDisplayModel(FilterDisplayModel.TYPE_LOGIC_AND, FilterConditionModel.buildLogicAnd());
  }

  static buildLogicOrModel(): FilterDisplayModel {
    return new FilterDisplayModel(FilterDisplayModel.TYPE_LOGIC_OR, FilterConditionModel.buildLogicOr());
  }
}
