export * from './RepeatUtils.ts';
