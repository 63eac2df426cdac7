import { Log } from '#task/util/Log.ts';
import { FilterModel } from './data/model/FilterModel.ts';
import type { Token } from './data/model/Token.ts';
import type { FilterConditionModel } from './FilterConditionModel.ts';
import { toAdvancedModel, toNormalModel } from './rules/fromRows.ts';
import { parseFilterModel, tokens2Conditions, toNormalRows } from './rules/toRows.ts';
import { getUpgradeVersion } from './rules/versions.ts';
import { toFilterModel } from './ruleText.ts';

type Text = string | null | undefined;
type Rows = readonly FilterConditionModel[];

const TAG = 'ParseUtils';

/** Turns the stored text of a rule into rows, and rows back into text. A rule that can't be read gives no rows. */
export class ParseUtils {
  private constructor() {}

  static rule2NormalConds(rule: Text): FilterConditionModel[] | null {
    return readRows(rule, toNormalRows);
  }

  static rule2AdvanceConds(rule: Text): FilterConditionModel[] | null {
    return readRows(rule, tokens2Conditions);
  }

  /** Empty when no row has a value. */
  static normalConds2Rule(conds: Rows | null | undefined): string {
    const model = toNormalModel(conds);
    return model ? write('normalConds2Rule ', model) : '';
  }

  static advanceConds2Rule(conds: Rows): string {
    return write('advanceConds2Rule ', toAdvancedModel(conds));
  }

  static buildFilterModel(rule: Text): FilterModel | null {
    if (rule == null) return null;
    try {
      return toFilterModel(rule);
    } catch (failure) {
      Log.e(TAG, `build filter model failed :${failure}`, failure);
      throw failure;
    }
  }

  static parseFilterModel(model: FilterModel | null | undefined): Token[] {
    return parseFilterModel(model);
  }

  static tokens2Conditions(tokens: readonly Token[] | null | undefined): FilterConditionModel[] {
    return tokens2Conditions(tokens);
  }

  static getUpgradeVersion(conds: Rows): number {
    return getUpgradeVersion(conds);
  }
}

function readRows(rule: Text, toRows: (tokens: Token[]) => FilterConditionModel[]): FilterConditionModel[] | null {
  if (rule == null) return [];
  try {
    return toRows(parseFilterModel(toFilterModel(rule)));
  } catch (failure) {
    Log.e(TAG, `rule2Conds :${failure}`, failure);
    return null;
  }
}

function write(step: string, model: FilterModel): string {
  try {
    return FilterModel.serializer().serialize(model);
  } catch (failure) {
    Log.e(TAG, step, failure, true);
    throw failure;
  }
}
