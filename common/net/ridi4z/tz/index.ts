export { OffsetSign } from './OffsetSign.ts';
export type { TZID } from './TZID.ts';
export { ZonalOffset } from './ZonalOffset.ts';
