import { beforeAll, describe, expect, test } from 'vitest';
import { ChronoFunction } from '#chrono/engine/ChronoFunction.ts';
import { StartOfDay } from '#chrono/engine/StartOfDay.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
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
