export * as lunar from './lunar/index.ts';
export * from './RepeatUtils.ts';
