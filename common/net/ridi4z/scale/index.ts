export type { ExtendedLSE, LeapSecondEvent } from './LeapSecondEvent.ts';
export { LeapSeconds } from './LeapSeconds.ts';
export * as spi from './spi/index.ts';
export type { TickProvider } from './TickProvider.ts';
export { TimeScale } from './TimeScale.ts';
export type { UniversalTime } from './UniversalTime.ts';
