/*
 * Converts between instants, wall-clock fields and the server's date strings. Fields first become
 * milliseconds as if they were UTC, `instantOf` then applies a zone's offset, and `calendarAt`
 * turns an instant back into fields. Zone names mostly pass through one lookup that falls back to
 * the user's zone, so an unknown name doesn't stop a conversion. Months count from 0 in calendars
 * and wall-clock arguments, but from 1 in the Gregorian helpers and date patterns.
 */
import { dateOf, dayIn, dayOf, isDate, monthIn, weekdayOf, yearIn } from '#core/gregorian.ts';
import { type DateConvert, OVCalendar, type WallClock } from '#task/index.ts';
import { Log } from '#task/util/index.ts';
import { formatByPattern, parseByPattern } from './datePatterns.ts';
import { clampToDateRange, findZone, instantOf, UTC, type Zone } from './zones.ts';

const DAY = 86_400_000;

export interface DateSettings {
  timeZone: string;
  now: () => number;
  /** 1 = Sunday to 7 = Saturday. */
  firstDayOfWeek: number;
}

/** The library's clock, time zone and date formatting service, built on `Intl` zone data and integer arithmetic. */
export class DateService implements DateConvert {
  private readonly current: Zone;
  /**
   * Unknown names already logged. The set stops growing at 1000 names; later ones still fall back,
   * but without a warning.
   */
  private readonly warned = new Set<string>();

  constructor(private readonly settings: DateSettings) {
    // A configured zone that can't be resolved becomes UTC. The cast relies on `Intl` knowing that
    // zone.
    this.current = findZone(settings.timeZone) ?? (findZone(UTC) as Zone);
  }

  now(): OVCalendar {
    return this.nowWithZone(this.current.id);
  }

  nowWithZone(timeZone: string): OVCalendar {
    return this.getInstanceByTimeAndZone(this.settings.now(), timeZone);
  }

  currentTimeMillis(): number {
    return this.settings.now();
  }

  getInstanceByTimeAndZone(millis: number, timeZoneId: string): OVCalendar {
    const calendar = calendarAt(millis, this.zone(timeZoneId));
    // `calendarAt` doesn't apply this setting, so it has to be set here.
    calendar.firstDayOfWeek = this.settings.firstDayOfWeek;
    return calendar;
  }

  getInstance(...time: WallClock): OVCalendar {
    // The eighth element is the zone ID. `wallTime` accepts it too and ignores it, so the whole
    // tuple can be spread.
    const zone = this.zone(time[7]);
    return calendarAt(instantOf(wallTime(...time), zone), zone);
  }

  getZoneOffset(zone: string, timeMillis: number): number {
    return this.zone(zone).offsetAt(timeMillis);
  }

  getCurrentTimeZoneID(): string {
    return this.current.id;
  }

  /**
   * Asks `findZone` directly, because the fallback in `zone` would hide that a name is unknown.
   */
  isKnownTimeZone(name: string): boolean {
    return findZone(name) !== null;
  }

  getFirstDayOfWeek(): number {
    return this.settings.firstDayOfWeek;
  }

  getGMTTimeZoneId(): string {
    return UTC;
  }

  formatServerDate(value: OVCalendar): string {
    // `toISOString` throws outside the range of a `Date`, hence the clamp.
    return new Date(clampToDateRange(value.getTimeInMillis())).toISOString().replace('Z', '+0000');
  }

  /** Parses the server's date format, a compact UTC date-time, or "yyyyMMdd" as midnight in the user's zone. */
  parseServerDate(date: string | null | undefined): OVCalendar | null {
    if (!date) return null;
    const day = parseByPattern('yyyyMMdd', date);
    if (day) return this.getInstance(day.year, day.month - 1, day.day, 0, 0, 0, 0, this.current.id);
    const compact = parseByPattern("yyyyMMdd'T'HHmmss'Z'", date);
    if (compact) {
      const { year, month, day, hour, minute, second } = compact;
      // The fields are already UTC, so `wallTime` yields the instant itself and no zone offset is
      // applied.
      return calendarAt(wallTime(year, month - 1, day, hour, minute, second, 0), this.current);
    }
    const [, text, year, month, dayOfMonth, offset] = SERVER_DATE.exec(date) ?? [];
    // Date.parse would turn 30 February into 2 March.
    if (!text || !isDate(Number(year), Number(month), Number(dayOfMonth))) return null;
    // Puts a colon into the offset, so "+0800" and "+08:00" both end up as "+08:00".
    const instant = Date.parse(`${text}${offset === 'Z' ? 'Z' : `${offset?.slice(0, 3)}:${offset?.slice(-2)}`}`);
    return Number.isNaN(instant) ? null : calendarAt(instant, this.current);
  }

