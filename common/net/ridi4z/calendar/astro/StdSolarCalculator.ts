import { Enumeration } from '#core/Enumeration.ts';
import type { CalendarDate } from '../../engine/CalendarDate.ts';
import type { Moment } from '../../Moment.ts';
import { CalendricalModel } from './internal/calculators/CalendricalModel.ts';
import { noaaModel } from './internal/calculators/noaa.ts';
import { PreciseModel } from './internal/calculators/PreciseModel.ts';
import type { SolarModel, SunEvent } from './internal/calculators/SolarModel.ts';
import { simpleModel } from './internal/calculators/simple.ts';
import { momentOfPosixTime } from './internal/moments.ts';
import { meanObliquity, nutationInLongitude, nutationInObliquity } from './internal/nutation.ts';
import { DECLINATION, horizonZenith, RIGHT_ASCENSION, type SolarCalculator } from './internal/SolarCalculator.ts';
import { aberration, apparentSolarLongitude } from './internal/solarLongitude.ts';
import { julianCenturies } from './internal/timeScales.ts';

/**
 * The built-in solar calculators, from the least to the most precise. All know the features "declination" and
 * "right-ascension"; `CC` and `RIDI4Z` also know "nutation", "obliquity", "mean-anomaly", "solar-longitude" and
 * "solar-latitude". Angles are in degrees, and `jct` is in Julian centuries of Terrestrial Time since J2000.0.
 */
export class StdSolarCalculator extends Enumeration implements SolarCalculator {
  static readonly typeName = 'net.ridi4z.calendar.astro.StdSolarCalculator';
  /** The method of the Almanac for Computers. It gives whole minutes and ignores the altitude. */
  static readonly SIMPLE = new StdSolarCalculator('SIMPLE', 0, simpleModel);
  /** The formulas of the NOAA solar calculator, and the default. It ignores the altitude. */
  static readonly NOAA = new StdSolarCalculator('NOAA', 1, noaaModel);
  /** The formulas of the book Calendrical Calculations, on a spherical earth. */
  static readonly CC = new StdSolarCalculator('CC', 2, new CalendricalModel());
  /** Full nutation, an ellipsoidal earth and the refraction of the standard atmosphere. */
  static readonly RIDI4Z = new StdSolarCalculator('RIDI4Z', 3, new PreciseModel());

  private constructor(
    name: string,
    ordinal: number,
    private readonly model: SolarModel,
  ) {
    super(name, ordinal);
  }

  static toJulianCenturies(jde: number): number {
    return julianCenturies(jde);
  }

  static meanObliquity(jct: number): number {
    return meanObliquity(jct);
  }

  /** Writes the nutation in longitude into `result[0]` and the nutation in obliquity into `result[1]`. */
  static nutations(jct: number, result: number[] | Float64Array): void {
    result[0] = nutationInLongitude(jct);
    result[1] = nutationInObliquity(jct);
  }

  /** The sun's apparent ecliptic longitude from 0 to below 360, for a given nutation in longitude. */
  static apparentSolarLongitude(jct: number, nutation: number): number {
    return apparentSolarLongitude(jct, nutation);
  }

  static aberration(jct: number): number {
    return aberration(jct);
  }

  sunrise(date: CalendarDate, latitude: number, longitude: number, zenith: number): Moment | null {
    return this.find({ rising: true, utcDay: date.getDaysSinceEpochUTC(), latitude, longitude, zenith });
  }

  sunset(date: CalendarDate, latitude: number, longitude: number, zenith: number): Moment | null {
    return this.find({ rising: false, utcDay: date.getDaysSinceEpochUTC(), latitude, longitude, zenith });
  }

  equationOfTime(jde: number): number {
    return this.model.equationOfTime(jde);
  }

  declination(jde: number): number {
    return this.model.declination(jde);
  }

  /** From 0 to below 360. */
  rightAscension(jde: number): number {
    return this.model.rightAscension(jde);
  }

  getFeature(jde: number, nameOfFeature: string): number {
    if (nameOfFeature === DECLINATION) return this.declination(jde);
    if (nameOfFeature === RIGHT_ASCENSION) return this.rightAscension(jde);
    return this.model.otherFeature?.(jde, nameOfFeature) ?? Number.NaN;
  }

  enumName(): string {
    return this.name;
  }

  getGeodeticAngle(latitude: number, altitude: number): number {
    return this.model.geodeticAngle?.(latitude, altitude) ?? 0;
  }

  getZenithAngle(latitude: number, altitude: number): number {
    return horizonZenith(this.getGeodeticAngle(latitude, altitude), this.model.refractionFactor?.(altitude));
  }

  private find(event: SunEvent): Moment | null {
    const posixTime = this.model.findEvent(event);
    return posixTime === null ? null : momentOfPosixTime(posixTime);
  }
}
