/*
 * Converts stored rule strings to rows and back, adding error logging around the helpers that do
 * the work. Reading goes from string to filter model to tokens to rows, and both `rule2…` methods
 * share it through `parseRows`, differing only in the last step. Writing builds a model from the
 * rows and serializes it. Failures while reading rows become null, but `buildFilterModel` and
 * `serialize` log and rethrow.
 */
import { Log } from '#task/util/Log.ts';
import { FilterModel } from './data/model/FilterModel.ts';
import type { Token } from './data/model/Token.ts';
import type { FilterConditionModel } from './FilterConditionModel.ts';
import { toAdvancedModel, toNormalModel } from './rules/fromRows.ts';
import { parseFilterModel, tokens2Conditions, toNormalRows } from './rules/toRows.ts';
import { getUpgradeVersion } from './rules/versions.ts';
import { toFilterModel } from './ruleText.ts';

type NullableString = string | null | undefined;
type Rows = readonly FilterConditionModel[];

const TAG = 'ParseUtils';

/** Converts between a stored rule string and its rows. The `rule2…` methods return null for an unparsable rule. */
export class ParseUtils {
  private constructor() {}

  static rule2NormalConds(rule: NullableString): FilterConditionModel[] | null {
    return parseRows(rule, toNormalRows);
  }

  static rule2AdvanceConds(rule: NullableString): FilterConditionModel[] | null {
    return parseRows(rule, tokens2Conditions);
  }

  /** Returns an empty string if no row has a value. */
  static normalConds2Rule(conds: Rows | null | undefined): string {
    const model = toNormalModel(conds);
    return model ? serialize('normalConds2Rule ', model) : '';
  }

  static advanceConds2Rule(conds: Rows): string {
    return serialize('advanceConds2Rule ', toAdvancedModel(conds));
  }

  static buildFilterModel(rule: NullableString): FilterModel | null {
    // A missing rule is not an error and returns null without logging, whereas a rule that can't
    // be read throws.
    if (rule == null) return null;
    try {
      return toFilterModel(rule);
    } catch (error) {
      Log.e(TAG, `build filter model failed :${error}`, error);
      throw error;
    }
  }

  static parseFilterModel(model: FilterModel | null | undefined): Token[] {
    // The bare name refers to the imported function, so this is delegation and not recursion.
    return parseFilterModel(model);
  }

  static tokens2Conditions(tokens: readonly Token[] | null | undefined): FilterConditionModel[] {
    return tokens2Conditions(tokens);
  }

  static getUpgradeVersion(conds: Rows): number {
    return getUpgradeVersion(conds);
  }
}

function parseRows(
  rule: NullableString,
  toRows: (tokens: Token[]) => FilterConditionModel[],
): FilterConditionModel[] | null {
  // Empty and null results mean different things: for an empty list `FilterGroupBuilder` shows the
  // full set of placeholders, for null just one placeholder condition.
  if (rule == null) return [];
  try {
    // All three steps run inside the `try`, so a failure while building rows also yields null.
    return toRows(parseFilterModel(toFilterModel(rule)));
  } catch (error) {
    Log.e(TAG, `rule2Conds :${error}`, error);
    return null;
  }
}

function serialize(step: string, model: FilterModel): string {
  try {
    return FilterModel.serializer().serialize(model);
  } catch (error) {
    Log.e(TAG, step, error, true);
    throw error;
  }
}
