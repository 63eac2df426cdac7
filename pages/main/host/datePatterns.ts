import { isDate } from '#core/gregorian.ts';

/** The fields of a formatted date. Months are 1-based. */
export interface DateFields {
  year: number;
  month: number;
  day: number;
  hour: number;
  minute: number;
  second: number;
}

type Token = { literal: string } | { field: keyof DateFields; width: number };

const FIELD_BY_LETTER = new Map<string, keyof DateFields>([
  ['y', 'year'],
  ['M', 'month'],
  ['d', 'day'],
  ['H', 'hour'],
  ['m', 'minute'],
  ['s', 'second'],
]);
const MAX_CACHED_PATTERNS = 100;
const patternCache = new Map<string, readonly Token[]>();

/** Tokenizes a pattern. A run of y, M, d, H, m or s is a field of that width. Quoted and all other text is literal. */
function tokenize(pattern: string): readonly Token[] {
  let tokens = patternCache.get(pattern);
  if (!tokens) {
    tokens = Array.from(pattern.matchAll(/'((?:[^']|'')*)'|([yMdHms])\2*|[^']/g), ([run, quoted, letter]) => {
      const field = letter && FIELD_BY_LETTER.get(letter);
      if (field) return { field, width: run.length };
      return { literal: quoted === undefined ? run : quoted === '' ? "'" : quoted.replaceAll("''", "'") };
    });
    if (patternCache.size >= MAX_CACHED_PATTERNS) patternCache.clear();
    patternCache.set(pattern, tokens);
  }
  return tokens;
}

/** Returns null unless the string matches the pattern exactly and is a valid date and time. */
export function parseByPattern(pattern: string, text: string): DateFields | null {
  const fields: DateFields = { year: 1970, month: 1, day: 1, hour: 0, minute: 0, second: 0 };
  let position = 0;
  for (const token of tokenize(pattern)) {
    if ('literal' in token) {
      if (!text.startsWith(token.literal, position)) return null;
      position += token.literal.length;
      continue;
    }
    let value = 0;
    for (const end = position + token.width; position < end; position++) {
      const digit = text.charCodeAt(position) - 48;
      if (!(digit >= 0 && digit <= 9)) return null;
      value = value * 10 + digit;
    }
    fields[token.field] = value;
  }
  return position === text.length && validateFields(fields) ? fields : null;
}

/** Validates the fields. Also changes a leap second (60) to 59, in place. */
function validateFields(fields: DateFields): boolean {
  const { year, month, day, hour, minute, second } = fields;
  if (second === 60) fields.second = 59;
  return isDate(year, month, day) && hour < 24 && minute < 60 && second <= 60;
}

export function formatByPattern(pattern: string, fields: DateFields): string {
  let text = '';
  for (const token of tokenize(pattern)) {
    text += 'literal' in token ? token.literal : String(fields[token.field]).padStart(token.width, '0');
  }
  return text;
}
