/*
 * Four levels of detail whose ordinals double as numeric style values, so a mode can be turned
 * into a number and back.
 */
import { Enumeration } from '#core/Enumeration.ts';
import { UnsupportedOperationException } from '#core/errors.ts';
import type { DisplayStyle } from '../engine/DisplayStyle.ts';

/** The level of detail of a localized date or time format. */
export class DisplayMode extends Enumeration implements DisplayStyle {
  static readonly typeName = 'net.ridi4z.format.DisplayMode';
  static readonly FULL = new DisplayMode('FULL', 0);
  static readonly LONG = new DisplayMode('LONG', 1);
  static readonly MEDIUM = new DisplayMode('MEDIUM', 2);
  static readonly SHORT = new DisplayMode('SHORT', 3);

  /**
   * Uses the style as an index into the constants, so 2 gives `MEDIUM`; a number without a
   * constant, such as -1 or 4, throws.
   */
  static ofStyle(style: number): DisplayMode {
    const mode = DisplayMode.values()[style];
    if (!mode) throw new UnsupportedOperationException(`Unknown format style: ${style}`);
    return mode;
  }

  getStyleValue(): number {
    return this.ordinal;
  }
}
