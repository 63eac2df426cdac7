/*
 * Turns duration text into an `IsoDuration`. The text is split at 'T', and each half goes either
 * to a scanner for amounts with unit letters or to a formatter for fixed-width fields, depending
 * on whether it ends with a digit. Both paths return a list of amounts, which are joined with the
 * date first and get the sign at the very end. Positions stay relative to the whole text, so that
 * an exception can point at the offending character.
 */
import { type Int64, MAX_INT64, toInt64 } from '#core/Int64.ts';
import { once } from '#core/once.ts';
import { CalendarUnit } from '../../CalendarUnit.ts';
import { ClockUnit } from '../../ClockUnit.ts';
import { Exception } from '../../custom/Exception.ts';
import type { ValueType } from '../../engine/ValueType.ts';
import { IsoDuration } from '../../IsoDuration.ts';
import type { IsoUnit } from '../../IsoUnit.ts';
import { Weekcycle } from '../../Weekcycle.ts';
import { DurationFormatter } from './DurationFormatter.ts';
import type { Amount } from './durationTotals.ts';

/** Parses "-P1Y2M3DT4H5M6.5S", and ISO-8601's fixed-width alternative format: "P0001-02-03T04:05:06.5". */
export function parseDuration(text: string, scope: 'ALL' | 'CALENDAR' | 'CLOCK' | 'WEEK_BASED'): IsoDuration {
  if (text === '') throw Exception('Empty period string.', 0);
  const isNegative = text.startsWith('-');
  // Index of the first character after 'P': 1 for "P1D", 2 for "-P1D".
  const start = isNegative ? 2 : 1;
  if (text.charAt(start - 1) !== 'P') throw Exception(`Format symbol 'P' expected: ${text}`, start - 1);
  const timeIndex = text.indexOf('T', start);
  const hasTime = timeIndex >= 0;
  // Clock durations need 'T' directly after 'P'. "P1DT2H" has it at index 3 instead of 1 and is
  // rejected for its date part.
  if (scope === 'CLOCK' && timeIndex !== start) {
    const problem = hasTime ? 'Unexpected date component found' : "Format symbol 'T' expected";
    throw Exception(`${problem}: ${text}`, start);
  }
  if (hasTime && (scope === 'CALENDAR' || scope === 'WEEK_BASED')) {
    throw Exception(`Unexpected time component found: ${text}`, timeIndex);
  }
  const date = hasTime ? text.slice(0, timeIndex) : text;
  // The letter format ends with a unit symbol, so a final digit marks the fixed-width one.
  // Week-based text has no fixed-width form and goes to the item parser, which rejects trailing
  // digits.
  const isFixedWidth = scope !== 'WEEK_BASED' && endsWithDigit(date);
  const items: Amount[] = [];
  if (isFixedWidth) items.push(...parseFixedWidth(date, start, 'date'));
  else if (timeIndex !== start) items.push(...parseItems(date, start, scope === 'WEEK_BASED' ? 'weekDate' : 'date'));
  // A fixed-width date forces the same format on the time. Otherwise the last character of the
  // time decides.
  if (hasTime)
    items.push(...(isFixedWidth || endsWithDigit(text) ? parseFixedWidth : parseItems)(text, timeIndex + 1, 'time'));
  return IsoDuration.ofItems(items, isNegative);
}

function endsWithDigit(text: string): boolean {
  return /\d/.test(text.slice(-1));
}

/**
 * Separate maps are needed because a letter depends on its context: 'M' means months before the
 * 'T' and minutes after it.
 */
const units = once(() => {
  const { DAYS, WEEKS } = CalendarUnit;
  const { HOURS, MINUTES, SECONDS } = ClockUnit;
  const bySymbol = (...units: readonly IsoUnit[]) => new Map(units.map((unit) => [unit.getSymbol(), unit]));
  return {
    date: bySymbol(...CalendarUnit.values()),
    weekDate: bySymbol(Weekcycle.YEARS, WEEKS, DAYS),
    time: bySymbol(HOURS, MINUTES, SECONDS),
  };
});

