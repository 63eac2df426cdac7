import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { Arrays } from '#task/util/Arrays.ts';
import { Log } from '#task/util/Log.ts';
import { utcTime } from '../../util/Dates.ts';
import { Component } from '../Component.ts';
import { ComponentFactory } from '../ComponentFactory.ts';
import { DateTime, type ICalDate } from '../dateValues.ts';
import { Property } from '../Property.ts';
import type { PropertyList } from '../PropertyList.ts';
import { ICalValue } from '../parameter/ICalValue.ts';
import type { RDate } from '../property/dateLists.ts';
import type { RRule } from '../property/structured.ts';
import { Recur } from '../Recur.ts';
import { checkCounts } from './counts.ts';
import { withGetters } from './withGetters.ts';

const YEARS_AHEAD = 10;
const MAX_ONSETS = 10_000;
/** Rules with these frequencies are ignored: no zone changes that often, and they are slow to expand. */
const IGNORED_FREQUENCIES = ['SECONDLY', 'MINUTELY', 'HOURLY'];
/** Matches the yearly rules that are cheap to expand: no COUNT, and at most one time of day. */
const BY_YEAR = /^FREQ=YEARLY(?!.*(?:COUNT|BY(?:HOUR|MINUTE|SECOND)=\d+,))/;
const MAX_YEARS = 20;

/** A STANDARD or DAYLIGHT block of a time zone: an offset from UTC and the times at which it takes effect (onsets). */
export class Observance extends withGetters(Component, ['startDate', 'offsetFrom', 'offsetTo']) {
  static readonly STANDARD = 'STANDARD';
  static readonly DAYLIGHT = 'DAYLIGHT';

  private initialOnset: number | null = null;
  /** The cached onsets in epoch milliseconds, sorted. */
  private onsets: number[] | null = null;
  /** The instant up to which the cached onsets are complete. */
  private onsetLimit = Number.POSITIVE_INFINITY;

  constructor(name: string, properties?: PropertyList) {
    super(name, properties, ComponentFactory.instance);
  }

  /** The latest onset at or before the date. */
  getLatestOnset(date: OVCalendar): DateTime | null {
    const instant = date.getTimeInMillis();
    try {
      this.initialOnset ??= this.onsetOf(this.startDate.getDate() as ICalDate);
    } catch (error) {
      Log.e('Observance', 'Unexpected error calculating initial onset', error);
      return null;
    }
    if (instant < this.initialOnset) return null;
    if (!this.onsets || instant >= this.onsetLimit) this.onsets = this.findOnsets(this.initialOnset, date);
    const index = Arrays.binarySearch(this.onsets, instant);
    return utcTime(this.onsets[index < 0 ? -index - 2 : index] as number);
  }

  /** The onsets in a range of epoch milliseconds, from DTSTART, RDATE and a simple yearly RRULE. */
  getOnsets(from: number, to: number): number[] {
    const onsets = this.listedOnsets(this.onsetOf(this.startDate.getDate() as ICalDate));
    const { recur } = (this.getProperty(Property.RRULE) ?? {}) as Partial<RRule>;
    if (recur && BY_YEAR.test(String(recur))) onsets.push(...this.repeat(recur, MAX_YEARS, to, from));
    return onsets.filter((onset) => onset >= from && onset < to);
  }

  protected override validateStructure(): void {
    checkCounts(this.properties, '1 TZOFFSETFROM TZOFFSETTO DTSTART');
  }

  /** The onsets from DTSTART and RDATE. */
  private listedOnsets(initial: number): number[] {
    const lists = this.getProperties(Property.RDATE).toArrayList() as RDate[];
    const extras = lists.flatMap(({ dates }) => dates?.toArrayList() ?? []);
    return [initial, ...extras.map((extra) => this.onsetOf(extra))];
  }

  private findOnsets(initial: number, date: OVCalendar): number[] {
    const onsets = this.listedOnsets(initial);
    const limit = new OVCalendar(date.getTimeInMillis(), date.timeZoneId);
    limit.add(OVCalendar.YEAR, YEARS_AHEAD);
    for (const { recur } of this.getProperties(Property.RRULE).toArrayList() as RRule[]) {
      this.onsetLimit = limit.getTimeInMillis();
      const room = MAX_ONSETS - onsets.length;
      if (room > 0 && !IGNORED_FREQUENCIES.includes(recur.getFrequency() ?? '')) {
        onsets.push(...this.repeat(recur, room, this.onsetLimit));
      }
    }
    return onsets.sort((a, b) => a - b).slice(0, MAX_ONSETS);
  }

  /** Expands the rule in local time, represented as UTC, so its UNTIL has to be shifted by the offset too. */
  private repeat(recur: Recur, max: number, to: number, from = Number.NEGATIVE_INFINITY): number[] {
    const rule = new Recur(String(recur));
    const until = rule.getUntil();
    if (until instanceof DateTime) rule.setUntil(utcTime(until.getTimeInMillis() + this.offset));
    const seed = utcTime(this.onsetOf(this.startDate.getDate() as ICalDate) + this.offset);
    const start = utcTime(Math.max(from + this.offset, seed.getTimeInMillis()));
    const times = rule.getDates(seed, start, utcTime(to), ICalValue.DATE_TIME, max);
    return times.toArrayList().map((time) => time.getTimeInMillis() - this.offset);
  }

  private onsetOf(date: ICalDate): number {
    if (date instanceof DateTime && date.isUtc) return date.getTimeInMillis();
    const { year, month, day, hour, minute, second } = date;
    const utc = CalendarWrapperUtils.getGMTTimeZoneId();
    return new OVCalendar(year, month, day, hour, minute, second, 0, utc).getTimeInMillis() - this.offset;
  }

  /** The offset from UTC before the onset, in milliseconds. */
  private get offset(): number {
    return this.offsetFrom.offset?.offset ?? 0;
  }
}

export class Standard extends Observance {
  constructor(properties?: PropertyList) {
    super(Observance.STANDARD, properties);
  }
}

export class Daylight extends Observance {
  constructor(properties?: PropertyList) {
    super(Observance.DAYLIGHT, properties);
  }
}
