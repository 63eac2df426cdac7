import { Enumeration } from '#core/Enumeration.ts';

/** The usual definitions of twilight. */
export class Twilight extends Enumeration {
  static readonly typeName = 'net.ridi4z.calendar.astro.Twilight';
  static readonly BLUE_HOUR = new Twilight('BLUE_HOUR', 0, 4);
  static readonly CIVIL = new Twilight('CIVIL', 1, 6);
  static readonly NAUTICAL = new Twilight('NAUTICAL', 2, 12);
  static readonly ASTRONOMICAL = new Twilight('ASTRONOMICAL', 3, 18);

  private constructor(
    name: string,
    ordinal: number,
    /** How many degrees the sun's centre is below the horizon. */
    readonly angle: number,
  ) {
    super(name, ordinal);
  }
}
