/*
 * Checks sunrise, sunset, solar noon and the sunshine between them, for each standard calculator
 * and for a custom one. A SolarTime holds place and calculator and hands out event functions; a
 * date applied to such a function gives a moment, or null when the event does not happen. The hard
 * cases are polar days, places near the date line and events close to midnight, where the result
 * must still belong to the requested date. Later tests cover apparent time, the registration of
 * calculators and the rules of the builder.
 */
import { beforeAll, describe, expect, test } from 'vitest';
import { CalendarUnit } from '#chrono/CalendarUnit.ts';
import { ClockUnit } from '#chrono/ClockUnit.ts';
import { SolarTime, StdSolarCalculator, SunPosition, Twilight } from '#chrono/calendar/astro/index.ts';
import { IndianCalendar } from '#chrono/calendar/IndianCalendar.ts';
import { TimeUnit } from '#chrono/custom/TimeUnit.ts';
import type { Moment } from '#chrono/Moment.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { PlainTimestamp } from '#chrono/PlainTimestamp.ts';
import { Timezone } from '#chrono/tz/Timezone.ts';
import { ZonalOffset } from '#chrono/tz/ZonalOffset.ts';
import { installHost } from '../../../../pages/main/host/index.ts';
import { randomNumbers } from '../../../random.ts';
import { moment } from './instants.ts';

const { SIMPLE, NOAA, CC, RIDI4Z } = StdSolarCalculator;
const J2000 = 2_451_545;
const JUNE = PlainDate.of(2024, 6, 21);
const DECEMBER = PlainDate.of(2024, 12, 21);

/**
 * Event functions take the zone's id object, so the name is resolved first.
 */
const zone = (name: string) => Timezone.of(name).iD;

// Runs after the tables of test.each have been evaluated, so anything that depends on the host
// belongs inside a test body. The tables in this file therefore hold zone names and not resolved
// zones.
beforeAll(() => {
  installHost({ timeZone: 'Europe/Berlin' });
});

