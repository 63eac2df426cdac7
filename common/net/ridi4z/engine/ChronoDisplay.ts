import type { TZID } from '../tz/TZID.ts';
import type { ChronoElement } from './ChronoElement.ts';

/** What `getInt` answers for an element without a value. */
export const MISSING = -(2 ** 31);

/** Something whose fields can be read by element. */
export interface ChronoDisplay {
  contains(element: ChronoElement<unknown>): boolean;
  get<V>(element: ChronoElement<V>): V;
  /** The value, or `MISSING` instead of a `ChronoException`. */
  getInt(element: ChronoElement<number>): number;
  getMinimum<V>(element: ChronoElement<V>): V;
  getMaximum<V>(element: ChronoElement<V>): V;
  hasTimezone(): boolean;
  getTimezone(): TZID;
}
