export * from './FilterProject.ts';
export * from './FilterTag.ts';