/** Parses amounts with unit letters up to the end of the string. Longer units must come first. */
function parseItems(text: string, from: number, kind: 'date' | 'weekDate' | 'time'): Amount[] {
  // Rejects a bare "P" or a trailing 'T'. The loop below would find just one empty match and
  // return no items.
  if (from === text.length) throw Exception(text, from);
  const items: Amount[] = [];
  // Units must get strictly shorter from item to item, so "1M1Y" fails as wrong order and "1Y1Y"
  // as a duplicate. The first item is compared with infinity and passes.
  const add = (amount: Int64, unit: IsoUnit, index: number) => {
    const longer = items.at(-1)?.unit.getLength() ?? Number.POSITIVE_INFINITY;
    if (unit.getLength() === longer) throw Exception(`Duplicate unit items: ${text}`, index);
    if (unit.getLength() > longer) throw Exception(`Wrong order of unit items: ${text}`, index);
    items.push({ amount, unit });
  };
  let isFraction = false;
  // Each match takes a run of digits and one following character. The last match is empty and
  // falls through without effect.
  for (const { 1: digits = '', 2: symbol = '', index } of text.slice(from).matchAll(/(\d*)(\D?)/g)) {
    const start = from + index;
    const end = start + digits.length;
    if (symbol === '.' || symbol === ',') {
      if (digits === '' || kind !== 'time') throw Exception(`Decimal separator misplaced: ${text}`, end);
      // The digits before the separator are whole seconds. In "6.5S" this adds 6 seconds, and the
      // next match adds the nanoseconds.
      add(parseAmount(digits, text, start), ClockUnit.SECONDS, end);
      // This is never reset, so nothing can follow the fraction: another "7S" would add
      // nanoseconds twice and fail as a duplicate.
      isFraction = true;
    } else if (symbol === '') {
      if (digits !== '') throw Exception(`Unit symbol expected: ${text}`, end);
    } else if (digits === '') {
      throw index === 0 ? Exception(text, start) : Exception(`Unexpected char '${symbol}' found: ${text}`, end);
    } else if (isFraction) {
      if (symbol !== 'S') throw Exception(`Second symbol expected: ${text}`, end);
      // Pads or cuts the fraction to nine digits: "5" becomes 500,000,000 nanoseconds, and digits
      // after the ninth are dropped without rounding.
      add(Number(digits.slice(0, 9).padEnd(9, '0')), ClockUnit.NANOS, end);
    } else {
      const amount = parseAmount(digits, text, start);
      const unit = units()[kind].get(symbol);
      if (!unit) throw Exception(`Symbol '${symbol}' not supported: ${text}`, end);
      add(amount, unit, end);
    }
  }
  return items;
}

function parseAmount(digits: string, text: string, index: number): Int64 {
  // Leading zeros must not count towards the limit of 19 digits. For "0" no digit remains, which
  // `BigInt` converts to 0.
  const significant = digits.replace(/^0+/, '');
  // More than 19 digits are always out of range, so skip the expensive BigInt conversion.
  const amount = significant.length > 19 ? MAX_INT64 + 1n : BigInt(significant);
  if (amount > MAX_INT64) throw Exception(text, index);
  return toInt64(amount);
}

/** A fixed-width format: its formatter, and the maximum and string position of each field that has a limit. */
interface FixedFormat {
  readonly formatter: DurationFormatter;
  /**
   * The index counts from the start of the date or time part, and serves only to locate the error.
   */
  readonly limits: readonly (readonly [name: string, unit: IsoUnit, maximum: number, index: number])[];
}

const fixedFormats = once(() => {
  const { MONTHS, DAYS } = CalendarUnit;
  const { HOURS, MINUTES, SECONDS } = ClockUnit;
  const make = (type: ValueType<IsoUnit>, pattern: string, ...limits: FixedFormat['limits']): FixedFormat => ({
    formatter: DurationFormatter.ofPattern(type, pattern),
    limits,
  });
  return {
    date: make(CalendarUnit, 'YYYYMMDD', ['months', MONTHS, 12, 4], ['days', DAYS, 30, 6]),
    extendedDate: make(CalendarUnit, 'YYYY-MM-DD', ['months', MONTHS, 12, 5], ['days', DAYS, 30, 8]),
    ordinal: make(CalendarUnit, 'YYYYDDD'),
    extendedOrdinal: make(CalendarUnit, 'YYYY-DDD'),
    time: make(
      ClockUnit,
      'hh[mm[ss[,fffffffff]]]',
      ['hours', HOURS, 24, 0],
      ['minutes', MINUTES, 60, 2],
      ['seconds', SECONDS, 60, 4],
    ),
    extendedTime: make(
      ClockUnit,
      'hh[:mm[:ss[,fffffffff]]]',
      ['hours', HOURS, 24, 0],
      ['minutes', MINUTES, 60, 3],
      ['seconds', SECONDS, 60, 6],
    ),
  };
});

function parseFixedWidth(text: string, from: number, kind: 'date' | 'time'): readonly Amount[] {
  const { formatter, limits } = detectFixedFormat(text.slice(from), kind);
  const span = formatter.parse(text, from);
  for (const [name, unit, maximum, index] of limits) {
    // The maximum itself is allowed: 12 months pass, 13 do not.
    if (span.getPartialAmount(unit) <= maximum) continue;
    throw Exception(`ISO-8601 prohibits ${name}-part > ${maximum}: ${text}`, from + index);
  }
  return span.getTotalLength();
}

function detectFixedFormat(part: string, kind: 'date' | 'time'): FixedFormat {
  const { date, extendedDate, ordinal, extendedOrdinal, time, extendedTime } = fixedFormats();
  // The third character tells "04:05" from "0405". Hours alone, as in "04", use the basic format,
  // whose minutes and seconds are optional.
  if (kind === 'time') return part.charAt(2) === ':' ? extendedTime : time;
  // With a hyphen after the year, eight characters as in "0001-034" mean year and day of year, and
  // any other length is taken as year, month and day.
  if (part.charAt(4) === '-') return part.length === 8 ? extendedOrdinal : extendedDate;
  return part.length === 7 ? ordinal : date;
}