describe('the standard calculators', () => {
  test.each([
    [RIDI4Z, 'solar-longitude', 280.36826],
    [RIDI4Z, 'declination', -23.03272],
    [RIDI4Z, 'right-ascension', 281.27769],
    [RIDI4Z, 'obliquity', 23.43769],
    [RIDI4Z, 'mean-anomaly', 357.52911],
    [CC, 'solar-longitude', 280.36834],
    [CC, 'declination', -23.03429],
    [CC, 'nutation', -0.00379],
    [CC, 'solar-latitude', 0],
  ])('%s gives the %s at J2000.0', (calculator, feature, expected) => {
    expect(calculator.getFeature(J2000, feature)).toBeCloseTo(expected, 5);
  });

  test('unknown features are NaN', () => {
    expect(SIMPLE.getFeature(J2000, 'nutation')).toBeNaN();
    // The name of an inherited object property must not be mistaken for a feature.
    expect(RIDI4Z.getFeature(J2000, 'constructor')).toBeNaN();
  });

  test("Meeus's worked examples", () => {
    // The function writes into the array it is given. It fills the first two slots, in degrees,
    // and must leave the third alone: 7 * 3600 is the 25200 expected below, while the other two
    // become arc seconds.
    const nutations = [0, 0, 7];
    StdSolarCalculator.nutations(StdSolarCalculator.toJulianCenturies(2_446_895.5), nutations);
    expect(nutations.map((value) => (value * 3600).toFixed(3))).toEqual(['-3.788', '9.443', '25200.000']);
    expect(NOAA.rightAscension(2_448_908.5)).toBeCloseTo(198.38083, 4);
    expect(NOAA.declination(2_448_908.5)).toBeCloseTo(-7.78507, 4);
    // With 0 digits the allowed difference is half a second.
    expect(NOAA.equationOfTime(2_448_908.5)).toBeCloseTo(822.7, 0);
  });

  test('the equation of time and the coordinates agree between calculators all year', () => {
    expect([NOAA, CC, RIDI4Z].map((each) => each.equationOfTime(J2000).toFixed(2))).toEqual([
      '-198.08',
      '-198.10',
      '-198.08',
    ]);
    for (let jde = J2000; jde < J2000 + 366; jde += 7.3) {
      // SIMPLE gets far wider limits, up to a minute of time, because it is the coarsest of the
      // calculators compared here.
      expect(Math.abs(SIMPLE.equationOfTime(jde) - NOAA.equationOfTime(jde))).toBeLessThan(60);
      expect(Math.abs(SIMPLE.declination(jde) - RIDI4Z.declination(jde))).toBeLessThan(0.3);
      expect(Math.abs(SIMPLE.rightAscension(jde) - RIDI4Z.rightAscension(jde))).toBeLessThan(0.7);
    }
  });

  test('only CC and RIDI4Z take the altitude into account', () => {
    const zeniths = (altitude: number) => StdSolarCalculator.values().map((each) => each.getZenithAngle(45, altitude));
    expect(zeniths(0)).toEqual(Array(4).fill(SolarTime.STD_ZENITH));
    // 90.8333 is the standard 90 degrees 50 minutes. From 1000 meters up the horizon lies lower,
    // so CC and RIDI4Z let the sun sink more than one degree further.
    expect(zeniths(1000).map((zenith) => zenith.toFixed(4))).toEqual(['90.8333', '90.8333', '92.0152', '91.7946']);
  });

  // The second column is the step in seconds to which results are rounded: SIMPLE works in whole
  // minutes, the others in whole seconds. The last column is the permitted error in degrees, which
  // has to be larger for the coarser step.
  test.each([
    [SIMPLE, 60, 0.6],
    [NOAA, 1, 0.05],
    [CC, 1, 0.05],
    [RIDI4Z, 1, 0.05],
  ])('%s: at civil dawn and dusk the sun is 6° below the horizon', (calculator, precision, tolerance) => {
    const random = randomNumbers();
    for (let i = 0; i < 150; i++) {
      // Latitudes stay within 55 degrees, where even at midsummer the sun sinks about 11.5 degrees
      // below the horizon. Civil twilight therefore exists on each sampled date, and the cast of
      // the result to Moment holds.
      const place = SolarTime.ofLocation(random(11_000) / 100 - 55, random(359_999) / 1000 - 180, 0, calculator);
      const date = PlainDate.of(1960, 1, 1).plus(random(25_000), CalendarUnit.DAYS);
      const noon = date.get(place.transitAtNoon());
      for (const [event, sign] of [
        [place.sunrise(Twilight.CIVIL), -1],
        [place.sunset(Twilight.CIVIL), 1],
      ] as const) {
        const found = date.get(event) as Moment;
        // The sign makes the distance positive for both events, so a dawn that falls after noon or
        // on the wrong day shows up as a value outside 3 to 11 hours.
        const hoursFromNoon = (sign * (found.posixTime - noon.posixTime)) / 3600;
        expect(Math.abs(SunPosition.at(found, place).elevation + 6), `${place} ${date}`).toBeLessThan(tolerance);
        expect(hoursFromNoon > 3 && hoursFromNoon < 11, `${place} ${date}`).toBe(true);
        // Dates before 1970 have negative times, whose remainder is -0; taking the absolute value
        // turns it into the 0 that the comparison needs.
        expect([Math.abs(found.posixTime % precision), found.nanosecond, Math.abs(noon.posixTime % precision)]).toEqual(
          [0, 0, 0],
        );
      }
    }
  });

  test("SIMPLE reproduces the almanac's example", () => {
    expect(`${SIMPLE.sunrise(PlainDate.of(1990, 6, 25), 40.9, -74.3, SolarTime.STD_ZENITH)}`).toBe(
      '1990-06-25T09:26:00Z',
    );
  });

  // Both events fall about twelve hours from solar noon, right at the edge of the day. A sunrise
  // put on the wrong side would read 12 and not -12, so the signed hours show which date it was
  // assigned to.
  test.each([
    [SIMPLE, 'sunrise', PlainDate.of(1858, 12, 2), -73.112, 78.393, 85, -12],
    [CC, 'sunset', PlainDate.of(1928, 2, 7), -68.5024, -60.714, 96, 12],
  ] as const)(
    '%s assigns a %s near midnight to the requested date',
    (calculator, event, date, latitude, longitude, zenith, hours) => {
      // Solar noon at the same longitude is the reference, which makes the check independent of
      // any time zone.
      const noon = SolarTime.fromLocalEvent(date, 12, longitude, calculator.name);
      const found = calculator[event](date, latitude, longitude, zenith) as Moment;
      expect(Math.round((found.posixTime - noon.posixTime) / 3600)).toBe(hours);
    },
  );

  test('an iteration that never converges reports no event', () => {
    // The result is null, as for a day without a sunset, and not the last value of the iteration.
    expect(PlainDate.of(2020, 1, 30).get(SolarTime.ofLocation(73.1, 15, 0, CC).sunset())).toBeNull();
  });
});

