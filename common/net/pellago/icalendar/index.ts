export * as data from './data/index.ts';
export * as filter from './filter/index.ts';
export * as model from './model/index.ts';
export * as transform from './transform/index.ts';
export * as util from './util/index.ts';
