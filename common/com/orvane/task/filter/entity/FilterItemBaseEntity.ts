import { compare } from '#core/Int64.ts';
import { trim } from '#core/trim.ts';
import type { ConditionModel } from '../data/model/ConditionModel.ts';
import { FilterEditType, LogicType } from '../vocabulary.ts';
import { FilterRule } from './FilterRule.ts';

/** Base class for one condition's values and logic type. The rule editor modifies it and the queries read it. */
export class FilterItemBaseEntity {
  static readonly ValidStatus = { VALID: 0, PROJECT_INVALID: 1, GROUP_INVALID: 2 } as const;

  static readonly mFilterRuleComparator = (a: FilterRule, b: FilterRule): number => compare(b.sortOrder, a.sortOrder);

  logicType: number = LogicType.OR;
  /** The `FilterEditType`. The `is…Entity` getters check this rather than the class. */
  type: number = FilterEditType.TYPE_LIST;
  private values: string[] | null = null;

  get displayValue(): string[] | null {
    return this.values;
  }

  set displayValue(values: string[] | null) {
    this.values = values;
  }

  get mValue(): string[] {
    return this.displayValue ?? [];
  }

  set mValue(values: string[]) {
    this.displayValue = values;
  }

  getValue(): string[] {
    return this.mValue;
  }

  hasMultipleValue(): boolean {
    return this.mValue.length > 1;
  }

  /** A condition without values is ignored. */
  hasValue(): boolean {
    return this.mValue.length > 0;
  }

  /** Converts the condition to its stored form. The base class returns null. */
  toParseConditionModel(_conditionType: number | null): ConditionModel | null {
    return null;
  }

  /** Copies the values into the model's "or", "and" or "not" array, according to the logic type. */
  setParseModelValue(model: ConditionModel): void {
    if (this.mValue.length === 0) return;
    const values = [...this.mValue];
    if (this.logicType === LogicType.OR) model.conditionOrList = values;
    if (this.logicType === LogicType.AND) model.conditionAndList = values;
    if (this.logicType === LogicType.NOT) model.conditionNotList = values;
  }

  get analyticsName(): string {
    return '';
  }

  get isTagEntity(): boolean {
    return this.type === FilterEditType.TYPE_TAG;
  }

  get isDuedateEntity(): boolean {
    return this.type === FilterEditType.TYPE_DUEDATE;
  }

  get isPriorityEntity(): boolean {
    return this.type === FilterEditType.TYPE_PRIORITY;
  }

  get isListOrGroupEntity(): boolean {
    return this.type === FilterEditType.TYPE_LIST;
  }

  get isAssignEntity(): boolean {
    return this.type === FilterEditType.TYPE_ASSIGN;
  }

  get isTaskTypeEntity(): boolean {
    return this.type === FilterEditType.TYPE_TASK_TYPE;
  }

  get isKeywordsEntity(): boolean {
    return this.type === FilterEditType.TYPE_KEYWORDS;
  }

  get isStatusEntity(): boolean {
    return this.type === FilterEditType.TYPE_STATUS;
  }

  get isCompletedTimeEntity(): boolean {
    return this.type === FilterEditType.TYPE_COMPLETED_TIME;
  }

  get isDateEntity(): boolean {
    return this.type === FilterEditType.TYPE_DATE;
  }

  getValidStatus(): number {
    return FilterItemBaseEntity.ValidStatus.VALID;
  }

  protected fill(model: ConditionModel, conditionType: number | null): ConditionModel {
    this.setParseModelValue(model);
    model.conditionType = conditionType;
    return model;
  }

  /** Wraps the values in `FilterRule` objects, in descending sort order. */
  protected static sortRules(values: readonly string[], orderOf: (value: string) => number): FilterRule[] {
    return values
      .map(trim)
      .map((value) => new FilterRule(value, orderOf(value)))
      .sort(FilterItemBaseEntity.mFilterRuleComparator);
  }
}
