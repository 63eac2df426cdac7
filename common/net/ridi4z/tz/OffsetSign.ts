import { Enumeration } from '#core/Enumeration.ts';

/** The sign of an offset from UTC. */
export class OffsetSign extends Enumeration {
  static readonly typeName = 'net.ridi4z.tz.OffsetSign';
  /** West of Greenwich: local time is earlier than UTC. */
  static readonly BEHIND_UTC = new OffsetSign('BEHIND_UTC', 0);
  /** East of Greenwich, and UTC itself. */
  static readonly AHEAD_OF_UTC = new OffsetSign('AHEAD_OF_UTC', 1);
}
