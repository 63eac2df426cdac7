export * as recurrence from './recurrence/index.ts';
