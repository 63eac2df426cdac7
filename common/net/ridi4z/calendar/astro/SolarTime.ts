import { ChronoException, UnsupportedOperationException } from '#core/errors.ts';
import { doubleHash, textHash } from '#core/hash.ts';
import { once } from '#core/once.ts';
import { required } from '#core/required.ts';
import { CalendarUnit } from '../../CalendarUnit.ts';
import { ClockUnit } from '../../ClockUnit.ts';
import { TimeUnit } from '../../custom/TimeUnit.ts';
import type { CalendarDate } from '../../engine/CalendarDate.ts';
import { ChronoCondition } from '../../engine/ChronoCondition.ts';
import { ChronoFunction } from '../../engine/ChronoFunction.ts';
import { EpochDays } from '../../engine/EpochDays.ts';
import { Moment } from '../../Moment.ts';
import { PlainDate } from '../../PlainDate.ts';
import { PlainTime } from '../../PlainTime.ts';
import type { PlainTimestamp } from '../../PlainTimestamp.ts';
import { TimeScale } from '../../scale/TimeScale.ts';
import { Timezone } from '../../tz/Timezone.ts';
import type { TZID } from '../../tz/TZID.ts';
import type { ZonalOffset } from '../../tz/ZonalOffset.ts';
import { GeoLocation } from './GeoLocation.ts';
import {
  calculatorNamed,
  calculators,
  DEFAULT_CALCULATOR_NAME,
  registerCalculator,
} from './internal/calculatorRegistry.ts';
import { apparentSolarEvent, isNearDateLine, localMeanDay } from './internal/localSolarTime.ts';
import { checkLocation } from './internal/locationChecks.ts';
import { momentOfPosixTime } from './internal/moments.ts';
import {
  DECLINATION,
  horizonZenith,
  RIGHT_ASCENSION,
  SolarCalculator,
  STD_REFRACTION,
  SUN_RADIUS,
} from './internal/SolarCalculator.ts';
import { SolarTimeBuilder } from './internal/SolarTimeBuilder.ts';
import { Sunshine } from './internal/Sunshine.ts';
import { JulianDay } from './JulianDay.ts';
import { Twilight } from './Twilight.ts';

/** Closer to the equator, no day counts as polar night or midnight sun. */
const MIN_POLAR_LATITUDE = 66;
/** From this latitude on, the sun can rise near noon and then stay up for months. */
const NEAR_POLE_LATITUDE = 89;
const NEAR_NOON_SECONDS = 3 * 3600;

const jerusalem = once(() =>
  SolarTime.ofLocation()
    .easternLongitude(35, 14, 5)
    .northernLatitude(31, 46, 44)
    .atAltitude(721)
    .usingCalculator('RIDI4Z')
    .build(),
);
const mecca = once(() =>
  SolarTime.ofLocation()
    .easternLongitude(39, 49, 34.06)
    .northernLatitude(21, 25, 21.22)
    .atAltitude(298)
    .usingCalculator('RIDI4Z')
    .build(),
);

type Direction = 'sunrise' | 'sunset';

/**
 * The sun as an observer sees it. Most operations return a function to apply to a date of any calendar:
 * `date.get(SolarTime.ofLocation(53.55, 10).sunrise())`. An event that does not occur on the date is null.
 */
export class SolarTime extends GeoLocation {
  static readonly Builder = SolarTimeBuilder;
  static readonly Calculator = SolarCalculator;
  static readonly Sunshine = Sunshine;

  /** The sun's apparent radius in arc minutes. */
  static readonly SUN_RADIUS = SUN_RADIUS;
  /** The refraction at the horizon in arc minutes. */
  static readonly STD_REFRACTION = STD_REFRACTION;
  /** The zenith distance of the sun's centre at sunrise and sunset at sea level, in degrees. */
  static readonly STD_ZENITH = horizonZenith(0);
  static readonly DECLINATION = DECLINATION;
  static readonly RIGHT_ASCENSION = RIGHT_ASCENSION;

