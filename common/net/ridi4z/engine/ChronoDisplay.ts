import type { TZID } from '../tz/TZID.ts';
import type { ChronoElement } from './ChronoElement.ts';

/** The value that `getInt` returns for an element that has no value. */
export const MISSING = -(2 ** 31);

/** Read-only access to the fields of a value, by element. */
export interface ChronoDisplay {
  contains(element: ChronoElement<unknown>): boolean;
  get<V>(element: ChronoElement<V>): V;
  /** Like `get`, but returns `MISSING` instead of throwing a `ChronoException`. */
  getInt(element: ChronoElement<number>): number;
  getMinimum<V>(element: ChronoElement<V>): V;
  getMaximum<V>(element: ChronoElement<V>): V;
  hasTimezone(): boolean;
  getTimezone(): TZID;
}
