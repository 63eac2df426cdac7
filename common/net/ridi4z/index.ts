export * as base from './base/index.ts';
export * as custom from './custom/index.ts';
export * as engine from './engine/index.ts';
export * as format from './format/index.ts';
export * as tz from './tz/index.ts';
