/*
 * Connects keyword values to the shared entity logic: the base class sorts them into rules and
 * copies them into the stored model.
 */
import type { ConditionModel } from '../data/model/ConditionModel.ts';
import { KeywordsConditionModel } from '../data/model/conditionKinds.ts';
import { CategoryType, FilterEditType } from '../vocabulary.ts';
import { FilterItemBaseEntity } from './FilterItemBaseEntity.ts';
import type { FilterRule } from './FilterRule.ts';

/** A keyword search. The value is a single string, exactly as the user typed it. */
export class FilterKeywordsEntity extends FilterItemBaseEntity {
  override type: number = FilterEditType.TYPE_KEYWORDS;

  static parseItemRules(values: readonly string[]): FilterRule[] {
    // The equal orders keep the input sequence, because the sort is stable. Trimming affects these
    // rules only, while the stored condition keeps the untrimmed text.
    return FilterKeywordsEntity.sortRules(values, () => 1);
  }

  override get analyticsName(): string {
    return CategoryType.CATEGORY_KEYWORDS;
  }

  override toParseConditionModel(conditionType: number | null): ConditionModel {
    return this.fill(new KeywordsConditionModel(), conditionType);
  }
}
