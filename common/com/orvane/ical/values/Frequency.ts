import { Enumeration } from '#core/Enumeration.ts';

/** How often a rule repeats. A smaller ordinal means a finer frequency. */
export class Frequency extends Enumeration {
  static readonly typeName = 'com.orvane.ical.values.Frequency';
  static readonly SECONDLY = new Frequency('SECONDLY', 0);
  static readonly MINUTELY = new Frequency('MINUTELY', 1);
  static readonly HOURLY = new Frequency('HOURLY', 2);
  static readonly DAILY = new Frequency('DAILY', 3);
  static readonly WEEKLY = new Frequency('WEEKLY', 4);
  static readonly MONTHLY = new Frequency('MONTHLY', 5);
  static readonly YEARLY = new Frequency('YEARLY', 6);
}
