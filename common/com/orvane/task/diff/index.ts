export * from './TextDiffEngine.ts';
