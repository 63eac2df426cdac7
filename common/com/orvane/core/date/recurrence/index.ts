export * from './OrvRRule.ts';
