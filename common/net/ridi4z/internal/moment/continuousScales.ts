import { IllegalArgumentException } from '#core/errors.ts';
import { add, type Int64, subtract } from '#core/Int64.ts';
import { advance, type Reading } from '../../base/readings.ts';
import type { Moment } from '../../Moment.ts';
import { deltaTOnDay } from '../../scale/deltaT.ts';
import { TimeScale } from '../../scale/TimeScale.ts';

/** A time scale without leap seconds, with its conversions from an instant and to UTC. */
interface ContinuousScale {
  /** The epoch of the scale, in seconds since 1970-01-01T00:00 on that scale. */
  readonly epoch: number;
  read(moment: Moment): Reading;
  toUTC(reading: Reading): Reading;
}

/** The seconds from 1970-01-01 to 1972-01-01. */
const START_OF_UTC = 63_072_000;
const START_OF_GPS = 315_964_800;
/** The GPS epoch in UTC seconds since 1972-01-01, including nine leap seconds. */
const GPS_START_IN_UTC = 252_892_809;
const TAI_OF_1972 = 441_763_200;

const MILLI = 1e6;
/** The milliseconds by which Terrestrial Time is ahead of TAI, and by which it was ahead of UTC on 1972-01-01. */
const TT_AHEAD_OF_TAI = 32_184;
const TT_AHEAD_OF_UTC = 42_184;

/** UTC had no leap seconds before 1972. Earlier instants are stored in Universal Time and converted with ΔT. */
const scales: Readonly<Record<'TAI' | 'GPS' | 'TT' | 'UT', ContinuousScale>> = {
  TAI: {
    epoch: START_OF_UTC - TAI_OF_1972,
    read: (moment) => {
      const { seconds, nanosecond } = scales.TT.read(moment);
      const tai = advance({ seconds: add(seconds, TAI_OF_1972), nanosecond }, -TT_AHEAD_OF_TAI, MILLI);
      checkTAI(tai.seconds, moment);
      return tai;
    },
    toUTC: ({ seconds, nanosecond }) => {
      checkTAI(seconds, seconds);
      const since1972 = { seconds: subtract(seconds, TAI_OF_1972), nanosecond };
      if (seconds >= TAI_OF_1972) return advance(since1972, -10, 1e9);
      return scales.TT.toUTC(advance(since1972, TT_AHEAD_OF_TAI, MILLI));
    },
  },
  GPS: {
    epoch: START_OF_GPS,
    read: (moment) => {
      checkGPS(moment.posixTime - START_OF_GPS, moment);
      return { seconds: subtract(moment.elapsedTimeUTC, GPS_START_IN_UTC), nanosecond: moment.nanosecond };
    },
    toUTC: ({ seconds, nanosecond }) => {
      checkGPS(seconds, seconds);
      return { seconds: add(seconds, GPS_START_IN_UTC), nanosecond };
    },
  },
  TT: {
    epoch: START_OF_UTC,
    read: (moment) => {
      if (moment.posixTime >= START_OF_UTC) return advance(moment.read(TimeScale.UTC), TT_AHEAD_OF_UTC, MILLI);
      return split(TimeScale.deltaT(moment.dateUTC) + (moment.posixTime - START_OF_UTC) + moment.nanosecond / 1e9);
    },
    toUTC: (reading) => {
      const utc = advance(reading, -TT_AHEAD_OF_UTC, MILLI);
      if (utc.seconds >= 0) return utc;
      const value = toNumber(reading);
      return split(value - deltaT(Math.trunc(value - TT_AHEAD_OF_UTC / 1000)));
    },
  },
  UT: {
    epoch: START_OF_UTC,
    read: (moment) => {
      const { posixTime, nanosecond } = moment;
      if (posixTime < START_OF_UTC) return { seconds: subtract(moment.exactPosixTime, START_OF_UTC), nanosecond };
      return split(
        Number(moment.elapsedTimeUTC) + TT_AHEAD_OF_UTC / 1000 + nanosecond / 1e9 - TimeScale.deltaT(moment.dateUTC),
      );
    },
    toUTC: (reading) => {
      if (reading.seconds < 0) return reading;
      return split(toNumber(reading) + deltaT(Number(reading.seconds)) - TT_AHEAD_OF_UTC / 1000);
    },
  },
};

export function continuousScale(scale: TimeScale): ContinuousScale {
  return scales[scale.name as keyof typeof scales];
}

function checkTAI(seconds: Int64, input: Moment | Int64): void {
  if (seconds < 0) throw new IllegalArgumentException(`TAI not supported before 1958-01-01: ${input}`);
}

function checkGPS(seconds: Int64, input: Moment | Int64): void {
  if (seconds < 0) throw new IllegalArgumentException(`GPS not supported before 1980-01-06: ${input}`);
}

/** Returns ΔT for the day that contains the given second since 1972-01-01. */
function deltaT(second: number): number {
  return deltaTOnDay(Math.floor(second / 86_400));
}

function toNumber({ seconds, nanosecond }: Reading): number {
  return Number(seconds) + nanosecond / 1e9;
}

/** Splits seconds into whole seconds and nanoseconds. A value within a nanosecond of the next second is rounded up. */
function split(value: number): Reading {
  const seconds = Math.floor(value);
  const nanos = (value - seconds) * 1e9;
  return nanos > 999_999_999 ? { seconds: seconds + 1, nanosecond: 0 } : { seconds, nanosecond: Math.trunc(nanos) };
}
