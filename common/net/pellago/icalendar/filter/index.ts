export * from './Filter.ts';
export * from './rules.ts';
