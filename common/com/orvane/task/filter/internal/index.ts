export * from './InternalFilterData.ts';
export * from './LogicFilter.ts';
export * as logic from './logic/index.ts';
