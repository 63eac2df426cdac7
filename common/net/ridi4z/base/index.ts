export type { GregorianDate } from './GregorianDate.ts';
export { GregorianMath } from './GregorianMath.ts';
export { MathUtils } from './MathUtils.ts';
export { TimeSource } from './TimeSource.ts';
export type { UnixTime } from './UnixTime.ts';
export type { WallTime } from './WallTime.ts';