  private constructor(
    private readonly latitude: number,
    private readonly longitude: number,
    private readonly altitude: number,
    private readonly calculator: string,
    /** The zone in which input dates are interpreted. It only matters near the date line. */
    readonly observerZoneID: TZID | null,
  ) {
    super();
  }

  /** The registered calculators by name. */
  static get CALCULATORS(): ReadonlyMap<string, SolarCalculator> {
    return calculators();
  }
  static get DEFAULT_CALCULATOR(): SolarCalculator {
    return calculatorNamed(DEFAULT_CALCULATOR_NAME);
  }
  static get JERUSALEM(): SolarTime {
    return jerusalem();
  }
  static get MECCA(): SolarTime {
    return mecca();
  }

  static ofJerusalem(): SolarTime {
    return jerusalem();
  }

  static ofMecca(): SolarTime {
    return mecca();
  }

  static ofLocation(): SolarTimeBuilder;
  /** Takes the name of a registered calculator, or a calculator to register. */
  static ofLocation(
    latitude: number,
    longitude: number,
    altitude?: number,
    calculator?: string | SolarCalculator,
  ): SolarTime;
  static ofLocation(
    ...args: [] | [number, number, number?, (string | SolarCalculator)?]
  ): SolarTimeBuilder | SolarTime {
    if (args.length === 0) return new SolarTimeBuilder((...fields) => new SolarTime(...fields));
    const [latitude, longitude, altitude = 0, calculator = DEFAULT_CALCULATOR_NAME] = args;
    const name = typeof calculator === 'string' ? calculator : registerCalculator(calculator);
    checkLocation(latitude, longitude, altitude);
    return new SolarTime(latitude, longitude, altitude, calculatorNamed(name).enumName(), null);
  }

  /** Local mean solar time at the meridian of an offset. */
  static onAverage(offset: ZonalOffset): ChronoFunction<Moment, PlainTimestamp> {
    return new ChronoFunction((moment) => moment.transformForPrint(TimeScale.UT).toZonalTimestamp(offset));
  }

  /** Local apparent solar time, which a sundial shows, at the meridian of an offset. */
  static apparentAt(offset: ZonalOffset, calculator = DEFAULT_CALCULATOR_NAME): ChronoFunction<Moment, PlainTimestamp> {
    return new ChronoFunction((moment) => {
      const nanos = Math.floor(SolarTime.equationOfTime(moment, calculator) * 1e9);
      return SolarTime.onAverage(offset).apply(moment).plus(nanos, ClockUnit.NANOS);
    });
  }

  /** The seconds by which apparent solar time is ahead of mean solar time. */
  static equationOfTime(moment: Moment, calculator = DEFAULT_CALCULATOR_NAME): number {
    const name = required(calculator, 'Missing calculator parameter.');
    return calculatorNamed(name).equationOfTime(JulianDay.getValue(moment, TimeScale.TT));
  }

  /** The instant at which local apparent solar time at a longitude reads a full hour on a date. */
  static fromLocalEvent(date: CalendarDate, hourOfEvent: number, longitude: number, calculator: string): Moment {
    const utcDay = date.getDaysSinceEpochUTC();
    return momentOfPosixTime(apparentSolarEvent(utcDay, hourOfEvent, longitude, calculatorNamed(calculator)));
  }

  static toGregorian(date: CalendarDate): PlainDate {
    return date instanceof PlainDate ? date : PlainDate.of(date.getDaysSinceEpochUTC(), EpochDays.UTC);
  }

  getLatitude(): number {
    return this.latitude;
  }

  getLongitude(): number {
    return this.longitude;
  }

  getAltitude(): number {
    return this.altitude;
  }

  getCalculator(): SolarCalculator {
    return calculatorNamed(this.calculator);
  }

  /** When the sun's upper edge appears, or when a twilight begins. */
  sunrise(twilight?: Twilight): ChronoFunction<CalendarDate, Moment | null>;
  /** The wall time of sunrise in a zone. */
  sunrise(tzid: TZID): ChronoFunction<CalendarDate, PlainTime | null>;
  sunrise(option?: Twilight | TZID): ChronoFunction<CalendarDate, Moment | PlainTime | null> {
    return this.eventFunction('sunrise', option);
  }

