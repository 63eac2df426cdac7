/*
 * Times conversions to the Chinese calendar against `Intl`, first with empty caches and then with
 * filled ones. Each step width gets its own stretch of years, and the cold comparison has to come
 * before the warm one.
 */
import { ChineseCalendar } from '../common/net/ridi4z/calendar/ChineseCalendar.ts';
import { EpochDays } from '../common/net/ridi4z/engine/EpochDays.ts';
import { PlainDate } from '../common/net/ridi4z/PlainDate.ts';
import { installHost } from '../pages/main/host/index.ts';
import { compare, time } from './measure.ts';

const TIMES = 3000;
installHost({ timeZone: 'Asia/Shanghai' });

const format = new Intl.DateTimeFormat('en-u-ca-chinese', { timeZone: 'UTC' });
// A first call, so that the formatter's set-up isn't counted in the baseline.
format.format(0);
console.log(`Building the Chinese axis: ${time(() => ChineseCalendar.axis(), 1).toFixed(2)} ms`);

let sum = 0;
// The cases cover different years, so each starts with cold caches. The first also runs code that isn't optimised yet.
for (const [step, firstYear] of [
  [1, 2020],
  [30, 2040],
  [80, 2300],
] as const) {
  const first = PlainDate.of(firstYear, 1, 1).get(EpochDays.UNIX);
  // 3,000 steps of 1, 30 and 80 days reach about 8, 246 and 657 years ahead, so the stretches that
  // begin in 2020, 2040 and 2300 don't overlap.
  const days = Array.from({ length: TIMES }, (_, i) => first + i * step);
  const dates = days.map((day) => PlainDate.of(day, EpochDays.UNIX));
  const own = () => {
    for (const date of dates) sum += date.transform(ChineseCalendar).dayOfMonth;
  };
  const platform = () => {
    for (const day of days) sum += format.format(day * 86_400_000).length;
  };
  const what = `${TIMES} Chinese dates, ${step} day(s) apart`;
  // One run, because a second would find the caches filled; the warm case takes the best of seven.
  compare(`${what}, cold (goal: 1)`, own, 'Intl', platform, 1);
  compare(`${what}, warm (goal: 0.05)`, own, 'Intl', platform);
}
if (Number.isNaN(sum)) throw new Error('nothing was measured');
