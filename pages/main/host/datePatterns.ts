import { isDate } from '#core/gregorian.ts';

/** The fields of a date text; months count from 1. */
export interface DateFields {
  year: number;
  month: number;
  day: number;
  hour: number;
  minute: number;
  second: number;
}

type Piece = { literal: string } | { field: keyof DateFields; width: number };

const LETTERS = new Map<string, keyof DateFields>([
  ['y', 'year'],
  ['M', 'month'],
  ['d', 'day'],
  ['H', 'hour'],
  ['m', 'minute'],
  ['s', 'second'],
]);
const KEPT_PATTERNS = 100;
const patterns = new Map<string, readonly Piece[]>();

/** Runs of y, M, d, H, m and s are fields of that many digits; the rest, and what stands in single quotes, is text. */
function piecesOf(pattern: string): readonly Piece[] {
  let pieces = patterns.get(pattern);
  if (!pieces) {
    pieces = Array.from(pattern.matchAll(/'((?:[^']|'')*)'|([yMdHms])\2*|[^']/g), ([run, quoted, letter]) => {
      const field = letter && LETTERS.get(letter);
      if (field) return { field, width: run.length };
      return { literal: quoted === undefined ? run : quoted === '' ? "'" : quoted.replaceAll("''", "'") };
    });
    if (patterns.size >= KEPT_PATTERNS) patterns.clear();
    patterns.set(pattern, pieces);
  }
  return pieces;
}

/** Nothing when the text doesn't fit the pattern to the letter, or names a day or time that there isn't. */
export function parseByPattern(pattern: string, text: string): DateFields | null {
  const fields: DateFields = { year: 1970, month: 1, day: 1, hour: 0, minute: 0, second: 0 };
  let at = 0;
  for (const piece of piecesOf(pattern)) {
    if ('literal' in piece) {
      if (!text.startsWith(piece.literal, at)) return null;
      at += piece.literal.length;
      continue;
    }
    let value = 0;
    for (const end = at + piece.width; at < end; at++) {
      const digit = text.charCodeAt(at) - 48;
      if (!(digit >= 0 && digit <= 9)) return null;
      value = value * 10 + digit;
    }
    fields[piece.field] = value;
  }
  return at === text.length && isRealTime(fields) ? fields : null;
}

/** A leap second counts as the second before it. */
function isRealTime(fields: DateFields): boolean {
  const { year, month, day, hour, minute, second } = fields;
  if (second === 60) fields.second = 59;
  return isDate(year, month, day) && hour < 24 && minute < 60 && second <= 60;
}

export function formatByPattern(pattern: string, fields: DateFields): string {
  let text = '';
  for (const piece of piecesOf(pattern)) {
    text += 'literal' in piece ? piece.literal : String(fields[piece.field]).padStart(piece.width, '0');
  }
  return text;
}