  /** When the sun's upper edge disappears, or when a twilight ends. */
  sunset(twilight?: Twilight): ChronoFunction<CalendarDate, Moment | null>;
  /** The wall time of sunset in a zone. */
  sunset(tzid: TZID): ChronoFunction<CalendarDate, PlainTime | null>;
  sunset(option?: Twilight | TZID): ChronoFunction<CalendarDate, Moment | PlainTime | null> {
    return this.eventFunction('sunset', option);
  }

  /**
   * From sunrise to sunset. A missing sunrise or sunset is replaced by the start or end of the day in the zone or, at
   * the edge of the polar night, by solar noon.
   */
  sunshine(tzid: TZID): ChronoFunction<CalendarDate, Sunshine> {
    return new ChronoFunction((calendarDate) => {
      const date = SolarTime.toGregorian(calendarDate);
      const start = this.findEvent('sunrise', date);
      const end = this.findEvent('sunset', date);
      if (!start && !end && this.noonHeightAboveHorizon(date) < 0) return Sunshine.absent();
      const noon = start && end ? null : this.noonNear(start ?? end, date);
      return Sunshine.between(
        start ?? noon ?? startOfDay(date, tzid),
        end ?? noon ?? startOfDay(date.plus(1, CalendarUnit.DAYS), tzid),
        tzid,
      );
    });
  }

  polarNight(): ChronoCondition<CalendarDate> {
    return new ChronoCondition((date) => this.isPolarDate(date) && this.noonHeightAboveHorizon(date) < 0);
  }

  midnightSun(): ChronoCondition<CalendarDate> {
    return new ChronoCondition((date) => this.isPolarDate(date) && this.noonHeightAboveHorizon(date) > 0);
  }

  /** When the sun is highest. */
  transitAtNoon(): ChronoFunction<CalendarDate, Moment>;
  transitAtNoon(tzid: TZID): ChronoFunction<CalendarDate, PlainTime>;
  transitAtNoon(tzid?: TZID): ChronoFunction<CalendarDate, Moment | PlainTime> {
    return new ChronoFunction((date) => wallTimeIfZoned(this.transit(date, 12), tzid));
  }

  /** When the sun is lowest, around the midnight that begins the date. */
  transitAtMidnight(): ChronoFunction<CalendarDate, Moment>;
  transitAtMidnight(tzid: TZID): ChronoFunction<CalendarDate, PlainTime>;
  transitAtMidnight(tzid?: TZID): ChronoFunction<CalendarDate, Moment | PlainTime> {
    return new ChronoFunction((date) => wallTimeIfZoned(this.transit(date, 0), tzid));
  }

  /** The geometric elevation of the sun's centre at noon, in degrees. */
  getHighestElevationOfSun(date: CalendarDate): number {
    const jde = JulianDay.getValue(this.transit(date, 12), TimeScale.TT);
    const declination = this.getCalculator().getFeature(jde, DECLINATION);
    if (Number.isNaN(declination)) {
      throw new UnsupportedOperationException(`Solar declination not supported by: ${this.calculator}`);
    }
    return 90 - Math.abs(this.latitude - declination);
  }

  equals(other: unknown): boolean {
    return (
      other instanceof SolarTime &&
      other.calculator === this.calculator &&
      Object.is(other.latitude, this.latitude) &&
      Object.is(other.longitude, this.longitude) &&
      other.altitude === this.altitude &&
      other.observerZoneID?.canonical() === this.observerZoneID?.canonical()
    );
  }

  hashCode(): number {
    const { calculator, latitude, longitude, altitude } = this;
    return (textHash(calculator) + 7 * doubleHash(latitude) + 31 * doubleHash(longitude) + 37 * altitude) | 0;
  }

