export type { TZID } from './TZID.ts';
