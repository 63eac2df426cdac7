/*
 * Measures zone lookups, conversions and arithmetic of `OVCalendar` and its helper against `Intl`
 * and `Date`. The first two cases share a baseline of 10,000 formatter calls, far fewer steps than
 * their own, so their ratios aren't costs per call. The last two use one calendar value that the
 * addition loop changes and the comparison loop reads.
 */
import { CalendarWrapperUtils as gate } from '../common/com/orvane/task/CalendarWrapperUtils.ts';
import { OVCalendar } from '../common/com/orvane/task/OVCalendar.ts';
import { installHost } from '../pages/main/host/index.ts';
import { compare } from './measure.ts';

const TIMES = 1_000_000;
const HOUR = 3_600_000;
installHost({ timeZone: 'Europe/Berlin' });

const format = new Intl.DateTimeFormat('en-US', {
  timeZone: 'Europe/Berlin',
  dateStyle: 'short',
  timeStyle: 'medium',
});
const parts = () => {
  for (let i = 0; i < TIMES / 100; i++) format.formatToParts(i * HOUR);
};

let sum = 0;
compare(
  '1,000,000 zone offset lookups',
  () => {
    for (let i = 0; i < TIMES; i++) sum += gate.getZoneOffset('Europe/Berlin', i * HOUR);
  },
  '10,000 formatToParts',
  parts,
);
compare(
  '100,000 instants to wall time and back',
  () => {
    for (let i = 0; i < TIMES / 10; i++) sum += new OVCalendar(i * HOUR).getTimeInMillis();
  },
  '10,000 formatToParts',
  parts,
);

const value = new OVCalendar(0);
const date = new Date(0);
compare(
  '1,000,000 days added to a calendar value',
  () => {
    // Even steps take a day off and odd ones put it back. As the number of steps is even, each run
    // leaves `value` on the day where it began.
    for (let i = 0; i < TIMES; i++) value.add(OVCalendar.DAY_OF_MONTH, i % 2 ? 1 : -1);
  },
  'to a Date',
  () => {
    for (let i = 0; i < TIMES; i++) date.setDate(date.getDate() + (i % 2 ? 1 : -1));
  },
);
const other = new OVCalendar(1);
compare(
  '1,000,000 comparisons of calendar values',
  () => {
    for (let i = 0; i < TIMES; i++) sum += value.compareTo(other);
  },
  'of the same fields as Date',
  () => {
    const { year, month, day, hour } = value;
    for (let i = 0; i < TIMES; i++)
      sum += new Date(year, month, day, hour) < new Date(year, month, day, i % 24) ? 1 : 0;
  },
);
if (Number.isNaN(sum)) throw new Error('nothing was measured');