  override toString(): string {
    const fields = [`latitude=${this.latitude}`, `longitude=${this.longitude}`];
    if (this.altitude !== 0) fields.push(`altitude=${this.altitude}`);
    if (this.calculator !== DEFAULT_CALCULATOR_NAME) fields.push(`calculator=${this.calculator}`);
    if (this.observerZoneID) fields.push(`observerZoneID=${this.observerZoneID.canonical()}`);
    return `SolarTime[${fields.join(',')}]`;
  }

  private eventFunction(
    direction: Direction,
    option?: Twilight | TZID,
  ): ChronoFunction<CalendarDate, Moment | PlainTime | null> {
    if (option instanceof Twilight) {
      const zenith = 90 + this.getCalculator().getGeodeticAngle(this.latitude, this.altitude) + option.angle;
      return new ChronoFunction((date) => this.findEvent(direction, date, zenith));
    }
    return new ChronoFunction((date) => {
      const moment = this.findEvent(direction, date);
      return moment && wallTimeIfZoned(moment, option);
    });
  }

  private findEvent(direction: Direction, date: CalendarDate, zenith = this.zenithOfHorizon()): Moment | null {
    return this.getCalculator()[direction](this.toLocalMeanDate(date), this.latitude, this.longitude, zenith);
  }

  private transit(date: CalendarDate, hour: number): Moment {
    const precision = this.calculator === SolarCalculator.SIMPLE ? TimeUnit.MINUTES : TimeUnit.SECONDS;
    const moment = SolarTime.fromLocalEvent(this.toLocalMeanDate(date), hour, this.longitude, this.calculator);
    return moment.with(Moment.PRECISION, precision);
  }

  /**
   * Solar noon if the day's only sunrise or sunset is close to it, otherwise null. The sun then barely clears the
   * horizon, and the calculator has missed the other event.
   */
  private noonNear(event: Moment | null, date: CalendarDate): Moment | null {
    if (!event || Math.abs(this.latitude) >= NEAR_POLE_LATITUDE) return null;
    const noon = this.transit(date, 12);
    return Math.abs(event.posixTime - noon.posixTime) <= NEAR_NOON_SECONDS ? noon : null;
  }

  private zenithOfHorizon(): number {
    return this.getCalculator().getZenithAngle(this.latitude, this.altitude);
  }

  /** How many degrees the sun at noon is above the elevation at which it rises. */
  private noonHeightAboveHorizon(date: CalendarDate): number {
    return this.getHighestElevationOfSun(date) - (90 - this.zenithOfHorizon());
  }

  /** Whether the observer is in a polar region and the sun neither rises nor sets on the date. */
  private isPolarDate(date: CalendarDate): boolean {
    if (Math.abs(this.latitude) < MIN_POLAR_LATITUDE) return false;
    return !this.findEvent('sunrise', date) && !this.findEvent('sunset', date);
  }

  /** Calculators expect the date in local mean time, which is a day behind the civil date in zones such as Samoa's. */
  private toLocalMeanDate(date: CalendarDate): CalendarDate {
    const zone = this.observerZoneID;
    if (!zone || !isNearDateLine(this.longitude)) return date;
    const noon = SolarTime.toGregorian(date).at(PlainTime.of(12));
    if (!noon.isValid(zone)) {
      throw new ChronoException(`Calendar date does not exist in zone: ${date} (${zone.canonical()})`);
    }
    return PlainDate.of(localMeanDay(noon.inTimezone(zone).posixTime, this.longitude), EpochDays.UTC);
  }
}

export declare namespace SolarTime {
  type Builder = SolarTimeBuilder;
  type Calculator = SolarCalculator;
  type Sunshine = import('./internal/Sunshine.ts').Sunshine;
}

function wallTimeIfZoned(moment: Moment, tzid: TZID | undefined): Moment | PlainTime {
  return tzid ? moment.toZonalTimestamp(tzid).wallTime : moment;
}

/** `atFirstMoment` needs a transition history, which the host's zones do not have. */
function startOfDay(date: PlainDate, tzid: TZID): Moment {
  const zone = Timezone.of(tzid);
  return zone.history ? date.atFirstMoment(tzid) : date.atStartOfDay().in(zone);
}
