import type { ConditionModel } from '../data/model/ConditionModel.ts';
import { CompletedTimeConditionModel } from '../data/model/conditionKinds.ts';
import { FilterEditType } from '../vocabulary.ts';
import { FilterDuedateEntity } from './FilterDuedateEntity.ts';

/** When a task was completed, in the words of due dates. */
export class FilterCompletedTimeEntity extends FilterDuedateEntity {
  override type: number = FilterEditType.TYPE_COMPLETED_TIME;

  override toParseConditionModel(conditionType: number | null): ConditionModel {
    return this.fill(new CompletedTimeConditionModel(), conditionType);
  }
}
