import { expect, test } from 'vitest';
import { IndianCalendar } from '#chrono/calendar/IndianCalendar.ts';
import { GeneralTimestamp } from '#chrono/GeneralTimestamp.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { PlainTime } from '#chrono/PlainTime.ts';

const date = IndianCalendar.of(1944, 12, 30);

test('a date of any calendar takes a time of day', () => {
  const evening = date.atTime(19, 30);
  expect(evening.toString()).toBe('Saka-1944-12-30T19:30');
  expect([evening.get(IndianCalendar.DAY_OF_MONTH), evening.get(PlainTime.MINUTE_OF_HOUR)]).toEqual([30, 30]);
  expect(evening.getMaximum(PlainTime.MINUTE_OF_HOUR)).toBe(59);
  expect(evening.contains(PlainDate.DAY_OF_MONTH)).toBe(false);
  expect(() => evening.getTimezone()).toThrow('Timezone not available: Saka-1944-12-30T19:30');
});

test('24:00 is the start of the next day', () => {
  const next = IndianCalendar.of(1945, 1, 1).at(PlainTime.MIN);
  expect(date.atTime(24, 0).equals(next)).toBe(true);
  expect(date.atTime(24, 0).hashCode()).toBe(next.hashCode());
  expect(GeneralTimestamp.of(next.toDate().transform(PlainDate), PlainTime.MIN).equals(next)).toBe(false);
});
