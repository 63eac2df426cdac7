import { NumberFormatException } from '#core/errors.ts';
import { PlatformUtils } from './platform/PlatformUtils.ts';
import { Regex } from './regex/Regex.ts';
import { StringUtils } from './StringUtils.ts';

/**
 * Regex, case and search helpers for strings. Case conversion never depends on the locale. Pass untrusted input through
 * `Regex.escape` before using it in a pattern.
 */
export class Utils {
  private constructor() {}

  /** Whether the pattern matches anywhere in the string. */
  static isMatch(text: string, regex: string): boolean {
    return new Regex(regex).containsMatchIn(text);
  }

  /** The replacement may contain group references, as in `Regex.replace`. */
  static regexReplaceAll(text: string, regex: string, newString: string): string {
    return new Regex(regex).replace(text, newString);
  }

  /** Returns the first match's groups by number (0 is the whole match, "" an unmatched group), or an empty map. */
  static matchResult(text: string, regex: string): Map<number, string> {
    return new Map(new Regex(regex).find(text)?.groupValues.entries());
  }

  static toUpperCase(text: string): string {
    return text.toUpperCase();
  }

  static toLowerCase(text: string): string {
    return text.toLowerCase();
  }

  /** Like `StringUtils.parseInt`, but throws `NumberFormatException` on invalid input and returns -1 for null. */
  static stringToInt(text: string | null | undefined): number {
    if (text == null) return -1;
    const value = StringUtils.parseInt(text, Number.NaN);
    if (Number.isNaN(value)) throw new NumberFormatException(`Invalid number format: '${text}'`);
    return value;
  }

  static replaceAll(text: string, oldString: string, newString: string): string;
  static replaceAll(text: string | null | undefined, oldString: string, newString: string): string | null;
  static replaceAll(text: string | null | undefined, oldString: string, newString: string): string | null {
    // Use a callback, so that "$&" and the like in the replacement aren't expanded.
    return text?.replaceAll(oldString, () => newString) ?? null;
  }

  static equals(a: string | null | undefined, b: string | null | undefined, ignoreCase = false): boolean {
    if (a == null || b == null) return (a ?? b) == null;
    if (a === b || !ignoreCase || a.length !== b.length) return a === b;
    for (let i = 0; i < a.length; i++) {
      if (a[i] !== b[i] && foldCase(a.charAt(i)) !== foldCase(b.charAt(i))) return false;
    }
    return true;
  }

  static split(text: string, regex: string): string[] {
    return new Regex(regex).split(text);
  }

  static trim(text: string): string {
    let start = 0;
    let end = text.length;
    while (start < end && PlatformUtils.isWhitespace(text.charAt(start))) start++;
    while (start < end && PlatformUtils.isWhitespace(text.charAt(end - 1))) end--;
    return text.slice(start, end);
  }

  static contains(text: string | null | undefined, other: string | null | undefined): boolean {
    return Utils.indexOf(text, other) >= 0;
  }

  static indexOf(text: string | null | undefined, other: string | null | undefined): number {
    return text == null || other == null ? -1 : text.indexOf(other);
  }

  /** A no-op hook that `Log` calls with every line before passing it to the host's sinks. */
  static writeLogMessage(_message: string, _logLevel: number): void {}
}

/** Case-folds one character. One whose uppercase form has several characters, such as ß, is only lowercased. */
function foldCase(char: string): string {
  const upper = char.toUpperCase();
  return (upper.length === 1 ? upper : char).toLowerCase().charAt(0);
}
