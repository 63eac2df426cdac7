import type { ChronoElement } from '../engine/ChronoElement.ts';

/** An element of a non-ISO calendar. */
export interface StdCalendarElement<V> extends ChronoElement<V> {}
