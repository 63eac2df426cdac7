export * from './CompletedStatus.ts';
export * from './DeletedStatus.ts';
