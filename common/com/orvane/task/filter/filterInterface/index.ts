export * as data from './data/index.ts';
export * from './QueryFilterHelper.ts';
export * from './QueryFilterService.ts';
