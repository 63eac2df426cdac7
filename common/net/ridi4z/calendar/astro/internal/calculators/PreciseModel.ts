/*
 * Finds sunrise and sunset by starting at apparent noon and repeatedly correcting the offset from
 * it, because the sun's declination changes during the day. The inherited declination calls back
 * into the nutation and obliquity given here, while the equation of time is borrowed from the NOAA
 * model.
 */
import { AstroUtils } from '../../AstroUtils.ts';
import { acos, cos, SECONDS_PER_DEGREE, sin } from '../angles.ts';
import { apparentSolarEvent } from '../localSolarTime.ts';
import { nutationInLongitude, trueObliquity } from '../nutation.ts';
import { jdeOfPosixTime, SECONDS_PER_DAY } from '../timeScales.ts';
import { meanAnomaly, noaaModel } from './noaa.ts';
import { SeriesModel } from './SeriesModel.ts';
import { hourAngle, MAX_PASSES, type SunEvent } from './SolarModel.ts';

/** The WGS 84 ellipsoid, in metres. */
const EQUATORIAL_RADIUS = 6_378_137;
const POLAR_RADIUS = 6_356_752.3;

const TOLERANCE_SECONDS = 15;

/** The most precise calculator: full nutation, an ellipsoidal earth and the refraction of the standard atmosphere. */
export class PreciseModel extends SeriesModel {
  findEvent(event: SunEvent): number | null {
    const noon = apparentSolarEvent(event.utcDay, 12, event.longitude, this);
    const jde = jdeOfPosixTime(noon);
    let fromNoon = 0;
    for (let pass = 0; pass < MAX_PASSES && !Number.isNaN(fromNoon); pass++) {
      const previous = fromNoon;
      // The first pass uses the declination at noon, and later passes use the one at the previous
      // estimate.
      fromNoon = hourAngle(event, this.declination(jde + previous / SECONDS_PER_DAY)) * SECONDS_PER_DEGREE;
      if (Math.abs(fromNoon - previous) < TOLERANCE_SECONDS) return Math.floor(noon + fromNoon);
    }
    // Reached after MAX_PASSES without convergence, or when the hour angle is NaN, since NaN fails
    // the tolerance test and then ends the loop.
    return null;
  }

  equationOfTime(jde: number): number {
    return noaaModel.equationOfTime(jde);
  }

  geodeticAngle(latitude: number, altitude: number): number {
    // The radius grows from 6,378,137 m at the equator to about 6,399,594 m at the poles, so the
    // same altitude gives a slightly smaller dip there.
    const radiusOfCurvature =
      EQUATORIAL_RADIUS ** 2 / Math.hypot(EQUATORIAL_RADIUS * cos(latitude), POLAR_RADIUS * sin(latitude));
    return acos(radiusOfCurvature / (radiusOfCurvature + altitude));
  }

  refractionFactor(altitude: number): number {
    return AstroUtils.refractionFactorOfStdAtmosphere(altitude);
  }

  protected nutation(t: number): number {
    return nutationInLongitude(t);
  }

  protected obliquity(t: number): number {
    return trueObliquity(t);
  }

  protected meanAnomaly(t: number): number {
    return meanAnomaly(t);
  }
}
