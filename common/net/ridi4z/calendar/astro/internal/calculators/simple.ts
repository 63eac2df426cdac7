/** The sunrise method of the Almanac for Computers (1990). Its time argument is the day of the year. */
import { yearIn } from '#core/gregorian.ts';
import { Math as TaskMath } from '#task/Math.ts';
import { dateOfUtcDay, utcDayOf } from '../../../../base/utcDays.ts';
import { asin, atan2, cos, normalizeAngle, sin } from '../angles.ts';
import {
  checkJulianDay,
  POSIX_TIME_OF_1972,
  posixTimeOfJde,
  posixTimeOfMeanSolarTime,
  SECONDS_PER_DAY,
} from '../timeScales.ts';
import { hourAngle, type SolarModel } from './SolarModel.ts';

export const simpleModel: SolarModel = {
  findEvent(event) {
    const hoursEast = event.longitude / 15;
    // Six or eighteen o'clock local time serves as the first guess, shifted to Greenwich. At 90
    // degrees east, which is 6 hours, the guess for a sunrise falls on 0:00 of the day.
    const day = dayOfYear(event.utcDay) + ((event.rising ? 6 : 18) - hoursEast) / 24;
    const angle = hourAngle(event, declinationOn(day));
    if (Number.isNaN(angle)) return null;
    // The almanac reduces the sum to 0 to 24 hours, which would move an event just across midnight by a whole day.
    const noon = normalizeAngle(rightAscensionOn(day) - 15 * (0.06571 * day + 6.622)) / 15;
    // The sum may leave the range of 0 to 24 on purpose: a noon of 11.8 and an angle of -179 give
    // about -0.13, a sunrise shortly before midnight.
    const localHours = noon + angle / 15;
    const seconds = event.utcDay * SECONDS_PER_DAY + Math.floor((localHours - hoursEast) * 3600);
    const rounded = Number(TaskMath.round(seconds / 60)) * 60;
    // The conversion from mean solar time need not land on a full minute, so the result is cut to
    // one again.
    return Math.floor(posixTimeOfMeanSolarTime(rounded) / 60) * 60;
  },
  equationOfTime(jde) {
    const day = fractionalDayOfYear(jde);
    // The series gives minutes, hence the factor of 60.
    return (-7.66 * sin(0.9856 * day - 3.8) - 9.78 * sin(1.9712 * day + 17.96)) * 60;
  },
  declination: (jde) => declinationOn(fractionalDayOfYear(jde)),
  rightAscension: (jde) => rightAscensionOn(fractionalDayOfYear(jde)),
};

function trueLongitudeOn(day: number): number {
  const anomaly = 0.9856 * day - 3.289;
  return anomaly + 1.916 * sin(anomaly) + 0.02 * sin(2 * anomaly) + 282.634;
}

function declinationOn(day: number): number {
  return asin(0.39782 * sin(trueLongitudeOn(day)));
}

function rightAscensionOn(day: number): number {
  const longitude = trueLongitudeOn(day);
  // Using atan2 keeps the right ascension in the same quadrant as the longitude.
  return normalizeAngle(atan2(0.91764 * sin(longitude), cos(longitude)));
}

function dayOfYear(utcDay: number): number {
  // January 1 counts as day 1, not 0.
  return utcDay - utcDayOf(yearIn(dateOfUtcDay(utcDay)), 1, 1) + 1;
}

/** In UTC, to the whole second. */
function fractionalDayOfYear(jde: number): number {
  const seconds = Math.floor(posixTimeOfJde(checkJulianDay(jde))) - POSIX_TIME_OF_1972;
  const utcDay = Math.floor(seconds / SECONDS_PER_DAY);
  // Noon on January 1 gives 1.5. Rounding the day down keeps the fraction positive before 1972 as
  // well: -43,200 seconds is day -1 plus half a day.
  return dayOfYear(utcDay) + (seconds - utcDay * SECONDS_PER_DAY) / SECONDS_PER_DAY;
}
