import { ChronoException, IllegalArgumentException } from '#core/errors.ts';
import { type VariantSource, variantName } from '../engine/VariantSource.ts';
import { UMALQURA } from './internal/hijri/hijriVariants.ts';

/** Names an Islamic variant that is shifted by up to three days, to follow a local sighting of the moon. */
export class HijriAdjustment implements VariantSource {
  static readonly typeName = 'net.ridi4z.calendar.HijriAdjustment';

  private constructor(
    readonly baseVariant: string,
    /** A positive value makes every month begin that many days earlier. */
    readonly value: number,
  ) {}

  /** Replaces an adjustment that the variant's name already has. */
  static of(variant: string | VariantSource, adjustment: number): HijriAdjustment {
    if (!Number.isInteger(adjustment) || Math.abs(adjustment) > 3) {
      throw new ChronoException(`Day adjustment out of range -3 <= x <= 3: ${adjustment}`);
    }
    const [base] = variantName(variant).split(':', 1);
    if (!base) throw new IllegalArgumentException('Empty variant.');
    return new HijriAdjustment(base, adjustment + 0); // no negative zero
  }

  static ofUmalqura(adjustment: number): HijriAdjustment {
    return HijriAdjustment.of(UMALQURA, adjustment);
  }

  /** Parses a name such as "islamic-umalqura:+1". */
  static from(variant: string): HijriAdjustment {
    const colon = variant.indexOf(':');
    if (colon < 0) return HijriAdjustment.of(variant, 0);
    const suffix = variant.slice(colon + 1);
    const adjustment = Number(suffix);
    if (!/^[+-]?\d+$/.test(suffix) || (adjustment | 0) !== adjustment) {
      throw new ChronoException(`Invalid day adjustment: ${variant}`);
    }
    return HijriAdjustment.of(variant, adjustment);
  }

  getVariant(): string {
    if (this.value === 0) return this.baseVariant;
    return `${this.baseVariant}:${this.value > 0 ? '+' : ''}${this.value}`;
  }
}
