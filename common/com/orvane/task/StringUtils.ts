import { NullPointerException } from '#core/errors.ts';
import type { OVCalendar } from './OVCalendar.ts';
import { Utils } from './Utils.ts';

type NullableString = string | null | undefined;

/** Ranges of Chinese, Japanese and Korean characters. The word count treats each such character as a word. */
const EAST_ASIAN =
  '\\u1100-\\u11ff\\u3001-\\u30ff\\u3130-\\u318f\\u3400-\\u4dbf\\u4e00-\\u9fff\\uac00-\\ud7af\\uf900-\\ufaff\\uff01-\\uff60';

/** String helpers, most of which accept null. */
export class StringUtils {
  private constructor() {}

  static isNotBlank(s: NullableString): boolean {
    return !StringUtils.isBlank(s);
  }

  static isBlank(str: NullableString): boolean {
    return !str || Utils.trim(str) === '';
  }

  /** Parses a signed 32-bit integer in the decimal digits of any script. Returns `defaultValue` if it is invalid. */
  static parseInt(str: string, defaultValue: number): number {
    if (!/^[+-]?\p{Nd}+$/u.test(str)) return defaultValue;
    const value = Number(str.replace(/[^\d+-]/gu, digitValue));
    return value === (value | 0) ? value | 0 : defaultValue;
  }

  static arrayUniqueToString(list: Iterable<string>): string {
    return [...new Set(list)].join(',');
  }

  static stringToUniqueArray(string: NullableString, separator: string): string[] {
    if (!string) return [];
    if (separator == null) throw new NullPointerException('No separator to split the text at.');
    return [...new Set(string.split(separator))];
  }

  static replaceOnce(text: NullableString, searchString: NullableString, replacement: NullableString): string | null {
    return StringUtils.replace(text, searchString, replacement, 1);
  }

  /** Replaces up to `max` occurrences, or all if `max` is negative. Neither string is treated as a pattern. */
  static replace(
    text: NullableString,
    searchString: NullableString,
    replacement: NullableString,
    max: number,
  ): string | null {
    if (!text || !searchString || replacement == null) return text ?? null;
    let result = '';
    let end = 0;
    for (let remaining = max; remaining !== 0; remaining--) {
      const found = text.indexOf(searchString, end);
      if (found < 0) break;
      result += text.slice(end, found) + replacement;
      end = found + searchString.length;
    }
    return result + text.slice(end);
  }

  static startsWithIgnoreCase(str: NullableString, prefix: NullableString): boolean {
    return Utils.equals(prefix == null ? str : str?.slice(0, prefix.length), prefix, true);
  }

  static formatTwoDigital(value: number | bigint): string {
    return value > 9 ? String(value) : `0${value}`;
  }

  static isEmpty(str: NullableString): str is '' | null | undefined {
    return !str;
  }

  static isNotEmpty(cs: NullableString): boolean {
    return !!cs;
  }

  static indexOf(s: NullableString, char: string): number {
    return Utils.indexOf(s, char);
  }

  /** Formats as "2024-3-5". */
  static format(cal: OVCalendar): string {
    return `${cal.year}-${cal.month + 1}-${cal.day}`;
  }

  /** Formats as "2024-3-5T9:7:3". */
  static formatWithTime(cal: OVCalendar): string {
    return `${StringUtils.format(cal)}T${cal.hour}:${cal.minute}:${cal.second}`;
  }

  static equals(a: NullableString, b: NullableString): boolean {
    return Utils.equals(a, b);
  }

  /** Removes every object property whose value is null. Invalid JSON is returned unchanged. */
  static removeNullInJson(json: string): string {
    try {
      JSON.parse(json);
    } catch {
      return json;
    }
    // Match string literals as a whole, so that their contents are never mistaken for a property.
    const string = '"[^"\\\\]*(?:\\\\.[^"\\\\]*)*"';
    const nullValue = '\\s*:\\s*null\\s*,?\\s*';
    const lastComma = `,\\s*(?=(?:${string}${nullValue})*\\})`;
    const parts = new RegExp(`${lastComma}|(${string})(${nullValue})?`, 'g');
    return json.replace(parts, (_, text, isNull) => (text && !isNull ? text : ''));
  }

  /** Whether the arrays contain the same strings the same number of times, in any order. */
  static equalLists(
    one: readonly NullableString[] | null | undefined,
    two: readonly NullableString[] | null | undefined,
  ): boolean {
    if (!one || !two) return !one && !two;
    if (one.length !== two.length) return false;
    const counts = new Map<NullableString, number>();
    for (const text of one) counts.set(text, (counts.get(text) ?? 0) + 1);
    return two.every((text) => {
      const count = counts.get(text) ?? 0;
      counts.set(text, count - 1);
      return count > 0;
    });
  }

  static calculateWordCount(text: NullableString): number {
    return text?.match(new RegExp(`[${EAST_ASIAN}]|[^\\s${EAST_ASIAN}]+`, 'g'))?.length ?? 0;
  }
}

/** Converts a digit of any script to ASCII. Unicode encodes each script's digits consecutively from 0 to 9. */
function digitValue(digit: string): string {
  const code = digit.codePointAt(0) ?? 0;
  let first = code;
  while (/\p{Nd}/u.test(String.fromCodePoint(first - 1))) first--;
  return String((code - first) % 10);
}
