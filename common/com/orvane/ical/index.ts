export * as compat from './compat/index.ts';
export * as iter from './iter/index.ts';
export * as util from './util/index.ts';
export * as values from './values/index.ts';
