import { IllegalArgumentException } from '#core/errors.ts';
import { dayOf } from '#core/gregorian.ts';
import { hashOf } from '#core/hash.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { Dates, zoneIdOf } from '../util/Dates.ts';
import { Numbers } from '../util/Numbers.ts';

/** Whether the duration is negative, then weeks, days, hours, minutes and seconds. */
type Amounts = [boolean, number, number, number, number, number];

/**
 * An iCalendar duration such as P1DT2H. Weeks and days keep the local time of day across a daylight saving change;
 * hours, minutes and seconds are elapsed time.
 */
export class Dur {
  readonly isNegative: boolean;
  readonly weeks: number;
  readonly days: number;
  readonly hours: number;
  readonly minutes: number;
  readonly seconds: number;

  constructor(value: string | null);
  constructor(weeks: number);
  constructor(days: number, hours: number, minutes: number, seconds: number);
  /** The duration between two dates. A null end means now. */
  constructor(start: OVCalendar, end: OVCalendar | null);
  constructor(
    first: string | number | OVCalendar | null,
    ...rest: [] | [OVCalendar | null] | [number, number, number]
  ) {
    let amounts: Amounts;
    if (first instanceof OVCalendar) amounts = between(first, rest[0] as OVCalendar | null);
    else if (typeof first !== 'number') amounts = read(first ?? '');
    else if (rest.length === 3) amounts = ofOneSign(first, ...rest);
    else amounts = [first < 0, Math.abs(first), 0, 0, 0, 0];
    [this.isNegative, this.weeks, this.days, this.hours, this.minutes, this.seconds] = amounts;
  }

  /** Adds this duration to the start, in the start's zone. A null start means now. */
  getTime(start: OVCalendar | null): OVCalendar {
    const date = start ? new OVCalendar(start.getTimeInMillis(), zoneIdOf(start)) : CalendarWrapperUtils.now();
    const sign = this.isNegative ? -1 : 1;
    date.add(OVCalendar.DAY_OF_MONTH, sign * (this.weeks * 7 + this.days));
    const seconds = (this.hours * 60 + this.minutes) * 60 + this.seconds;
    if (seconds > 0) date.setTimeInMillis(date.getTimeInMillis() + sign * seconds * 1000);
    return date;
  }

  negate(): Dur {
    return Object.assign(new Dur(0), this, { isNegative: !this.isNegative });
  }

  add(duration: Dur): Dur {
    if (this.isNegative !== duration.isNegative) {
      throw new IllegalArgumentException('Cannot add a negative and a positive duration');
    }
    const sign = this.isNegative ? -1 : 1;
    if (this.weeks > 0 && duration.weeks > 0) return new Dur(sign * (this.weeks + duration.weeks));
    const seconds = this.seconds + duration.seconds;
    const minutes = this.minutes + duration.minutes + Math.floor(seconds / 60);
    const hours = this.hours + duration.hours + Math.floor(minutes / 60);
    const days = daysOf(this) + daysOf(duration) + Math.floor(hours / 24);
    return new Dur(sign * days, sign * (hours % 24), sign * (minutes % 60), sign * (seconds % 60));
  }

  /** Compares field by field, not by length: P1W is greater than P8D. */
  compareTo(other: Dur): number {
    if (this.isNegative !== other.isNegative) return this.isNegative ? -2_147_483_648 : 2_147_483_647;
    const difference =
      this.weeks - other.weeks ||
      this.days - other.days ||
      this.hours - other.hours ||
      this.minutes - other.minutes ||
      this.seconds - other.seconds;
    return this.isNegative ? 0 - difference : difference; // `-difference` could be a negative zero
  }

  equals(other: unknown): boolean {
    return other instanceof Dur && this.compareTo(other) === 0;
  }

  hashCode(): number {
    return hashOf(this.isNegative ? 1 : 0, this.weeks, this.days, this.hours, this.minutes, this.seconds);
  }

  toString(): string {
    const sign = this.isNegative ? '-' : '';
    if (this.weeks > 0) return `${sign}P${this.weeks}W`;
    const written = (amount: number, letter: string) => (amount > 0 ? `${amount}${letter}` : '');
    const time = written(this.hours, 'H') + written(this.minutes, 'M') + written(this.seconds, 'S');
    return `${sign}P${written(this.days, 'D')}${time ? `T${time}` : this.days > 0 ? '' : 'T0S'}`;
  }
}

/** The weeks and days together, in days. */
function daysOf({ weeks, days }: Dur): number {
  return weeks > 0 ? weeks * 7 + days : days;
}

function ofOneSign(...amounts: [number, number, number, number]): Amounts {
  const isNegative = amounts.some((amount) => amount < 0);
  if (isNegative && amounts.some((amount) => amount > 0)) {
    throw new IllegalArgumentException('Invalid duration representation');
  }
  const [days, hours, minutes, seconds] = amounts.map(Math.abs) as typeof amounts;
  return [isNegative, 0, days, hours, minutes, seconds];
}

/** Lenient: each unit letter takes the number before it, in any order, and other text is ignored. */
function read(value: string): Amounts {
  const amounts: Amounts = [false, 0, 0, 0, 0, 0];
  let previous = '';
  for (const [token] of value.matchAll(/[-+PWDTHMS]|[^-+PWDTHMS]+/g)) {
    const index = ' WDHMS'.indexOf(token);
    if (token === '-' || token === '+') amounts[0] = token === '-';
    else if (index > 0 && token.length === 1) amounts[index] = Numbers.parseInt(previous);
    previous = token;
  }
  return amounts;
}

/**
 * Whole days in the start's zone plus the remaining elapsed time, so that adding the result to the start gives the end.
 */
function between(start: OVCalendar, end: OVCalendar | null): Amounts {
  const from = new OVCalendar(secondOf(start), zoneIdOf(start));
  const target = end ? secondOf(end) : Dates.currentTimeRounded;
  const to = new OVCalendar(target, from.timeZoneId);
  const sign = target < from.getTimeInMillis() ? -1 : 1;
  let days = sign * (dayNumber(to) - dayNumber(from));
  from.add(OVCalendar.DAY_OF_MONTH, sign * days);
  if (sign * (target - from.getTimeInMillis()) < 0) {
    days--;
    from.add(OVCalendar.DAY_OF_MONTH, -sign);
  }
  const seconds = Math.abs(target - from.getTimeInMillis()) / 1000;
  if (seconds === 0 && days % 7 === 0) return [sign < 0, days / 7, 0, 0, 0, 0];
  return [sign < 0, 0, days, Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60];
}

const secondOf = (date: OVCalendar) => Dates.round(date.getTimeInMillis(), Dates.PRECISION_SECOND);

const dayNumber = ({ year, month, day }: OVCalendar) => dayOf(year, month + 1, day);
