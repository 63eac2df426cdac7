/*
 * Lets a `Moment` be read from a clock and parsed by way of a local timestamp, and refuses to
 * print one without a time zone.
 */
import { IllegalArgumentException } from '#core/errors.ts';
import { chronoMerger } from './engine/ChronoMerger.ts';
import { Moment } from './Moment.ts';
import { PlainTimestamp } from './PlainTimestamp.ts';

export const momentMerger = chronoMerger<Moment>({
  fromClock: (source) => Moment.from(source.currentTime()),
  preformat: () => {
    throw new IllegalArgumentException('Cannot print moment without timezone.');
  },
  preparser: () => PlainTimestamp.axis(),
  getFormatPattern: () => '',
});
