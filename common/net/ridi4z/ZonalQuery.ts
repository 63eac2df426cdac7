import { required } from '#core/required.ts';
import { isWholeMinutes } from './base/localTime.ts';
import type { ChronoElement } from './engine/ChronoElement.ts';
import { ChronoFunction } from './engine/ChronoFunction.ts';
import type { Moment } from './Moment.ts';
import type { Timezone } from './tz/Timezone.ts';
import type { ZonalOffset } from './tz/ZonalOffset.ts';

/** A query that gets a local element from an instant, in a zone or at an offset. */
export class ZonalQuery<V> extends ChronoFunction<Moment, V> {
  constructor(element: ChronoElement<V>, at: Timezone | ZonalOffset) {
    required(at, 'Missing timezone.');
    super((moment) => {
      const offset = 'getOffset' in at ? at.getOffset(moment) : at;
      // A leap second is second 60 only at offsets that are whole minutes.
      const isSecond60 =
        element.elementName() === 'SECOND_OF_MINUTE' && moment.isLeapSecond() && isWholeMinutes(offset);
      return isSecond60 ? (60 as V) : moment.in(offset).get(element);
    });
  }
}
