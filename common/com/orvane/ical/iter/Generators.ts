/*
 * Supplies the generators that an instance generator runs from the year down to the second, each
 * writing its own field into a shared builder and returning false when the enclosing period is
 * used up. Serial factories step from the start, while the others work from a rule part's values
 * or from a mask of days per month. The year has no enclosing period, so its generator ends a rule
 * by throwing, and its allowance lasts until workDone refills it.
 */
import { DTBuilder } from '../util/DTBuilder.ts';
import type { DateValue } from '../values/DateValue.ts';
import type { Weekday } from '../values/Weekday.ts';
import type { WeekdayNum } from '../values/WeekdayNum.ts';
import {
  DAY,
  type Field,
  HOUR,
  ListGenerator,
  MINUTE,
  MONTH,
  SECOND,
  SerialGenerator,
  SingleValueGenerator,
  YEAR,
} from './fields.ts';
import { type Generator, IteratorShortCircuitingException, ThrottledGenerator } from './Generator.ts';
import { byMonthDays, byWeekdays, byWeekNos, byYearDays, type DaysOfMonth, MonthDayGenerator } from './monthDays.ts';
import { Util } from './Util.ts';

/** The last full year that a JavaScript `Date` can represent. */
const LAST_YEAR = 275_759;

/**
 * Factories for the generator of each date field. Serial generators step from the start by `interval` × `unit`, where
 * `unit` is in seconds. This lets a larger field follow a finer frequency: for a rule that repeats every 90 minutes,
 * the hour generator yields only the hours that contain a step.
 */
export class Generators {
  /**
   * Counts generated years, not calendar years: with interval 4 from 2024, the hundredth is 2420
   * and the next call throws unless workDone was called in between.
   */
  static readonly MAX_YEARS_BETWEEN_INSTANCES = 100;

  private constructor() {}

  static serialYearGenerator(interval: number, dtStart: DateValue): ThrottledGenerator {
    return new SerialYearGenerator(interval, dtStart.year());
  }

  /**
   * The interval stays in months, because a month has no fixed length in seconds.
   */
  static serialMonthGenerator(interval: number, dtStart: DateValue): Generator {
    return new SerialGenerator(MONTH, interval, new DTBuilder(dtStart));
  }

  /**
   * A rule for every 36 hours passes the hour's unit: 36 × 3600 = 129,600 seconds, or a step of
   * one and a half days.
   */
  static serialDayGenerator(interval: number, dtStart: DateValue, unit = DAY.unit): Generator {
    return new SerialGenerator(DAY, interval * unit, new DTBuilder(dtStart));
  }

  static serialHourGenerator(interval: number, dtStart: DateValue, unit = HOUR.unit): Generator {
    return new SerialGenerator(HOUR, interval * unit, new DTBuilder(dtStart));
  }

  static serialMinuteGenerator(interval: number, dtStart: DateValue, unit = MINUTE.unit): Generator {
    return new SerialGenerator(MINUTE, interval * unit, new DTBuilder(dtStart));
  }

  static serialSecondGenerator(interval: number, dtStart: DateValue): Generator {
    return new SerialGenerator(SECOND, interval, new DTBuilder(dtStart));
  }

  static byYearGenerator(years: readonly number[], dtStart: DateValue): Generator {
    const values = Util.uniquify(years);
    return new ListGenerator(YEAR, () => values, new DTBuilder(dtStart), dtStart.year());
  }

  static byMonthGenerator(months: readonly number[], dtStart: DateValue): Generator {
    const values = Util.uniquify(months);
    return new ListGenerator(MONTH, () => values, new DTBuilder(dtStart));
  }

  /** An empty list means the start's hour. The minute and second generators default in the same way. */
  static byHourGenerator(hours: readonly number[], dtStart: DateValue): Generator {
    return timeGenerator(HOUR, hours, dtStart);
  }

  static byMinuteGenerator(minutes: readonly number[], dtStart: DateValue): Generator {
    return timeGenerator(MINUTE, minutes, dtStart);
  }

  static bySecondGenerator(seconds: readonly number[], dtStart: DateValue): Generator {
    return timeGenerator(SECOND, seconds, dtStart);
  }

  static byMonthDayGenerator(dates: readonly number[], dtStart: DateValue): Generator {
    return dayGenerator(byMonthDays(dates), dtStart);
  }

  static byDayGenerator(days: readonly WeekdayNum[], weeksInYear: boolean, dtStart: DateValue): Generator {
    return dayGenerator(byWeekdays(days, weeksInYear), dtStart, dtStart.day());
  }

  static byWeekNoGenerator(weekNos: readonly number[], wkst: Weekday, dtStart: DateValue): Generator {
    return dayGenerator(byWeekNos(weekNos, wkst), dtStart);
  }

  static byYearDayGenerator(yearDays: readonly number[], dtStart: DateValue): Generator {
    return dayGenerator(byYearDays(yearDays), dtStart);
  }
}

/**
 * The `daysOf` functions are the same ones that Filters uses, so a rule part selects the same days
 * whether it generates dates or filters them.
 */
function dayGenerator(daysOf: DaysOfMonth, dtStart: DateValue, from?: number): Generator {
  return new MonthDayGenerator(daysOf, dtStart.year(), dtStart.month(), from);
}

function timeGenerator(field: Field, list: readonly number[], dtStart: DateValue): Generator {
  const start = new DTBuilder(dtStart);
  const values = Util.uniquify(list);
  // The single-value type matters: if hour, minute and second all have it, SerialInstanceGenerator
  // sets the time of day just once. `??` keeps an explicit 0, so hour 0 stays midnight, while an
  // empty list with a 14:30 start gives hour 14.
  return values.length > 1
    ? new ListGenerator(field, () => values, start, start[field.name])
    : new SingleValueGenerator(field, values[0] ?? start[field.name], start);
}

class SerialYearGenerator extends ThrottledGenerator {
  private yearsLeft = Generators.MAX_YEARS_BETWEEN_INSTANCES;

  constructor(
    private readonly interval: number,
    private next: number,
  ) {
    super();
  }

  generate(at: DTBuilder): boolean {
    // Checked before the builder is touched. Throwing leaves the whole nested search at once, so
    // this method never returns false.
    if (this.yearsLeft <= 0 || this.next > LAST_YEAR) throw IteratorShortCircuitingException.instance();
    this.yearsLeft--;
    at.year = this.next;
    this.next += this.interval;
    return true;
  }

  workDone(): void {
    this.yearsLeft = Generators.MAX_YEARS_BETWEEN_INSTANCES;
  }

  skipTo(year: number): void {
    // Rounding up keeps the year on the interval's grid: from 2024 with interval 3, skipping to
    // 2029 adds 2 × 3 and lands on 2030. A year already reached changes nothing, and skipped years
    // don't use up `yearsLeft`. The interval must be positive.
    if (this.next < year) this.next += Math.ceil((year - this.next) / this.interval) * this.interval;
  }
}
