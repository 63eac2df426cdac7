import { NullPointerException } from '#core/errors.ts';
import type { OVCalendar } from './OVCalendar.ts';
import { Utils } from './Utils.ts';

type Text = string | null | undefined;

/** Chinese, Japanese and Korean characters, each of which counts as a word. */
const EAST_ASIAN =
  '\\u1100-\\u11ff\\u3001-\\u30ff\\u3130-\\u318f\\u3400-\\u4dbf\\u4e00-\\u9fff\\uac00-\\ud7af\\uf900-\\ufaff\\uff01-\\uff60';

/** Tests, lists, numbers and small formats of texts that may be absent. */
export class StringUtils {
  private constructor() {}

  static isNotBlank(s: Text): boolean {
    return !StringUtils.isBlank(s);
  }

  static isBlank(str: Text): boolean {
    return !str || Utils.trim(str) === '';
  }

  /** Reads a sign and digits, of any script, within 32 bits. */
  static parseInt(str: string, defaultValue: number): number {
    if (!/^[+-]?\p{Nd}+$/u.test(str)) return defaultValue;
    const value = Number(str.replace(/[^\d+-]/gu, digitValue));
    return value === (value | 0) ? value | 0 : defaultValue;
  }

  static arrayUniqueToString(list: Iterable<string>): string {
    return [...new Set(list)].join(',');
  }

  static stringToUniqueArray(string: Text, separator: string): string[] {
    if (!string) return [];
    if (separator == null) throw new NullPointerException('No separator to split the text at.');
    return [...new Set(string.split(separator))];
  }

  static replaceOnce(text: Text, searchString: Text, replacement: Text): string | null {
    return StringUtils.replace(text, searchString, replacement, 1);
  }

  /** Takes both texts literally; a negative `max` replaces every occurrence. */
  static replace(text: Text, searchString: Text, replacement: Text, max: number): string | null {
    if (!text || !searchString || replacement == null) return text ?? null;
    let result = '';
    let end = 0;
    for (let left = max; left !== 0; left--) {
      const found = text.indexOf(searchString, end);
      if (found < 0) break;
      result += text.slice(end, found) + replacement;
      end = found + searchString.length;
    }
    return result + text.slice(end);
  }

  static startsWithIgnoreCase(str: Text, prefix: Text): boolean {
    return Utils.equals(prefix == null ? str : str?.slice(0, prefix.length), prefix, true);
  }

  static formatTwoDigital(value: number | bigint): string {
    return value > 9 ? String(value) : `0${value}`;
  }

  static isEmpty(str: Text): str is '' | null | undefined {
    return !str;
  }

  static isNotEmpty(cs: Text): boolean {
    return !!cs;
  }

  static indexOf(s: Text, char: string): number {
    return Utils.indexOf(s, char);
  }

  /** As in "2024-3-5". */
  static format(cal: OVCalendar): string {
    return `${cal.year}-${cal.month + 1}-${cal.day}`;
  }

  /** As in "2024-3-5T9:7:3". */
  static formatWithTime(cal: OVCalendar): string {
    return `${StringUtils.format(cal)}T${cal.hour}:${cal.minute}:${cal.second}`;
  }

  static equals(a: Text, b: Text): boolean {
    return Utils.equals(a, b);
  }

  /** Drops every object member whose value is null; text that isn't JSON stays as it is. */
  static removeNullInJson(json: string): string {
    try {
      JSON.parse(json);
    } catch {
      return json;
    }
    // Strings are read whole, so that nothing inside them looks like a member.
    const string = '"[^"\\\\]*(?:\\\\.[^"\\\\]*)*"';
    const nullValue = '\\s*:\\s*null\\s*,?\\s*';
    const lastComma = `,\\s*(?=(?:${string}${nullValue})*\\})`;
    const parts = new RegExp(`${lastComma}|(${string})(${nullValue})?`, 'g');
    return json.replace(parts, (_, text, isNull) => (text && !isNull ? text : ''));
  }

  /** Whether both hold the same texts equally often, in any order. */
  static equalLists(one: readonly Text[] | null | undefined, two: readonly Text[] | null | undefined): boolean {
    if (!one || !two) return !one && !two;
    if (one.length !== two.length) return false;
    const counts = new Map<Text, number>();
    for (const text of one) counts.set(text, (counts.get(text) ?? 0) + 1);
    return two.every((text) => {
      const count = counts.get(text) ?? 0;
      counts.set(text, count - 1);
      return count > 0;
    });
  }

  static calculateWordCount(text: Text): number {
    return text?.match(new RegExp(`[${EAST_ASIAN}]|[^\\s${EAST_ASIAN}]+`, 'g'))?.length ?? 0;
  }
}

/** Unicode lists the digits of every script in one run, from 0 to 9. */
function digitValue(digit: string): string {
  const code = digit.codePointAt(0) ?? 0;
  let first = code;
  while (/\p{Nd}/u.test(String.fromCodePoint(first - 1))) first--;
  return String((code - first) % 10);
}
