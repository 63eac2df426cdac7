import { deltaTOnDay } from '../../../../scale/deltaT.ts';
import { acos, asin, cos, sin, tan } from '../angles.ts';
import { meanTimeOffset } from '../localSolarTime.ts';
import { meanObliquity } from '../nutation.ts';
import { polynomial } from '../polynomial.ts';
import { checkJulianDay, JULIAN_DAY_OF_1972, julianCenturies, posixTimeOfJde, SECONDS_PER_DAY } from '../timeScales.ts';
import { equationOfTime } from './noaa.ts';
import { SeriesModel } from './SeriesModel.ts';
import { MAX_PASSES, type SunEvent } from './SolarModel.ts';

/** In metres. */
const MEAN_EARTH_RADIUS = 6_372_000;

const TOLERANCE_SECONDS = 30;

/**
 * The formulas of the book Calendrical Calculations. Local times here are days since the local mean midnight that
 * begins the event's date, so 0.25 is 06:00.
 */
export class CalendricalModel extends SeriesModel {
  findEvent(event: SunEvent): number | null {
    const { utcDay, longitude, rising } = event;
    const midnightJde =
      JULIAN_DAY_OF_1972 + utcDay + (deltaTOnDay(utcDay) - meanTimeOffset(longitude)) / SECONDS_PER_DAY;
    let time = rising ? 0.25 : 0.75;
    for (let pass = 0; pass < MAX_PASSES && !Number.isNaN(time); pass++) {
      const previous = time;
      time = this.refine(previous, midnightJde, event);
      if (Math.abs(time - previous) * SECONDS_PER_DAY < TOLERANCE_SECONDS) {
        return Math.floor(posixTimeOfJde(checkJulianDay(midnightJde + time)));
      }
    }
    return null;
  }

  equationOfTime(jde: number): number {
    const t = julianCenturies(jde);
    const meanLongitude = polynomial(t, [280.46645, 36_000.76983, 0.0003032]) % 360;
    const eccentricity = polynomial(t, [0.016708617, -0.000042037, -0.0000001236]);
    return equationOfTime(this.obliquity(t), meanLongitude, this.meanAnomaly(t), eccentricity);
  }

  /** The dip on a sphere, plus 19 arc seconds of refraction for every square root of a metre. */
  geodeticAngle(_latitude: number, altitude: number): number {
    return acos(MEAN_EARTH_RADIUS / (MEAN_EARTH_RADIUS + altitude)) + (Math.sqrt(altitude) * 19) / 3600;
  }

  protected nutation(t: number): number {
    const node = polynomial(t, [124.9, -1934.134, 0.002063]);
    const twiceLongitude = polynomial(t, [201.11, 72_001.5377, 0.00057]);
    return -0.004778 * sin(node) - 0.0003667 * sin(twiceLongitude);
  }

  protected obliquity(t: number): number {
    return meanObliquity(t);
  }

  protected meanAnomaly(t: number): number {
    return polynomial(t, [357.5291, 35_999.0503, -0.0001559, 0.00000048]);
  }

  /**
   * The book's approx-moment-of-depression: refines the event's local time, or returns NaN if there is no event. Unlike
   * the book, it keeps the event's date when `time` crosses midnight, to avoid converging on another day's event.
   */
  private refine(time: number, midnightJde: number, { rising, latitude, zenith }: SunEvent): number {
    const depression = zenith - 90;
    const sineOffset = (at: number) => {
      const declination = this.declination(midnightJde + at);
      return tan(latitude) * tan(declination) + sin(depression) / (cos(declination) * cos(latitude));
    };
    const fallback = depression < 0 ? 0.5 : rising ? 0 : 1;
    const trial = sineOffset(time);
    const fromNoon = 0.25 + asin(Math.abs(trial) > 1 ? sineOffset(fallback) : trial) / 360;
    const apparent = 0.5 + (rising ? -fromNoon : fromNoon);
    return apparent - this.equationOfTime(midnightJde + apparent) / SECONDS_PER_DAY;
  }
}
