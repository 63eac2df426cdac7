import { Enumeration } from '#core/Enumeration.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import { wholeNumber } from '../../base/longs.ts';
import { MathUtils } from '../../base/MathUtils.ts';
import { TimeUnit } from '../../custom/TimeUnit.ts';
import { Moment } from '../../Moment.ts';
import { moonIllumination } from './internal/moon.ts';
import { MEAN_SYNODIC_MONTH, moonPhaseJde, nearestLunation, type PhaseAngle } from './internal/moonPhases.ts';
import { JulianDay } from './JulianDay.ts';

/** The four principal phases of the moon, from the year -2000 to 3000. All instants are whole seconds. */
export class MoonPhase extends Enumeration {
  static readonly typeName = 'net.ridi4z.calendar.astro.MoonPhase';
  static readonly NEW_MOON = new MoonPhase('NEW_MOON', 0, 0);
  static readonly FIRST_QUARTER = new MoonPhase('FIRST_QUARTER', 1, 90);
  static readonly FULL_MOON = new MoonPhase('FULL_MOON', 2, 180);
  static readonly LAST_QUARTER = new MoonPhase('LAST_QUARTER', 3, 270);

  private constructor(
    name: string,
    ordinal: number,
    /** Degrees from the new moon. */
    readonly phase: PhaseAngle,
  ) {
    super(name, ordinal);
  }

  /** In days. */
  static get MEAN_SYNODIC_MONTH(): number {
    return MEAN_SYNODIC_MONTH;
  }

  /** The new moon of lunation 0: 2000-01-06T18:13:42Z. */
  static get ZERO_REF(): Moment {
    return MoonPhase.NEW_MOON.atLunation(0);
  }

  /** The first lunation whose four phases all lie in the range of `JulianDay`. */
  static minLunation(): number {
    return -49_473;
  }

  /** The last lunation whose four phases all lie in the range of `JulianDay`. */
  static maxLunation(): number {
    return 12_379;
  }

  /**
   * The illuminated fraction of the moon's disc, truncated to two decimals plus `precision` (0 to 3) more.
   * A fraction that would round to 1 is 1, so that the full moon is fully lit.
   */
  static getIllumination(moment: Moment, precision = 0): number {
    const factor = [100, 1000, 10_000, 100_000][precision];
    if (!factor) throw new IllegalArgumentException(`Precision out of range: ${precision}`);
    const scaled = moonIllumination(JulianDay.ofEphemerisTime(moment).getCenturyJ2000()) * factor;
    return factor - scaled <= 0.5 ? 1 : Math.floor(scaled) / factor;
  }

  /** This phase in a lunation. Lunation 0 begins with the new moon of 2000-01-06. */
  atLunation(lunation: number): Moment {
    const jde = moonPhaseJde(Number(wholeNumber(lunation)), this.phase);
    return JulianDay.ofEphemerisTime(jde).toMoment().with(Moment.PRECISION, TimeUnit.SECONDS);
  }

  atOrAfter(moment: Moment): Moment {
    return this.nearestOrNeighbour(moment, 1, (nearest) => !nearest.isBefore(moment));
  }

  after(moment: Moment): Moment {
    return this.nearestOrNeighbour(moment, 1, (nearest) => nearest.isAfter(moment));
  }

  before(moment: Moment): Moment {
    return this.nearestOrNeighbour(moment, -1, (nearest) => nearest.isBefore(moment));
  }

  /** Returns the nearest occurrence of this phase if `isOnWantedSide` accepts it, otherwise the next in `direction`. */
  private nearestOrNeighbour(moment: Moment, direction: 1 | -1, isOnWantedSide: (nearest: Moment) => boolean): Moment {
    const lunation = MathUtils.safeCast(nearestLunation(moment.posixTime, this.phase));
    const nearest = this.atLunation(lunation);
    return isOnWantedSide(nearest) ? nearest : this.atLunation(lunation + direction);
  }
}
