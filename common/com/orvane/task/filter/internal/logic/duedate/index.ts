export * from './CompletedTimeLogicFilter.ts';
export * from './DuedateLogicFilter.ts';
export * from './DuedateLogicFilterBuild.ts';
