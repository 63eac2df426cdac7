import { beforeAll, describe, expect, test } from 'vitest';
import { ChronoFunction } from '#chrono/engine/ChronoFunction.ts';
import { StartOfDay } from '#chrono/engine/StartOfDay.ts';
import { Attributes } from '#chrono/format/Attributes.ts';
import { Leniency } from '#chrono/format/Leniency.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { PlainTime } from '#chrono/PlainTime.ts';
import { PlainTimestamp } from '#chrono/PlainTimestamp.ts';
import { NamedID } from '#chrono/tz/NamedID.ts';
import { Timezone } from '#chrono/tz/Timezone.ts';
import type { TransitionHistory } from '#chrono/tz/TransitionHistory.ts';
import { ZonalOffset } from '#chrono/tz/ZonalOffset.ts';
import { ZonalTransition } from '#chrono/tz/ZonalTransition.ts';
import { installHost } from '../../../pages/main/host/index.ts';

const BERLIN = new NamedID('Europe/Berlin');

beforeAll(() => installHost({ timeZone: 'America/New_York', now: Date.UTC(2024, 6, 1, 3, 30) }));

test('the clocks of a zone never show the times that they skip', () => {
  expect(PlainDate.of(2024, 3, 31).atTime(2, 30).isValid(BERLIN)).toBe(false);
  expect(PlainDate.of(2024, 3, 31).atTime(3, 0).isValid(BERLIN)).toBe(true);
  expect(PlainDate.of(2024, 3, 31).atTime(3, 0).isValid(null)).toBe(false);
});

describe('what clocks show now', () => {
  const source = { currentTime: () => ({ posixTime: Date.UTC(2024, 6, 1, 3, 30) / 1000, nanosecond: 5e8 }) };
  const settings = () => new Attributes.Builder();

  test.each([
    ['in a zone', () => settings().setTimezone(BERLIN), '2024-07-01', '2024-07-01T05:30:00,500'],
    ['at an offset', () => settings().setTimezone('-08:00'), '2024-06-30', '2024-06-30T19:30:00,500'],
    ['in the host’s zone', () => settings().set(Leniency.KEY, Leniency.LAX), '2024-06-30', '2024-06-30T23:30:00,500'],
    ['without a word on the zone', settings, '2024-07-01', undefined],
  ])('%s', (_, make, date, timestamp) => {
    const attributes = make().build();
    expect(PlainDate.axis().createFrom(source, attributes)?.toString()).toBe(date);
    expect(PlainTimestamp.axis().createFrom(source, attributes)?.toString()).toBe(timestamp);
    expect(PlainTime.axis().createFrom(source, attributes)?.toString()).toBe(timestamp?.slice(10));
  });
});

describe('the start of a day', () => {
  const date = PlainDate.of(2024, 3, 31);

  test('is the first time that the clocks show', () => {
    const summerTime = new ZonalTransition(Date.UTC(2024, 2, 31) / 1000, 0, 3600, 3600);
    const history = {
      isEmpty: () => false,
      getConflictTransition: (day: PlainDate) => (day.equals(date) ? summerTime : null),
    } as Partial<TransitionHistory> as TransitionHistory;
    Timezone.registerProvider({
      getAvailableIDs: () => new Set(['Azores']),
      getAliases: () => new Map(),
      getFallback: () => '',
      getName: () => 'OWN',
      getLocation: () => '',
      getVersion: () => '',
      load: () => history,
    });
    expect(date.atStartOfDay('OWN~Azores').toString()).toBe('2024-03-31T01');
    expect(PlainDate.of(2024, 4, 1).atStartOfDay('OWN~Azores').toString()).toBe('2024-04-01T00');
    expect(date.atStartOfDay(ZonalOffset.UTC).toString()).toBe('2024-03-31T00');
    expect(() => date.atStartOfDay(BERLIN)).toThrow('Timezone repository does not expose its transition history: Time');
  });

  test.each([
    ['2024-03-31T12:00', -43_200],
    ['2024-03-31T11:59:59', 43_199],
    ['2024-03-30T18:00', -21_600],
  ])('can be an event, here at %s', (text, deviation) => {
    const event = new ChronoFunction(() => ({ posixTime: Date.parse(`${text}Z`) / 1000 - 19_800, nanosecond: 0 }));
    expect(StartOfDay.definedBy(event).getDeviation(date, ZonalOffset.parse('+05:30'))).toBe(deviation);
  });

  test('needs its event', () => {
    const never = StartOfDay.definedBy(new ChronoFunction(() => null));
    expect(() => never.getDeviation(date, BERLIN)).toThrow('Cannot determine start of day: No event.');
  });
});
