import { ChronoException } from '#core/errors.ts';
import { floorMod, type Int64, truncDiv } from '#core/Int64.ts';
import { addLong, multiplyLong } from '../../base/longs.ts';
import { CalendarUnit } from '../../CalendarUnit.ts';
import { ClockUnit } from '../../ClockUnit.ts';
import type { IsoDuration } from '../../IsoDuration.ts';
import { OverflowUnit } from '../../OverflowUnit.ts';
import { Weekcycle } from '../../Weekcycle.ts';

/** `NORMAL` is the library's own format. `ISO` (which has no sign) and `XML` are for exchange with other programs. */
type Style = 'NORMAL' | 'ISO' | 'XML';

/** Formats a duration as a string such as "P1Y2M3DT4H5M6,500000000S". */
export function durationText(span: IsoDuration, style: Style): string {
  if (style === 'ISO' && span.isNegative()) throw new ChronoException('Negative sign not allowed in ISO-8601.');
  if (span.isEmpty()) return 'PT0S';
  const date = formatParts(style === 'NORMAL' ? nativeDateParts(span) : standardDateParts(span, style));
  const time = formatTimePart(span, style === 'XML' ? '.' : ',');
  return `${span.isNegative() ? '-' : ''}P${date}${time && `T${time}`}`;
}

type Part = readonly [amount: Int64, designator: string];

function formatParts(parts: readonly Part[]): string {
  return parts.map(([amount, designator]) => (amount === 0 ? '' : `${amount}${designator}`)).join('');
}

/** Returns the date parts with each calendar unit's own letter. */
function nativeDateParts(span: IsoDuration): Part[] {
  const dates = span.getTotalLength().filter(({ unit }) => unit.isCalendrical());
  return dates.map(({ amount, unit }) => {
    if (unit instanceof CalendarUnit) return [amount, unit.getSymbol()];
    return [amount, unit === Weekcycle.YEARS ? weekYearDesignator(span) : `{${unit}}`];
  });
}

/** Converts the date parts to years, months and days. ISO-8601 also allows weeks if they are the only unit. */
function standardDateParts(span: IsoDuration, style: Style): Part[] {
  const items = span.getTotalLength();
  if (items.some(({ unit }) => unit instanceof OverflowUnit)) {
    throw new ChronoException(`Special units cannot be output in ${style}-mode: ${span}`);
  }
  const weeks = span.getPartialAmount(CalendarUnit.WEEKS);
  if (style === 'ISO' && weeks !== 0 && items.length === 1) return [[weeks, 'W']];
  const total = (perUnit: (unit: CalendarUnit) => number) =>
    items.reduce<Int64>(
      (sum, { amount, unit }) =>
        unit instanceof CalendarUnit ? addLong(sum, multiplyLong(amount, perUnit(unit))) : sum,
      0,
    );
  return [
    [span.getPartialAmount(Weekcycle.YEARS), weekYearDesignator(span)],
    [total(({ months }) => (months % 12 === 0 ? months / 12 : 0)), 'Y'],
    [total(({ months }) => months % 12), 'M'],
    [total(({ days }) => days), 'D'],
  ];
}

/** Week-based years are written as "Y" only if the other units are weeks and days; otherwise "Y" would be ambiguous. */
function weekYearDesignator(span: IsoDuration): string {
  const units: readonly unknown[] = [Weekcycle.YEARS, CalendarUnit.WEEKS, CalendarUnit.DAYS];
  return span.getTotalLength().every(({ unit }) => units.includes(unit)) ? 'Y' : `{${Weekcycle.YEARS}}`;
}

function formatTimePart(span: IsoDuration, separator: string): string {
  const nanos = span.getPartialAmount(ClockUnit.NANOS);
  const seconds = addLong(span.getPartialAmount(ClockUnit.SECONDS), truncDiv(nanos, 1e9));
  const fraction = String(floorMod(nanos, 1e9)).padStart(9, '0');
  const hoursAndMinutes = formatParts([
    [span.getPartialAmount(ClockUnit.HOURS), 'H'],
    [span.getPartialAmount(ClockUnit.MINUTES), 'M'],
  ]);
  return hoursAndMinutes + (nanos === 0 ? formatParts([[seconds, 'S']]) : `${seconds}${separator}${fraction}S`);
}
