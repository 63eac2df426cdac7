export * as util from './util/index.ts';
export * as values from './values/index.ts';
