import { EpochDays } from '../../../engine/EpochDays.ts';
import type { Moment } from '../../../Moment.ts';
import { PlainDate } from '../../../PlainDate.ts';
import { isNearDateLine, localMeanDay } from '../../astro/internal/localSolarTime.ts';
import type { SolarTime } from '../../astro/SolarTime.ts';

/* Days are counted from 1972-01-01 here. */

/** A night from sunset to sunrise, or a daytime from sunrise to sunset. */
export interface HalfDay {
  readonly isNight: boolean;
  readonly start: Moment;
  readonly end: Moment;
}

/** The daytime of a day, or the night that ends on it. Null if the sun does not rise or set. */
export function halfDayOn(day: number, isNight: boolean, location: SolarTime): HalfDay | null {
  const sunrise = PlainDate.of(day, EpochDays.UTC).get(location.sunrise());
  const sunset = sunsetOn(isNight ? day - 1 : day, location);
  if (!sunrise || !sunset) return null;
  return isNight ? { isNight, start: sunset, end: sunrise } : { isNight, start: sunrise, end: sunset };
}

/** The night or daytime that contains an instant. Null if the sun does not rise or set. */
export function halfDayAround(moment: Moment, location: SolarTime): HalfDay | null {
  const day = observersDay(moment, location);
  const sunset = sunsetOn(day, location);
  if (!sunset) return null;
  // In a summer far north or south, the sun can set after midnight or rise before it. The instant then lies in the
  // daytime of a neighbouring day.
  if (!moment.isBefore(sunset)) {
    const night = halfDayOn(day + 1, true, location);
    return night && !moment.isBefore(night.end) ? halfDayOn(day + 1, false, location) : night;
  }
  const daytime = halfDayOn(day, false, location);
  if (!daytime || !moment.isBefore(daytime.start)) return daytime;
  const night = halfDayOn(day, true, location);
  return night && moment.isBefore(night.start) ? halfDayOn(day - 1, false, location) : night;
}

function sunsetOn(day: number, location: SolarTime): Moment | null {
  return PlainDate.of(day, EpochDays.UTC).get(location.sunset());
}

/** The day in local mean time. Near the date line `SolarTime` expects the civil date of the observer's zone instead. */
function observersDay(moment: Moment, location: SolarTime): number {
  const zone = location.observerZoneID;
  const longitude = location.getLongitude();
  if (zone && isNearDateLine(longitude)) return moment.toZonalTimestamp(zone).calendarDate.getDaysSinceEpochUTC();
  return localMeanDay(moment.posixTime, longitude);
}
