export * from './ConditionListSerializer.ts';
export * from './ConditionSerializer.ts';
