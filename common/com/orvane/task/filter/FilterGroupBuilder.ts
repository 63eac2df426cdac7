import { FilterConditionModel } from './FilterConditionModel.ts';
import { FilterDisplayModel } from './FilterDisplayModel.ts';
import { ParseUtils } from './ParseUtils.ts';

/** Three conditions with two logic words between them. */
const MOST_ROWS = 5;

/** The rows that the rule editor shows. */
export class FilterGroupBuilder {
  private constructor() {}

  /** For an existing rule, or for a new smart list. */
  static buildInitStateList(rule?: string | null): FilterDisplayModel[] {
    const rows = FilterGroupBuilder.getFilterDisplayModels(rule);
    if (rows.length > 0) return complete(rows);
    return [
      FilterDisplayModel.buildInitExpModel(),
      FilterDisplayModel.buildInitLogicModel(),
      FilterDisplayModel.buildInitExpModel(),
      FilterDisplayModel.buildAddMoreModel(),
      FilterDisplayModel.buildHaveProblemModel(),
    ];
  }

  /** The conditions and logic words alone. A rule that can't be read leaves one condition to choose. */
  static getFilterDisplayModels(rule: string | null | undefined): FilterDisplayModel[] {
    const rows = ParseUtils.rule2AdvanceConds(rule);
    if (!rows) return [FilterDisplayModel.buildInitExpModel()];
    return rows.flatMap((row) => {
      switch (row.type) {
        case FilterConditionModel.TYPE_VALID_EXPRESSION:
          return FilterDisplayModel.buildConditionModel(row);
        case FilterConditionModel.TYPE_LOGIC_AND:
          return FilterDisplayModel.buildLogicAndModel();
        case FilterConditionModel.TYPE_LOGIC_OR:
          return FilterDisplayModel.buildLogicOrModel();
        default:
          return [];
      }
    });
  }

  /** The same rows with one more condition to choose, and the logic word before it where that is missing. */
  static buildFullStateList(datas: readonly FilterDisplayModel[]): FilterDisplayModel[] {
    const { TYPE_ADD_MORE, TYPE_HAVE_PROBLEM } = FilterDisplayModel;
    const rows = datas.filter(({ type }) => type !== TYPE_ADD_MORE && type !== TYPE_HAVE_PROBLEM);
    if (datas.length !== 2) rows.push(FilterDisplayModel.buildInitLogicModel());
    return complete([...rows, FilterDisplayModel.buildInitExpModel()]);
  }
}

function complete(rows: FilterDisplayModel[]): FilterDisplayModel[] {
  const addMore = rows.length < MOST_ROWS ? [FilterDisplayModel.buildAddMoreModel()] : [];
  return [...rows, ...addMore, FilterDisplayModel.buildHaveProblemModel()];
}
