export * from './DateYMD.ts';
export * from './Log.ts';
export * from './LogInterface.ts';
