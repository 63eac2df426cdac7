import { FilterConditionModel } from './FilterConditionModel.ts';
import { FilterDisplayModel } from './FilterDisplayModel.ts';
import { ParseUtils } from './ParseUtils.ts';

/** Three conditions and the two operators between them. */
const MAX_ROWS = 5;

/** Builds the rows that the rule editor shows. */
export class FilterGroupBuilder {
  private constructor() {}

  /** Returns the initial rows for an existing rule, or for a new smart list if there is no rule. */
  static buildInitStateList(rule?: string | null): FilterDisplayModel[] {
    const rows = FilterGroupBuilder.getFilterDisplayModels(rule);
    if (rows.length > 0) return withFooterRows(rows);
    return [
      FilterDisplayModel.buildInitExpModel(),
      FilterDisplayModel.buildInitLogicModel(),
      FilterDisplayModel.buildInitExpModel(),
      FilterDisplayModel.buildAddMoreModel(),
      FilterDisplayModel.buildHaveProblemModel(),
    ];
  }

  /** Returns only the condition and operator rows. An unparsable rule yields a single placeholder condition. */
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

  /** Returns the rows plus a placeholder condition, preceded by a placeholder operator if one is needed. */
  static buildFullStateList(datas: readonly FilterDisplayModel[]): FilterDisplayModel[] {
    const { TYPE_ADD_MORE, TYPE_HAVE_PROBLEM } = FilterDisplayModel;
    const rows = datas.filter(({ type }) => type !== TYPE_ADD_MORE && type !== TYPE_HAVE_PROBLEM);
    if (datas.length !== 2) rows.push(FilterDisplayModel.buildInitLogicModel());
    return withFooterRows([...rows, FilterDisplayModel.buildInitExpModel()]);
  }
}

function withFooterRows(rows: FilterDisplayModel[]): FilterDisplayModel[] {
  const addMore = rows.length < MAX_ROWS ? [FilterDisplayModel.buildAddMoreModel()] : [];
  return [...rows, ...addMore, FilterDisplayModel.buildHaveProblemModel()];
}
