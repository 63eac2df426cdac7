import { Enumeration } from '#core/Enumeration.ts';

/** The side of Greenwich on which an offset from UTC lies. */
export class OffsetSign extends Enumeration {
  static readonly typeName = 'net.ridi4z.tz.OffsetSign';
  /** West: the clocks show less than UTC. */
  static readonly BEHIND_UTC = new OffsetSign('BEHIND_UTC', 0);
  /** East, and UTC itself. */
  static readonly AHEAD_OF_UTC = new OffsetSign('AHEAD_OF_UTC', 1);
}
