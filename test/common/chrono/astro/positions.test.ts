/*
 * Compares computed positions of the sun and the moon with published figures and with each other.
 * The agreement between the two bodies is tested through moon phases, whose definition fixes the
 * angle between them, and through an eclipse, when they share a place in the sky. The remaining
 * tests cover refraction, shadows and value semantics.
 */
import { describe, expect, test } from 'vitest';
import {
  GeoLocation,
  JulianDay,
  MoonPhase,
  MoonPosition,
  SolarTime,
  StdSolarCalculator,
  SunPosition,
} from '#chrono/calendar/astro/index.ts';
import type { Moment } from '#chrono/Moment.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { moment } from './instants.ts';

describe('SunPosition', () => {
  test("matches the example of NREL's solar position algorithm", () => {
    const sun = SunPosition.at(moment('2003-10-17T19:30:30Z'), GeoLocation.of(39.742476, -105.1786, 1830));
    expect(sun.getRightAscension()).toBeCloseTo(202.22741, 2);
    expect(sun.getDeclination()).toBeCloseTo(-9.31434, 2);
    expect(sun.azimuth).toBeCloseTo(194.34024, 2);
    // The reference gives the angle from the zenith, so the elevation is its complement to 90
    // degrees.
    expect(sun.elevation).toBeCloseTo(90 - 50.11162, 2);
  });

  test('refraction lifts the sun at the horizon, and not far below it', () => {
    const place = GeoLocation.of(50, 10);
    const seenAt = (elevation: number) => {
      // Asking for a sunrise at a chosen zenith angle yields the moment at which the sun stands at
      // that elevation without refraction. The difference from the elevation read at that moment
      // is then the effect of refraction: about half a degree at 0, and none at -1.
      const time = StdSolarCalculator.RIDI4Z.sunrise(PlainDate.of(2024, 3, 1), 50, 10, 90 - elevation) as Moment;
      return SunPosition.at(time, place).elevation;
    };
    expect(seenAt(0)).toBeCloseTo(0.48, 1);
    expect(seenAt(-1)).toBeCloseTo(-1, 1);
  });

  test('shadow length', () => {
    const at = (elevation: number) => new SunPosition(1, 2, 3, elevation);
    expect(at(45).getShadowLength(2)).toBeCloseTo(2, 12);
    // An overhead sun casts no shadow; at or below the horizon the length is infinite and not
    // negative.
    expect([90, 0, -1].map((elevation) => at(elevation).getShadowLength(2))).toEqual([0, Infinity, Infinity]);
    expect(() => at(45).getShadowLength(Number.NaN)).toThrow('Object height must be finite and positive: NaN');
    expect(() => at(45).getShadowLength(0)).toThrow('Object height must be greater than zero: 0');
  });
});

describe('MoonPosition', () => {
  test("matches Meeus's example 47.a", () => {
    // The argument is in Julian centuries since J2000, here about -0.077, while lunarLongitude
    // below takes the Julian day itself.
    const [nutation, obliquity, rightAscension, declination, distance] = MoonPosition.calculateMeeus(
      (2_448_724.5 - 2_451_545) / 36_525,
    );
    expect(nutation).toBeCloseTo(0.00461, 5);
    expect(obliquity).toBeCloseTo(23.440635, 5);
    expect(rightAscension).toBeCloseTo(134.68847, 5);
    expect(declination).toBeCloseTo(13.76837, 5);
    expect(distance).toBeCloseTo(368_409.7, 1);
    expect(MoonPosition.lunarLongitude(2_448_724.5)).toBeCloseTo(133.16726, 5);
  });

  test('its elongation from the sun matches the phase angle', () => {
    for (let lunation = -6000; lunation < 6000; lunation += 97) {
      for (const phase of MoonPhase.values()) {
        const jde = JulianDay.ofEphemerisTime(phase.atLunation(lunation)).getValue();
        const elongation =
          MoonPosition.lunarLongitude(jde) - StdSolarCalculator.RIDI4Z.getFeature(jde, 'solar-longitude');
        // Measures the error across the wrap at 360 degrees. A new moon with an elongation of
        // 359.995 gives 1259.995, then 179.995 after the remainder, and so -0.005. Adding 900,
        // which is 180 plus two full turns, keeps the left operand positive.
        expect(Math.abs(((elongation - phase.phase + 900) % 360) - 180)).toBeLessThan(0.01);
      }
    }
  });

  test('covers the sun during the total eclipse of 2019-07-02 near Buenos Aires', () => {
    // A SolarTime is accepted as the observer's location, just like a GeoLocation.
    const [time, place] = [moment('2019-07-02T20:44Z'), SolarTime.ofLocation(-35.2, -59.5)];
    const [moon, sun] = [MoonPosition.at(time, place), SunPosition.at(time, place)];
    expect(Math.abs(moon.azimuth - sun.azimuth)).toBeLessThan(0.1);
    expect(Math.abs(moon.elevation - sun.elevation)).toBeLessThan(0.2);
  });
});

test('positions compare and print all their fields', () => {
  const [sun, moon] = [new SunPosition(1, 0, 3, 4.5), new MoonPosition(1, 0, 3, 4.5, 5)];
  // The two zeros count as equal, and for the moon the distance takes part in the comparison as
  // well.
  expect([sun.equals(new SunPosition(1, -0, 3, 4.5)), sun.equals(new SunPosition(1, 0, 3, 4))]).toEqual([true, false]);
  expect([moon.equals(new MoonPosition(1, -0, 3, 4.5, 5)), moon.equals(new MoonPosition(1, 0, 3, 4.5, 6))]).toEqual([
    true,
    false,
  ]);
  expect([sun, moon].map(String)).toEqual([
    'sun-position[ra=1,decl=0,azimuth=3,elevation=4.5]',
    'moon-position[ra=1,decl=0,azimuth=3,elevation=4.5,distance=5]',
  ]);
});
