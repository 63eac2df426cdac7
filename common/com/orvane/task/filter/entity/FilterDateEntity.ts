import type { ConditionModel } from '../data/model/ConditionModel.ts';
import {
  CompletedTimeConditionModel,
  DateConditionModel,
  DuedateConditionModel,
} from '../data/model/conditionKinds.ts';
import { FilterEditType } from '../vocabulary.ts';
import { FilterDuedateEntity } from './FilterDuedateEntity.ts';

/** A condition on the due date or the completion time. It is stored as one condition for each, with the same values. */
export class FilterDateEntity extends FilterDuedateEntity {
  override type: number = FilterEditType.TYPE_DATE;

  override toParseConditionModel(conditionType: number | null): ConditionModel {
    const model = new DateConditionModel();
    model.conditionType = conditionType;
    if (this.mValue.length > 0) model.conditionOrList = this.toParts();
    return model;
  }

  toParts(): ConditionModel[] {
    const parts = [new DuedateConditionModel(), new CompletedTimeConditionModel()];
    for (const part of parts) part.conditionOrList = [...this.mValue];
    return parts;
  }
}
