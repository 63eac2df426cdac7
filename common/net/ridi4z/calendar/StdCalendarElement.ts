import type { ChronoElement } from '../engine/ChronoElement.ts';

/** An element of the calendars beside the ISO one. */
export interface StdCalendarElement<V> extends ChronoElement<V> {}
