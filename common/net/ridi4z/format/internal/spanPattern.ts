import { GeneralException, IllegalArgumentException } from '#core/errors.ts';
import { type Int64, toInt64 } from '#core/Int64.ts';
import { required } from '#core/required.ts';
import type { TimeSpan } from '../../engine/TimeSpan.ts';

/** What printing needs to know of a time span. */
export type PrintableSpan = Pick<TimeSpan, 'getPartialAmount' | 'isNegative'>;
type Unit = Parameters<TimeSpan['getPartialAmount']>[0];

/** The key under which a reading keeps the sign: 1 or −1. */
export const SIGN = Symbol('sign');
/** The amounts that have been read, by unit. */
export type Reading = Map<Unit | typeof SIGN, Int64>;

/** One part of a pattern. */
interface Item {
  /** Room that numbers before it leave when they read, so that "930" is 9 hours and 30 minutes. */
  readonly minWidth: number;
  /** Whether an optional section can do without it. */
  isZero(span: PrintableSpan): boolean;
  print(span: PrintableSpan): string;
  /** The place behind what was read, or −1. */
  parse(reading: Reading, text: string, start: number, reserved: number): number;
}

/** The alternatives of a pattern or of an optional section: the first one prints, and in reading each has its turn. */
export class Alternatives {
  constructor(private readonly sequences: readonly (readonly Item[])[]) {}

  isZero(span: PrintableSpan): boolean {
    return this.sequences.every((items) => items.every((item) => item.isZero(span)));
  }

  print(span: PrintableSpan): string {
    return (this.sequences[0] ?? []).map((item) => item.print(span)).join('');
  }

  /** `end` is how far it came: where nothing fits, the place at which the last alternative failed. */
  parse(text: string, start: number, reserved: number): { fits: boolean; reading: Reading; end: number } {
    let end = start;
    for (const items of this.sequences) {
      const reading: Reading = new Map();
      let room = items.reduce((sum, item) => sum + item.minWidth, reserved);
      end = start;
      const fits = items.every((item) => {
        room -= item.minWidth;
        const next = item.parse(reading, text, end, room);
        if (next >= 0) end = next;
        return next >= 0;
      });
      if (fits) return { fits, reading, end };
    }
    return { fits: false, reading: new Map(), end };
  }
}

