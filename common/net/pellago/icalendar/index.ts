export * as model from './model/index.ts';
export * as util from './util/index.ts';
