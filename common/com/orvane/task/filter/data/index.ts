export * as model from './model/index.ts';
