export * from './ConditionModel.ts';
export * from './conditionKinds.ts';
export * from './DueDateDefault.ts';
export * from './FilterModel.ts';
export * from './Token.ts';
