/*
 * Pins down how `DateHelper` reads and writes the server's dates and reads days given as numbers.
 */
import { expect, test } from 'vitest';
import { DateHelper } from '../../shell/utils/DateHelper.ts';

// The offset must be digits without a colon, so `+08:00` and `Z` both give undefined. Milliseconds
// may be absent, and are dropped if present: `.999` becomes `.000`.
test.each([
  ['2024-02-29T10:00:00.000+0800', '2024-02-29T02:00:00.000Z'],
  ['2024-02-29T10:00:00-0330', '2024-02-29T13:30:00.000Z'],
  ['2024-02-29T10:00:00.999+0000', '2024-02-29T10:00:00.000Z'],
  ['0050-01-01T00:00:00.000+0000', '0050-01-01T00:00:00.000Z'],
  ['2024-02-29T10:00:00.000+08:00', undefined],
  ['2024-02-29T10:00:00.000Z', undefined],
  ['', undefined],
  [undefined, undefined],
])('the server date %s parses as %s', (text, instant) => {
  expect(DateHelper.parseUTCString(text)?.toISOString()).toBe(instant);
});

test('a date is formatted for the server in UTC, with the milliseconds zeroed', () => {
  expect(DateHelper.formatToServerDate(new Date('2024-02-29T10:00:00.999Z'))).toBe('2024-02-29T10:00:00.000+0000');
});

// A month past December rolls over: 20241301 is 1 January 2025.
test.each([
  [20240301, new Date(2024, 2, 1)],
  [20241301, new Date(2025, 0, 1)],
])('%i parses as local midnight', (day, midnight) => {
  expect(DateHelper.parseTimeStamp(day)).toEqual(midnight);
});