const TOKEN = /(?<marks>#*)(?<run>(?<letter>[A-Za-z])\k<letter>*)|#+|'(?<quoted>(?:[^']|'')*)'|./gs;

export function compile(pattern: string, unitOf: (symbol: string) => Unit | null): Alternatives {
  /** The sections that are open, the whole pattern first; each is a list of alternatives. */
  const open: Item[][][] = [[[]]];
  const add = (item: Item) => open.at(-1)?.at(-1)?.push(item);
  for (const { 0: token, index, groups = {} } of pattern.matchAll(TOKEN)) {
    const { marks = '', run = '', letter, quoted } = groups;
    if (letter) add(symbol(letter, run.length, marks.length, unitOf));
    else if (quoted !== undefined) add(literal(quoted.replaceAll("''", "'") || "'"));
    else if (token === "'") throw new GeneralException(`String literal in pattern not closed: ${pattern}`);
    else if (token.startsWith('#')) checkIsLast(index + token.length, pattern);
    else if (token === '[') open.push([[]]);
    else if (token === '|') open.at(-1)?.push([]);
    else if (token === ']') {
      const section = open.pop() as Item[][];
      if (open.length === 0) throw new GeneralException('Closing square bracket without open one.');
      add(optional(close(section, 'Optional section is empty.', 'Optional section')));
    } else if (token !== '{') add(MARKS.get(token) ?? literal(token));
  }
  if (open.length > 1) throw new IllegalArgumentException('Open square bracket without closing one.');
  return close(open[0] as Item[][], 'Missing format pattern.', 'Pattern');
}

function checkIsLast(end: number, pattern: string): void {
  if (end < pattern.length) throw new GeneralException('Char # must be followed by unit symbol.');
}

function close(sequences: Item[][], emptyMessage: string, name: string): Alternatives {
  const isEmptyAt = (place: number) => sequences.at(place)?.length === 0;
  if (sequences.length === 1 && isEmptyAt(0)) throw new GeneralException(emptyMessage);
  if (isEmptyAt(0) || isEmptyAt(-1)) {
    throw new GeneralException(`${name} must not start or end with an or-operator.`);
  }
  return new Alternatives(sequences);
}

function symbol(letter: string, width: number, extra: number, unitOf: (symbol: string) => Unit | null): Item {
  const unit = required(unitOf(letter), 'Missing unit.');
  if (letter === 'f') {
    if (extra > 0) throw new GeneralException('Combination of # and f-symbol not allowed.');
    if (width > 9) throw new GeneralException(`Fraction width out of bounds: ${width}`);
    return fraction(unit, width);
  }
  if (width > 18) throw new GeneralException(`Min width out of bounds: ${width}`);
  if (width + extra > 18) throw new GeneralException(`Max width out of bounds: ${width + extra}`);
  return number(unit, width, width + extra);
}

function number(unit: Unit, minWidth: number, maxWidth: number): Item {
  return {
    minWidth,
    isZero: (span) => span.getPartialAmount(unit) === 0,
    print: (span) => {
      const digits = String(span.getPartialAmount(unit));
      if (digits.length > maxWidth) throw new GeneralException(`Too many digits for: ${unit} [${span}]`);
      return digits.padStart(minWidth, '0');
    },
    parse: (reading, text, start, reserved) => {
      const digits = digitsAt(text, start, maxWidth, reserved);
      return keep(reading, unit, digits) ? start + digits.length : -1;
    },
  };
}

/** Nanoseconds as the fraction of a second, without rounding. */
function fraction(unit: Unit, width: number): Item {
  return {
    minWidth: width,
    isZero: (span) => span.getPartialAmount(unit) === 0,
    print: (span) => {
      const digits = String(span.getPartialAmount(unit));
      if (digits.length > 9) throw new GeneralException(`Too many nanoseconds, consider normalization: ${span}`);
      return digits.padStart(9, '0').slice(0, width);
    },
    parse: (reading, text, start, reserved) => {
      const digits = digitsAt(text, start, width, reserved);
      return keep(reading, unit, digits, 9) ? start + digits.length : -1;
    },
  };
}

function literal(mark: string): Item {
  return {
    minWidth: mark.length,
    isZero: () => true,
    print: () => mark,
    parse: (_reading, text, start) => (text.startsWith(mark, start) ? start + mark.length : -1),
  };
}

/** Point and comma stand for each other in reading. */
function separator(mark: string): Item {
  return { ...literal(mark), parse: (_reading, text, start) => (/[.,]/.test(text.charAt(start)) ? start + 1 : -1) };
}

/** "+" always shows a sign and wants one; "-" shows and takes only a minus. */
function sign(plus: '+' | ''): Item {
  return {
    minWidth: plus.length,
    isZero: () => true,
    print: (span) => (span.isNegative() ? '-' : plus),
    parse: (reading, text, start) => {
      const found = text.charAt(start);
      const isSign = found === '-' || found === '+';
      if (plus ? !isSign : found === '+') return -1;
      const value = found === '-' ? -1 : 1;
      if ((reading.get(SIGN) ?? value) !== value) return -1;
      reading.set(SIGN, value);
      return isSign ? start + 1 : start;
    },
  };
}

const MARKS = new Map([
  ['.', separator('.')],
  [',', separator(',')],
  ['+', sign('+')],
  ['-', sign('')],
]);

/** Prints nothing where all its amounts are zero, and may be missing in reading. */
function optional(section: Alternatives): Item {
  return {
    minWidth: 0,
    isZero: (span) => section.isZero(span),
    print: (span) => (section.isZero(span) ? '' : section.print(span)),
    parse: (reading, text, start, reserved) => {
      const found = section.parse(text, start, reserved);
      for (const [key, value] of found.reading) reading.set(key, value);
      return found.fits ? found.end : start;
    },
  };
}

function digitsAt(text: string, start: number, maximum: number, reserved: number): string {
  const limit = Math.min(text.length - reserved, start + maximum);
  let end = start;
  while (end < limit && text.charAt(end) >= '0' && text.charAt(end) <= '9') end++;
  return text.slice(start, end);
}

/** False without digits, and for a unit that was read before with another amount. */
function keep(reading: Reading, unit: Unit, digits: string, width = 0): boolean {
  if (digits === '') return false;
  const amount = toInt64(BigInt(digits.padEnd(width, '0')));
  if ((reading.get(unit) ?? amount) !== amount) return false;
  reading.set(unit, amount);
  return true;
}
