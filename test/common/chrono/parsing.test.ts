import { expect, test } from 'vitest';
import { EpochDays } from '#chrono/engine/EpochDays.ts';
import { Month } from '#chrono/Month.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { Quarter } from '#chrono/Quarter.ts';
import { Weekday } from '#chrono/Weekday.ts';
import { Weekmodel } from '#chrono/Weekmodel.ts';
import { noSettings, Parsed } from './Parsed.ts';

const { YEAR, MONTH_AS_NUMBER, MONTH_OF_YEAR, DAY_OF_MONTH, DAY_OF_YEAR, DAY_OF_QUARTER, QUARTER_OF_YEAR } = PlainDate;
const { YEAR_OF_WEEKDATE, DAY_OF_WEEK } = PlainDate;
const WEEK = Weekmodel.ISO.weekOfYear();

test.each([
  [[YEAR, 2024, MONTH_AS_NUMBER, 2, DAY_OF_MONTH, 29], '2024-02-29'],
  [[YEAR, 2024, MONTH_OF_YEAR, Month.MAY, DAY_OF_MONTH, 1], '2024-05-01'],
  [[YEAR, 2023, MONTH_AS_NUMBER, 2, DAY_OF_MONTH, 29], 'DAY_OF_MONTH out of range: 29', '2023-03-01'],
  [[YEAR, 2023, MONTH_AS_NUMBER, 14, DAY_OF_MONTH, 35], 'MONTH_OF_YEAR out of range: 14', '2024-03-06'],
  [[YEAR, 2024, DAY_OF_YEAR, 366], '2024-12-31'],
  [[YEAR, 2024, DAY_OF_YEAR, 367], 'DAY_OF_YEAR out of range: 367', '2025-01-01'],
  [[YEAR, 2024, QUARTER_OF_YEAR, Quarter.Q3, DAY_OF_QUARTER, 1], '2024-07-01'],
  [[YEAR, 2023, QUARTER_OF_YEAR, Quarter.Q1, DAY_OF_QUARTER, 91], 'DAY_OF_QUARTER out of range: 91', '2023-04-01'],
  [[YEAR_OF_WEEKDATE, 2020, WEEK, 53, DAY_OF_WEEK, Weekday.THURSDAY], '2020-12-31'],
  [[YEAR_OF_WEEKDATE, 2021, WEEK, 53, DAY_OF_WEEK, Weekday.MONDAY], 'WEEK_OF_YEAR (ISO) out of range: 53'],
  [[YEAR_OF_WEEKDATE, 2021, WEEK, 5], undefined],
  [[EpochDays.MODIFIED_JULIAN_DATE, 41_317], '1972-01-01'],
  [[YEAR, 2024], undefined],
])('parsed values make a date or tell why not (%#)', (values, strict, lenient = strict) => {
  const pairs = values.flatMap((value, i) => (i % 2 ? [] : [[value, values[i + 1]] as never]));
  for (const [isLenient, wanted] of [
    [false, strict],
    [true, lenient],
  ] as const) {
    const parsed = new Parsed(...pairs);
    const date = PlainDate.axis().createFrom(parsed, noSettings, isLenient, false);
    expect(date?.toString() ?? parsed.message).toBe(wanted);
  }
});

test('without word on leniency, parsed values have to be exact', () => {
  const parsed = new Parsed([YEAR, 2023], [DAY_OF_YEAR, 366]);
  expect(PlainDate.axis().createFrom(parsed, noSettings, false)).toBeNull();
});