describe('SolarTime', () => {
  test('gives the published times for London at midsummer, for a date of any calendar', () => {
    const london = SolarTime.ofLocation(51.5074, -0.1278);
    const tzid = zone('Europe/London');
    const events = [
      london.transitAtMidnight(tzid),
      london.sunrise(tzid),
      london.transitAtNoon(tzid),
      london.sunset(tzid),
    ];
    // The same day expressed in the Indian calendar must give the same events as the Gregorian
    // date.
    const date = JUNE.transform(IndianCalendar);
    // Cutting the text to six characters keeps hours and minutes and drops the seconds. Solar
    // midnight comes first, at 01:02, because it belongs to the start of the civil date.
    expect(events.map((event) => `${event.apply(date)}`.slice(0, 6))).toEqual(['T01:02', 'T04:43', 'T13:02', 'T21:21']);
    expect(london.getHighestElevationOfSun(JUNE)).toBeCloseTo(61.93, 2);
    // At this latitude the June sun sinks only about 15 degrees below the horizon, short of the 18
    // degrees of astronomical twilight.
    expect(JUNE.get(london.sunset(Twilight.ASTRONOMICAL))).toBeNull();
  });

  test('sunshine includes sunrise and excludes sunset', () => {
    const place = SolarTime.ofJerusalem();
    const sunshine = JUNE.get(place.sunshine(zone('Asia/Jerusalem')));
    const [start, end] = [JUNE.get(place.sunrise()), JUNE.get(place.sunset())] as [Moment, Moment];
    // Probes both ends of the half-open interval, one nanosecond before its start, and then the
    // same ends as local timestamps, which must be judged in the zone of the sunshine.
    const times = [start.minus(1, TimeUnit.NANOSECONDS), start, end, sunshine.startLocal(), sunshine.endLocal()];
    expect(times.map((time) => sunshine.isPresent(time))).toEqual([false, true, false, true, false]);
    const local = [start, end].map((time) => time.toZonalTimestamp('Asia/Jerusalem')).join('/');
    expect(`${sunshine}`).toBe(
      `Sunshine[utc=${start}/${end},local=${local},length=${end.posixTime - start.posixTime}]`,
    );
  });

  test.each(StdSolarCalculator.values())('polar night and midnight sun with %s', (calculator) => {
    const arctic = SolarTime.ofLocation(80, 15, 0, calculator);
    const tzid = zone('Europe/Oslo');
    // The three columns are midnight sun, polar night and the absence of a sunrise. A missing
    // sunrise alone does not tell the first two apart, so the sunshine needs both of the other
    // tests.
    const kinds = [JUNE, DECEMBER, PlainDate.of(2024, 3, 21)].map((date) => [
      date.matches(arctic.midnightSun()),
      date.matches(arctic.polarNight()),
      date.get(arctic.sunrise(tzid)) === null,
    ]);
    expect(kinds).toEqual([
      [true, false, true],
      [false, true, true],
      [false, false, false],
    ]);
    const summer = JUNE.get(arctic.sunshine(tzid));
    // Under the midnight sun the interval covers the whole civil day, 86,400 seconds from local
    // midnight.
    expect([summer.startLocal(), summer.length()]).toEqual([PlainTimestamp.of(2024, 6, 21, 0, 0), 86_400]);
    const winter = DECEMBER.get(arctic.sunshine(tzid));
    expect([`${winter}`, winter.length(), winter.isPresent(moment('2024-12-21T11:00Z'))]).toEqual([
      'Polar night',
      0,
      false,
    ]);
    // A polar night has a length of 0 but no ends, so asking for one throws.
    expect(() => winter.endUTC()).toThrow('Sunshine is absent (polar night).');
  });

  // When one event is missing, the open end is either solar noon or the end of the day. The second
  // and the fourth row both have a sunrise near noon, yet differ: at 69.75 degrees south in May
  // the sun drops again at once, whereas near the pole in September it stays up until midnight.
  test.each([
    ['only a sunset near noon', CC, 69.65, PlainDate.of(2024, 1, 15), 'noon', 'sunset'],
    ['only a sunrise near noon', SIMPLE, -69.75, PlainDate.of(2024, 5, 25), 'sunrise', 'noon'],
    ['only a sunrise near midnight', CC, 69.65, PlainDate.of(2024, 5, 17), 'sunrise', 'next midnight'],
    ['only a sunrise near noon, close to the pole', NOAA, -89.9, PlainDate.of(2024, 9, 20), 'sunrise', 'next midnight'],
  ] as const)('sunshine on a day with %s', (_, calculator, latitude, date, start, end) => {
    const place = SolarTime.ofLocation(latitude, 18.96, 0, calculator);
    const times = {
      sunrise: date.get(place.sunrise()),
      noon: date.get(place.transitAtNoon()),
      sunset: date.get(place.sunset()),
      'next midnight': date.plus(1, CalendarUnit.DAYS).atStartOfDay().atUTC(),
    };
    const sunshine = date.get(place.sunshine(ZonalOffset.UTC));
    expect([sunshine.startUTC(), sunshine.endUTC()]).toEqual([times[start], times[end]]);
  });

  // Longitude alone cannot fix the civil date here. Kiritimati and Honolulu lie within a degree of
  // each other, but their clocks are 24 hours apart, so the builder has to be told the zone.
  test.each([
    ['Pacific/Auckland', SolarTime.ofLocation().southernLatitude(36, 51, 0).easternLongitude(174, 45, 47.7)],
    ['Pacific/Apia', SolarTime.ofLocation().southernLatitude(13, 50, 0).westernLongitude(171, 45, 0.1)],
    ['Pacific/Kiritimati', SolarTime.ofLocation().northernLatitude(1, 52, 0).westernLongitude(157, 24, 0)],
    ['Pacific/Honolulu', SolarTime.ofLocation().northernLatitude(21, 18, 0).westernLongitude(157, 51, 0)],
  ])('events fall on the civil date in %s', (name, builder) => {
    for (const calculator of StdSolarCalculator.values()) {
      // One builder serves all the calculators in turn, so the zone and the calculator may be set
      // repeatedly, unlike the coordinates.
      const place = builder.inTimezone(zone(name)).usingCalculator(calculator).build();
      const sunshine = JUNE.get(place.sunshine(zone(name)));
      const noon = JUNE.get(place.transitAtNoon()).toZonalTimestamp(name);
      expect([sunshine.startLocal(), noon, sunshine.endLocal()].map((time) => time.calendarDate)).toEqual([
        JUNE,
        JUNE,
        JUNE,
      ]);
      // The sunshine starts at the very moment that the separate sunrise function returns.
      expect(sunshine.startUTC()).toEqual(JUNE.get(place.sunrise()));
    }
  });

  test('west of the date line, the midnight sun spans the civil date, and a skipped date throws', () => {
    const apia = zone('Pacific/Apia');
    const place = SolarTime.ofLocation()
      .southernLatitude(80, 0, 0)
      .westernLongitude(172, 0, 0)
      .inTimezone(apia)
      .build();
    expect(DECEMBER.get(place.sunshine(apia)).startLocal()).toEqual(DECEMBER.atStartOfDay());
    // Samoa moved across the date line at the end of 2011 and left out this day, so there is no
    // civil date to which a sunrise could belong.
    expect(() => PlainDate.of(2011, 12, 30).get(place.sunrise())).toThrow(
      'Calendar date does not exist in zone: 2011-12-30 (Pacific/Apia)',
    );
  });

  test('apparent time is mean time plus the equation of time, and reads noon at the transit', () => {
    // 12,600 seconds are 3.5 hours, exactly the 52.5 degrees of longitude divided by 15. The mean
    // time at this offset is thus the local mean time of the place.
    const offset = ZonalOffset.ofTotalSeconds(12_600);
    const noon = SolarTime.fromLocalEvent(PlainDate.of(2024, 2, 11), 12, 52.5, 'NOAA');
    const [mean, apparent] = [noon.get(SolarTime.onAverage(offset)), noon.get(SolarTime.apparentAt(offset))];
    // The span from mean to apparent time is the equation of time itself, counted in nanoseconds
    // and scaled to seconds.
    expect(Number(mean.until(apparent, ClockUnit.NANOS)) / 1e9).toBeCloseTo(SolarTime.equationOfTime(noon), 8);
    // Counting in whole milliseconds hides the tiny remainder that floating-point arithmetic
    // leaves at noon.
    expect(apparent.until(PlainTimestamp.of(2024, 2, 11, 12, 0), ClockUnit.MILLIS)).toBe(0);
    expect(() => noon.get(SolarTime.apparentAt(offset, 'constructor'))).toThrow('Unknown calculator: constructor');
    expect(() => SolarTime.equationOfTime(noon, null as never)).toThrow('Missing calculator parameter.');
  });

  test('a custom calculator is registered once, and cannot replace another', () => {
    // Has a fixed sunrise at 05:00 UTC and no sunset, which is enough to follow its results
    // through the sunshine below.
    class SunriseOnly extends SolarTime.Calculator {
      constructor(private readonly name: string) {
        super();
      }
      sunrise = () => moment('2024-06-21T05:00Z');
      sunset = () => null;
      equationOfTime = () => 0;
      enumName = () => this.name;
    }
    const custom = new SunriseOnly('sunrise only');
    const place = SolarTime.ofLocation(70, 0, 0, custom);
    // Passing the object in the line before registered it under its name, so the plain name now
    // finds the same instance.
    expect(SolarTime.ofLocation(0, 0, 0, 'sunrise only').getCalculator()).toBe(custom);
    // When the name is already taken the existing calculator wins, and the new object is dropped
    // without an error.
    expect(SolarTime.ofLocation(0, 0, 0, new SunriseOnly('NOAA')).getCalculator()).toBe(NOAA);
    // Without a sunset the sunshine lasts until midnight: from 05:00 to 24:00 are 19 hours.
    expect(JUNE.get(place.sunshine(ZonalOffset.UTC)).length()).toBe(19 * 3600);
    // The class offers no declination, which the highest elevation is derived from, so the error
    // names the calculator.
    expect(() => place.getHighestElevationOfSun(JUNE)).toThrow('Solar declination not supported by: sunrise only');
  });

  test('equals, hashCode and toString', () => {
    // 180 degrees west is allowed because it equals -180, the included end of the longitude range.
    const builder = SolarTime.ofLocation().southernLatitude(90, 0, 0).westernLongitude(180, 0, 0);
    const [built, direct] = [builder.build(), SolarTime.ofLocation(-90, -180)];
    const zoned = builder.inTimezone(zone('Pacific/Apia')).build();
    // The zone counts in equality, so the same coordinates with a zone are a different place.
    // Setting it afterwards must not alter what was built before.
    expect([built.equals(direct), built.hashCode(), zoned.equals(direct)]).toEqual([true, direct.hashCode(), false]);
    expect([zoned, SolarTime.ofJerusalem()].map(String)).toEqual([
      'SolarTime[latitude=-90,longitude=-180,observerZoneID=Pacific/Apia]',
      'SolarTime[latitude=31.778888888888886,longitude=35.234722222222224,altitude=721,calculator=RIDI4Z]',
    ]);
  });

  // Each row pairs a message with the call that must cause it. An axis can be set just once,
  // whichever hemisphere is named, and half an arc second beyond the pole is already too far. In
  // the last row the latitude is reported although the calculator is unknown too.
  test.each<[string, (builder: SolarTime.Builder) => unknown]>([
    ['Degrees out of range: 90 (decimal=90.00013888888888)', (builder) => builder.northernLatitude(90, 0, 0.5)],
    ['Degrees out of range: 180 (decimal=180)', (builder) => builder.easternLongitude(180, 0, 0)],
    ['Degrees out of range: NaN', (builder) => builder.westernLongitude(Number.NaN, 0, 0)],
    ['Arc minutes out of range: 60', (builder) => builder.southernLatitude(10, 60, 0)],
    ['Arc seconds must be finite.', (builder) => builder.southernLatitude(10, 0, Number.NaN)],
    ['Latitude has already been set.', (builder) => builder.northernLatitude(0, 0, 0).southernLatitude(1, 0, 0)],
    ['Longitude has already been set.', (builder) => builder.easternLongitude(179, 59, 0).westernLongitude(1, 0, 0)],
    ['Latitude was not yet set.', (builder) => builder.build()],
    ['Longitude was not yet set.', (builder) => builder.northernLatitude(89, 59, 120).build()],
    ['Meters out of range 0 <= altitude < +11,000: -1', (builder) => builder.atAltitude(-1)],
    ['Missing calculator.', (builder) => builder.usingCalculator('')],
    ['Unknown calculator: XYZ', (builder) => builder.usingCalculator('XYZ')],
    ['Unknown calculator: toString', () => SolarTime.ofLocation(0, 0, 0, 'toString')],
    ['Degrees out of range -90.0 <= latitude <= +90.0: 91', () => SolarTime.ofLocation(91, 0, 0, 'XYZ')],
  ])('throws "%s"', (message, act) => {
    // Each row gets a fresh builder, so coordinates set by one cannot trigger the checks for
    // repeated values in another.
    expect(() => act(SolarTime.ofLocation())).toThrow(message);
  });
});
