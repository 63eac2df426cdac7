export * from './AbstractQueue.ts';
export * from './Arrays.ts';
export * from './DateYMD.ts';
export * from './ListUtils.ts';
export * from './Log.ts';
export * from './LogInterface.ts';
export * from './PriorityQueue.ts';
export * from './SortOps.ts';
