/*
 * Splits the day into two halves by hour, and lets each half act as a condition that a wall time
 * can be tested against.
 */
import { IllegalArgumentException } from '#core/errors.ts';
import type { WallTime } from './base/WallTime.ts';
import { ConditionEnumeration } from './engine/ConditionEnumeration.ts';
import type { OutputContext } from './format/OutputContext.ts';
import type { TextWidth } from './format/TextWidth.ts';

/** AM or PM. Like 00:00, 24:00 is AM. */
export class Meridiem extends ConditionEnumeration<WallTime> {
  static readonly typeName = 'net.ridi4z.Meridiem';
  static readonly AM = new Meridiem('AM', 0);
  static readonly PM = new Meridiem('PM', 1);

  static ofHour(hour: number): Meridiem {
    // Written as a negated range so that NaN, which fails both comparisons, is rejected too.
    if (!(hour >= 0 && hour <= 24)) throw new IllegalArgumentException(`Hour of day out of range: ${hour}`);
    return hour >= 12 && hour < 24 ? Meridiem.PM : Meridiem.AM;
  }

  /** Always returns an empty string, because the library has no localized names. */
  getDisplayName(_locale: string, _width?: TextWidth, _context?: OutputContext): string {
    return '';
  }

  test(context: WallTime): boolean {
    // Comparing by identity works because `ofHour` returns only the shared constants: hour 12
    // gives `PM`, hour 24 `AM`.
    return Meridiem.ofHour(context.getHour()) === this;
  }
}
