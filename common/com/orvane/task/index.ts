export * as constant from './constant/index.ts';
export * as diff from './diff/index.ts';
export * as filter from './filter/index.ts';
export * as platform from './platform/index.ts';
export * as regex from './regex/index.ts';
export * as util from './util/index.ts';
