export * as data from './data/index.ts';
export * as filterInterface from './filterInterface/index.ts';
export * as query from './query/index.ts';
export * from './ruleText.ts';
export * as serializer from './serializer/index.ts';
