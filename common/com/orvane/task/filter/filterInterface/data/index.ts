export * from './FilterData.ts';
export * from './FilterProject.ts';
export * from './FilterTag.ts';
