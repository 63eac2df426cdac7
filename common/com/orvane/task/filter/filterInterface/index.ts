export * as data from './data/index.ts';
export * from './QueryFilterDataHelper.ts';
export * from './QueryFilterHelper.ts';
export * from './QueryFilterService.ts';
