/*
 * Times the creation, conversion and shifting of instants, and the work with durations between
 * dates. All cases share one baseline, a million local hours read from `Date`, so their ratios can
 * be set against each other. That baseline reads the process's zone, which is therefore set to the
 * zone that the host gets.
 */
import { CalendarUnit } from '#chrono/CalendarUnit.ts';
import { IsoDuration } from '#chrono/IsoDuration.ts';
import { Moment } from '#chrono/Moment.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { SI } from '#chrono/SI.ts';
import { TimeScale } from '#chrono/scale/TimeScale.ts';
import { Timezone } from '#chrono/tz/Timezone.ts';
import { installHost } from '../pages/main/host/index.ts';
import { compare } from './measure.ts';

const TIMES = 1_000_000;
process.env.TZ = 'Europe/Berlin';
installHost({ timeZone: 'Europe/Berlin' });
const berlin = Timezone.ofSystem();
/**
 * Unix seconds from 2001 to 2034, about eleven and a half days apart.
 */
const moments = Array.from({ length: 1024 }, (_, i) => Moment.of(1e9 + i * 1_000_000, TimeScale.POSIX));
const at = (i: number) => moments[i & 1023] as Moment;

/** Every loop adds to this, so that the optimiser can't remove its work. */
let sum = 0;
const dates = () => {
  for (let i = 0; i < TIMES; i++) sum += new Date(i * 1_000_000).getHours();
};
const baselineLabel = 'getHours on 1,000,000 Dates';

compare(
  '1,000,000 instants created',
  () => {
    for (let i = 0; i < TIMES; i++) sum += Moment.of(i * 1000, TimeScale.POSIX).secondOfDay;
  },
  baselineLabel,
  dates,
);
compare(
  '1,000,000 instants as local times',
  () => {
    for (let i = 0; i < TIMES; i++) sum += at(i).in(berlin).getHour();
  },
  baselineLabel,
  dates,
);
compare(
  '1,000,000 instants plus SI seconds',
  () => {
    for (let i = 0; i < TIMES; i++) sum += at(i).plus(i, SI.SECONDS).secondOfDay;
  },
  baselineLabel,
  dates,
);

const { YEARS, MONTHS, DAYS } = CalendarUnit;
const metric = IsoDuration.in(YEARS, MONTHS, DAYS);
/**
 * The start is the 31st, a day that several months lack, so adding months to it can't just keep
 * the day.
 */
const [start, end] = [PlainDate.of(2020, 1, 31), PlainDate.of(2024, 3, 5)];
/**
 * Written once outside the timing, so the last case measures parsing and adding without the
 * printing.
 */
const text = String(start.until(end, metric));
compare(
  '100,000 durations between dates',
  () => {
    for (let i = 0; i < TIMES / 10; i++) sum += start.until(end, metric).getTotalLength().length;
  },
  baselineLabel,
  dates,
);
compare(
  '100,000 durations parsed and added to a date',
  () => {
    for (let i = 0; i < TIMES / 10; i++) sum += start.plus(IsoDuration.parsePeriod(text)).getDayOfMonth();
  },
  baselineLabel,
  dates,
);
if (!Number.isFinite(sum)) throw new Error('A result was not a finite number.');
