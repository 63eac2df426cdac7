/*
 * Turns a Julian day into the sun's equatorial coordinates by way of its apparent longitude. Each
 * public method converts the day to centuries once, then asks the subclass for nutation and
 * obliquity through the protected hooks. Nutation enters through the longitude and obliquity
 * through the conversion to equatorial coordinates, so a subclass changes both results by
 * overriding the hooks.
 */
import { declinationOf, rightAscensionOf } from '../coordinates.ts';
import { apparentSolarLongitude } from '../solarLongitude.ts';
import { julianCenturies } from '../timeScales.ts';
import type { SolarModel, SunEvent } from './SolarModel.ts';

/** The base of the calculators that take the sun's longitude from the 49-term series. `t` is in Julian centuries. */
export abstract class SeriesModel implements SolarModel {
  abstract findEvent(event: SunEvent): number | null;
  abstract equationOfTime(jde: number): number;
  abstract geodeticAngle(latitude: number, altitude: number): number;
  protected abstract nutation(t: number): number;
  protected abstract obliquity(t: number): number;
  protected abstract meanAnomaly(t: number): number;

  declination(jde: number): number {
    const t = julianCenturies(jde);
    return declinationOf(this.longitude(t), this.obliquity(t));
  }

  rightAscension(jde: number): number {
    const t = julianCenturies(jde);
    return rightAscensionOf(this.longitude(t), this.obliquity(t));
  }

  otherFeature(jde: number, name: string): number {
    const t = julianCenturies(jde);
    switch (name) {
      case 'nutation':
        return this.nutation(t);
      case 'obliquity':
        return this.obliquity(t);
      case 'mean-anomaly':
        return this.meanAnomaly(t);
      case 'solar-longitude':
        return this.longitude(t);
      case 'solar-latitude':
        // The conversions above also leave the latitude at its default of 0, which treats the sun
        // as lying exactly on the ecliptic.
        return 0;
      default:
        return Number.NaN;
    }
  }

  private longitude(t: number): number {
    return apparentSolarLongitude(t, this.nutation(t));
  }
}