  convertDateFromOneTimeZoneToAnotherTimeZone(
    oneTimeZone: string,
    oneStartDate: OVCalendar | null | undefined,
    anotherTimeZone: string,
  ): OVCalendar | null {
    if (!oneStartDate) return null;
    // Uses only the fields of the date and ignores its own zone: 09:00 read in "+08:00" becomes
    // 01:00 in UTC.
    return calendarAt(instantOf(wallTimeOf(oneStartDate), this.zone(oneTimeZone)), this.zone(anotherTimeZone));
  }

  convertDateToUTC(timeZone: string, date: OVCalendar | null | undefined): OVCalendar | null {
    return this.convertDateFromOneTimeZoneToAnotherTimeZone(timeZone, date, UTC);
  }

  parseServerDateByPattern(pattern: string, value: string): OVCalendar | null {
    // Fields that the pattern lacks keep the parser's defaults: "HHmm" with "0930" means 09:30 on
    // 1 January 1970.
    const fields = parseByPattern(pattern, value);
    if (!fields) return null;
    const { year, month, day, hour, minute, second } = fields;
    return new OVCalendar(year, month - 1, day, hour, minute, second, 0, this.current.id);
  }

  formatDateByTimeZone(pattern: string, timeInMillis: number, timeZoneId: string): string {
    const { year, month, day, hour, minute, second } = this.getInstanceByTimeAndZone(timeInMillis, timeZoneId);
    return formatByPattern(pattern, { year, month: month + 1, day, hour, minute, second });
  }

  getTimeInMillisOfFields(value: OVCalendar): number {
    return instantOf(wallTimeOf(value), this.zone(value.timeZoneId));
  }

  getDayOfWeek(...time: WallClock): number {
    return weekdayOf(Math.floor(wallTime(...time) / DAY)) + 1;
  }

  /** As in ISO 8601, a week belongs to the year that contains at least four of its days. */
  getWeekOfYear(...time: WallClock): number {
    const date = Math.floor(wallTime(...time) / DAY);
    const indexInWeek = (weekdayOf(date) + 1 - this.settings.firstDayOfWeek + 7) % 7;
    // The fourth day decides the year. With Monday first, Friday 1 January 2021 has index 4, so
    // the fourth day is 31 December 2020, 365 days after 1 January, which gives week 53.
    const fourthDayOfWeek = date - indexInWeek + 3;
    return Math.floor((fourthDayOfWeek - dayOf(yearIn(dateOf(fourthDayOfWeek)), 1, 1)) / 7) + 1;
  }

  /** Looks up a zone. An unknown name falls back to the user's zone, and logs a warning the first time. */
  private zone(name: string): Zone {
    // An empty name means the user's zone and logs nothing.
    if (name === this.current.id || name === '') return this.current;
    const zone = findZone(name);
    if (zone) return zone;
    if (!this.warned.has(name) && this.warned.size < 1000) {
      this.warned.add(name);
      Log.w('DateService', `unknown time zone "${name}", taking ${this.current.id}`);
    }
    return this.current;
  }
}

/**
 * Captures the date-time without its offset, then year, month, day and offset. The offset is
 * required; seconds and fractions are optional.
 */
const SERVER_DATE = /^((\d{4}|[+-]\d{6})-(\d\d)-(\d\d)T\d\d:\d\d(?::\d\d(?:\.\d{1,3})?)?)(Z|[+-]\d\d:?\d\d)$/;

/** Returns the epoch milliseconds of the fields, interpreted as UTC. Out-of-range fields roll over. */
function wallTime(
  year: number,
  month: number,
  day: number,
  hour: number,
  minute: number,
  second: number,
  milliSecond: number,
  _timeZoneId?: string,
): number {
  // Rounding down also handles negative months: month -1 of 2025 gives -1 years and month 12,
  // December 2024.
  const years = Math.floor(month / 12);
  const date = dayOf(year + years, month - years * 12 + 1, day);
  return date * DAY + hour * 3_600_000 + minute * 60_000 + second * 1000 + milliSecond;
}

function wallTimeOf({ year, month, day, hour, minute, second, milliSecond }: OVCalendar): number {
  return wallTime(year, month, day, hour, minute, second, milliSecond);
}

function calendarAt(instant: number, zone: Zone): OVCalendar {
  const local = instant + zone.offsetAt(instant);
  // Rounding down keeps the time of day non-negative before 1970: a local value of -1 is day -1 at
  // 23:59:59.999.
  const day = Math.floor(local / DAY);
  const date = dateOf(day);
  const time = local - day * DAY;
  return new OVCalendar(
    yearIn(date),
    monthIn(date) - 1,
    dayIn(date),
    Math.floor(time / 3_600_000),
    Math.floor(time / 60_000) % 60,
    Math.floor(time / 1000) % 60,
    time % 1000,
    zone.id,
  );
}
