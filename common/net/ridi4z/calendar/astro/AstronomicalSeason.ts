import { Enumeration } from '#core/Enumeration.ts';
import { wholeNumber } from '../../base/longs.ts';
import type { Moment } from '../../Moment.ts';
import { momentOfPosixTime } from './internal/moments.ts';
import { type SeasonMonth, seasonJde, seasonPosixTime } from './internal/seasons.ts';
import { JulianDay } from './JulianDay.ts';

/** The equinoxes and solstices, named after the seasons that they begin in the northern hemisphere. */
export class AstronomicalSeason extends Enumeration {
  static readonly typeName = 'net.ridi4z.calendar.astro.AstronomicalSeason';
  static readonly VERNAL_EQUINOX = new AstronomicalSeason('VERNAL_EQUINOX', 0, 3);
  static readonly SUMMER_SOLSTICE = new AstronomicalSeason('SUMMER_SOLSTICE', 1, 6);
  static readonly AUTUMNAL_EQUINOX = new AstronomicalSeason('AUTUMNAL_EQUINOX', 2, 9);
  static readonly WINTER_SOLSTICE = new AstronomicalSeason('WINTER_SOLSTICE', 3, 12);

  private constructor(
    name: string,
    ordinal: number,
    private readonly month: SeasonMonth,
  ) {
    super(name, ordinal);
  }

  /** When this season begins in a Gregorian year from -2000 on. Year 0 is 1 BC. */
  inYear(year: number): Moment {
    return momentOfPosixTime(seasonPosixTime(Number(wholeNumber(year)), this.month));
  }

  /** The same event as a Julian Ephemeris Day. */
  julianDay(year: number): JulianDay {
    return JulianDay.ofEphemerisTime(seasonJde(Number(wholeNumber(year)), this.month));
  }

  onNorthernHemisphere(): AstronomicalSeason {
    return this;
  }

  /** The event that begins the season of this name in the southern hemisphere, half a year apart. */
  onSouthernHemisphere(): AstronomicalSeason {
    return AstronomicalSeason.values()[(this.ordinal + 2) % 4] as AstronomicalSeason;
  }
}
