import type { ConditionModel } from '../data/model/ConditionModel.ts';
import { CompletedTimeConditionModel } from '../data/model/conditionKinds.ts';
import { FilterEditType } from '../vocabulary.ts';
import { FilterDuedateEntity } from './FilterDuedateEntity.ts';

/** A condition on the completion time. It takes the same values as a due date condition. */
export class FilterCompletedTimeEntity extends FilterDuedateEntity {
  override type: number = FilterEditType.TYPE_COMPLETED_TIME;

  override toParseConditionModel(conditionType: number | null): ConditionModel {
    return this.fill(new CompletedTimeConditionModel(), conditionType);
  }
}
