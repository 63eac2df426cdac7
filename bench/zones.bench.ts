/*
 * Times conversions between local times and instants, offset lookups and lookups of zones by name,
 * a million per run. The first three are set against the platform's Date, the last against a Map.
 * Both sides work in Berlin time, and the shared `sum` is checked once at the end.
 */
import { EpochDays } from '#chrono/engine/EpochDays.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { PlainTime } from '#chrono/PlainTime.ts';
import { PlainTimestamp } from '#chrono/PlainTimestamp.ts';
import { Timezone } from '#chrono/tz/Timezone.ts';
import { installHost } from '../pages/main/host/index.ts';
import { compare } from './measure.ts';

const TIMES = 1_000_000;
// Node's Date follows TZ, so the baselines convert in the same zone as `berlin`.
process.env.TZ = 'Europe/Berlin';
installHost({ timeZone: 'Europe/Berlin' });
const berlin = Timezone.ofSystem();
/**
 * 1,024 dates nine days apart span about 25 years. The power of two lets the loop wrap with `&
 * 1023`: 1,025 becomes 1.
 */
const dates = Array.from({ length: 1024 }, (_, i) => PlainDate.of(i * 9, EpochDays.UNIX));
/**
 * On days when Berlin changes its clocks, 2:30 lies in the hour that is skipped in spring and
 * repeated in autumn.
 */
const time = PlainTime.of(2, 30);

/** Every loop adds to this, so that the optimiser can't remove its work. */
let sum = 0;

compare(
  '1,000,000 local times to an instant',
  () => {
    for (let i = 0; i < TIMES; i++) sum += (dates[i & 1023] as PlainDate).at(time).in(berlin).posixTime;
  },
  'by the platform',
  () => {
    for (let i = 0; i < TIMES; i++) sum += new Date(1970 + (i & 15), i % 12, 1 + (i % 28), 2, 30).getTime();
  },
);
const moment = PlainTimestamp.of(2024, 1, 1, 0, 0).in(berlin);
compare(
  '1,000,000 instants to a local time',
  () => {
    for (let i = 0; i < TIMES; i++) sum += moment.in(berlin).getHour();
  },
  'by the platform',
  () => {
    for (let i = 0; i < TIMES; i++) sum += new Date(i * 3_600_000).getHours();
  },
);
compare(
  '1,000,000 zone offset lookups',
  () => {
    // `posixTime` is in seconds and Date takes milliseconds, so both loops advance by one hour,
    // over some 114 years.
    for (let i = 0; i < TIMES; i++) sum += berlin.getOffset({ posixTime: i * 3600, nanosecond: 0 }).integralAmount;
  },
  'by the platform',
  () => {
    for (let i = 0; i < TIMES; i++) sum += new Date(i * 3_600_000).getTimezoneOffset();
  },
);
compare(
  '1,000,000 zones by name',
  () => {
    for (let i = 0; i < TIMES; i++) sum += Timezone.of('Europe/Berlin').isFixed ? 1 : 0;
  },
  'a map of names',
  () => {
    const names = new Map([['Europe/Berlin', 1]]);
    for (let i = 0; i < TIMES; i++) sum += names.get('Europe/Berlin') ?? 0;
  },
);
if (!Number.isFinite(sum)) throw new Error('A result was not a finite number.');
