import { GeneralException, IllegalArgumentException } from '#core/errors.ts';
import { type Int64, toInt64 } from '#core/Int64.ts';
import { required } from '#core/required.ts';
import type { TimeSpan } from '../../engine/TimeSpan.ts';

/** The part of `TimeSpan` that formatting needs. */
export type PrintableSpan = Pick<TimeSpan, 'getPartialAmount' | 'isNegative'>;
type Unit = Parameters<TimeSpan['getPartialAmount']>[0];

/** The key under which the parsed sign (1 or -1) is stored. */
export const SIGN = Symbol('sign');
/** The parsed amounts, keyed by unit. */
export type ParsedAmounts = Map<Unit | typeof SIGN, Int64>;

/** One part of a pattern. */
interface Item {
  /** The number of characters that preceding numbers must leave unparsed, so that "930" is 9 hours and 30 minutes. */
  readonly minWidth: number;
  /** Whether the item has no amount to print, so that an optional section can be omitted. */
  isZero(span: PrintableSpan): boolean;
  print(span: PrintableSpan): string;
  /** Returns the index after the parsed characters, or -1 if the item doesn't match. */
  parse(parsed: ParsedAmounts, text: string, start: number, reserved: number): number;
}

/** The alternatives of a pattern or optional section. Formatting uses the first one; parsing tries each in turn. */
export class Alternatives {
  constructor(private readonly sequences: readonly (readonly Item[])[]) {}

  isZero(span: PrintableSpan): boolean {
    return this.sequences.every((items) => items.every((item) => item.isZero(span)));
  }

  print(span: PrintableSpan): string {
    return (this.sequences[0] ?? []).map((item) => item.print(span)).join('');
  }

  /** `end` is the index after the match or, if nothing matches, the index at which the last alternative failed. */
  parse(text: string, start: number, reserved: number): { matches: boolean; parsed: ParsedAmounts; end: number } {
    let end = start;
    for (const items of this.sequences) {
      const parsed: ParsedAmounts = new Map();
      let remainingWidth = items.reduce((sum, item) => sum + item.minWidth, reserved);
      end = start;
      const matches = items.every((item) => {
        remainingWidth -= item.minWidth;
        const next = item.parse(parsed, text, end, remainingWidth);
        if (next >= 0) end = next;
        return next >= 0;
      });
      if (matches) return { matches, parsed, end };
    }
    return { matches: false, parsed: new Map(), end };
  }
}

const TOKEN = /(?<hashes>#*)(?<run>(?<letter>[A-Za-z])\k<letter>*)|#+|'(?<quoted>(?:[^']|'')*)'|./gs;

export function compile(pattern: string, unitOf: (symbol: string) => Unit | null): Alternatives {
  /** A stack of the open sections, with the whole pattern at the bottom. Each is an array of alternatives. */
  const openSections: Item[][][] = [[[]]];
  const add = (item: Item) => openSections.at(-1)?.at(-1)?.push(item);
  for (const { 0: token, index, groups = {} } of pattern.matchAll(TOKEN)) {
    const { hashes = '', run = '', letter, quoted } = groups;
    if (letter) add(symbol(letter, run.length, hashes.length, unitOf));
    else if (quoted !== undefined) add(literal(quoted.replaceAll("''", "'") || "'"));
    else if (token === "'") throw new GeneralException(`String literal in pattern not closed: ${pattern}`);
    else if (token.startsWith('#')) checkIsLast(index + token.length, pattern);
    else if (token === '[') openSections.push([[]]);
    else if (token === '|') openSections.at(-1)?.push([]);
    else if (token === ']') {
      const section = openSections.pop() as Item[][];
      if (openSections.length === 0) throw new GeneralException('Closing square bracket without open one.');
      add(optional(closeSection(section, 'Optional section is empty.', 'Optional section')));
    } else if (token !== '{') add(SPECIAL_CHARACTERS.get(token) ?? literal(token));
  }
  if (openSections.length > 1) throw new IllegalArgumentException('Open square bracket without closing one.');
  return closeSection(openSections[0] as Item[][], 'Missing format pattern.', 'Pattern');
}

function checkIsLast(end: number, pattern: string): void {
  if (end < pattern.length) throw new GeneralException('Char # must be followed by unit symbol.');
}

function closeSection(sequences: Item[][], emptyMessage: string, name: string): Alternatives {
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
    parse: (parsed, text, start, reserved) => {
      const digits = digitsAt(text, start, maxWidth, reserved);
      return storeAmount(parsed, unit, digits) ? start + digits.length : -1;
    },
  };
}

/** Nanoseconds as the fraction of a second, truncated to `width` digits. */
function fraction(unit: Unit, width: number): Item {
  return {
    minWidth: width,
    isZero: (span) => span.getPartialAmount(unit) === 0,
    print: (span) => {
      const digits = String(span.getPartialAmount(unit));
      if (digits.length > 9) throw new GeneralException(`Too many nanoseconds, consider normalization: ${span}`);
      return digits.padStart(9, '0').slice(0, width);
    },
    parse: (parsed, text, start, reserved) => {
      const digits = digitsAt(text, start, width, reserved);
      return storeAmount(parsed, unit, digits, 9) ? start + digits.length : -1;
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

/** A decimal separator. Parsing accepts both a point and a comma. */
function separator(mark: string): Item {
  return { ...literal(mark), parse: (_reading, text, start) => (/[.,]/.test(text.charAt(start)) ? start + 1 : -1) };
}

/** The pattern "+" always prints a sign and requires one. The pattern "-" prints and accepts only a minus. */
function sign(plus: '+' | ''): Item {
  return {
    minWidth: plus.length,
    isZero: () => true,
    print: (span) => (span.isNegative() ? '-' : plus),
    parse: (parsed, text, start) => {
      const found = text.charAt(start);
      const isSign = found === '-' || found === '+';
      if (plus ? !isSign : found === '+') return -1;
      const value = found === '-' ? -1 : 1;
      if ((parsed.get(SIGN) ?? value) !== value) return -1;
      parsed.set(SIGN, value);
      return isSign ? start + 1 : start;
    },
  };
}

const SPECIAL_CHARACTERS = new Map([
  ['.', separator('.')],
  [',', separator(',')],
  ['+', sign('+')],
  ['-', sign('')],
]);

/** An optional section. It is not printed if all its amounts are zero, and may be absent when parsing. */
function optional(section: Alternatives): Item {
  return {
    minWidth: 0,
    isZero: (span) => section.isZero(span),
    print: (span) => (section.isZero(span) ? '' : section.print(span)),
    parse: (parsed, text, start, reserved) => {
      const found = section.parse(text, start, reserved);
      for (const [key, value] of found.parsed) parsed.set(key, value);
      return found.matches ? found.end : start;
    },
  };
}

function digitsAt(text: string, start: number, maximum: number, reserved: number): string {
  const limit = Math.min(text.length - reserved, start + maximum);
  let end = start;
  while (end < limit && text.charAt(end) >= '0' && text.charAt(end) <= '9') end++;
  return text.slice(start, end);
}

/** Stores a parsed amount. Returns false if there are no digits or the unit already has a different amount. */
function storeAmount(parsed: ParsedAmounts, unit: Unit, digits: string, width = 0): boolean {
  if (digits === '') return false;
  const amount = toInt64(BigInt(digits.padEnd(width, '0')));
  if ((parsed.get(unit) ?? amount) !== amount) return false;
  parsed.set(unit, amount);
  return true;
}
