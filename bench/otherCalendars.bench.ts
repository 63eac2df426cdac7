/*
 * Measures how long OtherCalendar takes to convert and label month grids, against
 * Intl.DateTimeFormat with the nearest platform calendar. The dates are built once, and a pair of
 * closures per calendar walks that same list. The first comparison runs the ten calendars together
 * for the stated goal, and later ones show them singly.
 */
import { OtherCalendar } from '../common/net/ridi4z/custom/OtherCalendar.ts';
import { installHost } from '../pages/main/host/index.ts';
import { compare } from './measure.ts';

installHost({ timeZone: 'Europe/Berlin' });

const GRIDS = 48;
const DAY = 86_400_000;

/** The platform's nearest calendar for each key. It has no Vietnamese one. */
const PLATFORM_CALENDARS = new Map([
  ['lunar', 'chinese'],
  ['japanese-lunar', 'japanese'],
  ['korean-lunar', 'dangi'],
  ['hijri', 'islamic-civil'],
  ['hebcal', 'hebrew'],
  ['shaka', 'indian'],
  ['persian', 'persian'],
  ['vietnam', 'chinese'],
  ['hijri-kuwaiti', 'islamic-tbla'],
  ['hijri-saudi', 'islamic-umalqura'],
]);

/** The 42 days that the month view shows, for each month of four years. */
const days = Array.from({ length: GRIDS * 42 }, (_, i) => {
  // Date.UTC carries month indexes above 11 into later years. The grid begins three days before
  // the 1st, so i = 0 gives 29 December 2023.
  const date = new Date(Date.UTC(2024, Math.floor(i / 42), 1) + ((i % 42) - 3) * DAY);
  return { time: date.getTime(), year: date.getUTCFullYear(), month: date.getUTCMonth() + 1, day: date.getUTCDate() };
});

let length = 0;
const runs = [...PLATFORM_CALENDARS].map(([key, calendar]) => {
  // Built outside the timed closures, so only formatting is measured. UTC matches the UTC fields
  // stored in `days`.
  const format = new Intl.DateTimeFormat('en', { calendar, timeZone: 'UTC', dateStyle: 'medium' });
  const own = () => {
    for (const { year, month, day } of days) {
      const date = OtherCalendar.gregorianToCalendar(key, year, month, day);
      length += OtherCalendar.formatCalendar(key, ...date, 'zh-rCN')[2].length;
    }
  };
  const platform = () => {
    for (const { time } of days) length += format.formatToParts(time).length;
  };
  return { key, own, platform };
});

const ratio = compare(
  `${GRIDS} month grids with labels in all ten calendars`,
  () => {
    for (const { own } of runs) own();
  },
  'Intl.DateTimeFormat',
  () => {
    for (const { platform } of runs) platform();
  },
);
// The ratio is inverted to read as a speed-up: 0.05 prints as 20.
console.log(`${(1 / ratio).toFixed(0)} times faster; the goal is 15`);
for (const { key, own, platform } of runs) compare(`  ${key}`, own, 'Intl.DateTimeFormat', platform);
if (length === 0) throw new Error('nothing was measured');
