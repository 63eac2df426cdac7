export * from './DTBuilder.ts';
export * from './Predicates.ts';
export * from './TimeUtils.ts';
