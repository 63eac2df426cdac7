import { IllegalArgumentException, IllegalStateException } from '#core/errors.ts';
import { required } from '#core/required.ts';
import { isWithin } from '../../../base/longs.ts';
import type { TZID } from '../../../tz/TZID.ts';
import type { SolarTime } from '../SolarTime.ts';
import { calculatorNamed, DEFAULT_CALCULATOR_NAME, registerCalculator } from './calculatorRegistry.ts';
import { checkAltitude } from './locationChecks.ts';
import type { SolarCalculator } from './SolarCalculator.ts';

type Factory = (
  latitude: number,
  longitude: number,
  altitude: number,
  calculator: string,
  zone: TZID | null,
) => SolarTime;

/** Builds a `SolarTime` from degrees, arc minutes and arc seconds. Exposed as `SolarTime.Builder`. */
export class SolarTimeBuilder {
  private latitude: number | null = null;
  private longitude: number | null = null;
  private altitude = 0;
  private calculator = DEFAULT_CALCULATOR_NAME;
  private observerZoneID: TZID | null = null;

  /** Callers get a builder from `SolarTime.ofLocation()`. */
  constructor(private readonly create: Factory) {}

  northernLatitude(degrees: number, minutes: number, seconds: number): this {
    return this.setLatitude(decimalDegrees(degrees, minutes, seconds, 90));
  }

  southernLatitude(degrees: number, minutes: number, seconds: number): this {
    return this.setLatitude(-decimalDegrees(degrees, minutes, seconds, 90));
  }

  /** The longitude must be below 180°. Use `westernLongitude` for 180°. */
  easternLongitude(degrees: number, minutes: number, seconds: number): this {
    return this.setLongitude(decimalDegrees(degrees, minutes, seconds, 180, 179));
  }

  westernLongitude(degrees: number, minutes: number, seconds: number): this {
    return this.setLongitude(-decimalDegrees(degrees, minutes, seconds, 180));
  }

  /** In whole metres above sea level. */
  atAltitude(altitude: number): this {
    checkAltitude(altitude);
    this.altitude = altitude;
    return this;
  }

  /** Takes the name of a registered calculator, or a calculator to register. */
  usingCalculator(calculator: string | SolarCalculator): this {
    if (calculator === '') throw new IllegalArgumentException('Missing calculator.');
    this.calculator =
      typeof calculator === 'string' ? calculatorNamed(calculator).enumName() : registerCalculator(calculator);
    return this;
  }

  /** Sets the zone in which input dates are interpreted. It only matters near the date line. */
  inTimezone(observerZoneID: TZID): this {
    this.observerZoneID = required(observerZoneID, 'Missing timezone identifier.');
    return this;
  }

  build(): SolarTime {
    if (this.latitude === null) throw new IllegalStateException('Latitude was not yet set.');
    if (this.longitude === null) throw new IllegalStateException('Longitude was not yet set.');
    return this.create(this.latitude, this.longitude, this.altitude, this.calculator, this.observerZoneID);
  }

  private setLatitude(latitude: number): this {
    if (this.latitude !== null) throw new IllegalStateException('Latitude has already been set.');
    this.latitude = latitude;
    return this;
  }

  private setLongitude(longitude: number): this {
    if (this.longitude !== null) throw new IllegalStateException('Longitude has already been set.');
    this.longitude = longitude;
    return this;
  }
}

/** At `limit` degrees, no minutes or seconds may be added. Otherwise any finite number of seconds is accepted. */
function decimalDegrees(degrees: number, minutes: number, seconds: number, limit: number, maxDegrees = limit): number {
  const decimal = degrees + minutes / 60 + seconds / 3600;
  const exceedsLimit = degrees === limit && (minutes > 0 || seconds > 0);
  if (!isWithin(degrees, 0, maxDegrees) || exceedsLimit) {
    throw new IllegalArgumentException(`Degrees out of range: ${degrees} (decimal=${decimal})`);
  }
  if (!isWithin(minutes, 0, 59)) throw new IllegalArgumentException(`Arc minutes out of range: ${minutes}`);
  if (!Number.isFinite(seconds)) throw new IllegalArgumentException('Arc seconds must be finite.');
  return decimal;
}
