import { NumberFormatException } from '#core/errors.ts';
import { PlatformUtils } from './platform/PlatformUtils.ts';
import { Regex } from './regex/Regex.ts';
import { StringUtils } from './StringUtils.ts';

/**
 * Patterns, case and searching for texts that may be absent. Letter case never depends on the user's language.
 * Text from outside goes through `Regex.escape` before it becomes part of a pattern.
 */
export class Utils {
  private constructor() {}

  /** Whether the pattern is found anywhere in the text. */
  static isMatch(text: string, regex: string): boolean {
    return new Regex(regex).containsMatchIn(text);
  }

  /** The new text may refer to groups, as in `Regex.replace`. */
  static regexReplaceAll(text: string, regex: string, newString: string): string {
    return new Regex(regex).replace(text, newString);
  }

  /** The first match at 0 and every group by its number, empty when it took no part; nothing at all without a match. */
  static matchResult(text: string, regex: string): Map<number, string> {
    return new Map(new Regex(regex).find(text)?.groupValues.entries());
  }

  static toUpperCase(text: string): string {
    return text.toUpperCase();
  }

  static toLowerCase(text: string): string {
    return text.toLowerCase();
  }

  /** Reads a sign and digits, of any script, within 32 bits; -1 without a text. */
  static stringToInt(text: string | null | undefined): number {
    if (text == null) return -1;
    const value = StringUtils.parseInt(text, Number.NaN);
    if (Number.isNaN(value)) throw new NumberFormatException(`Invalid number format: '${text}'`);
    return value;
  }

  static replaceAll(text: string, oldString: string, newString: string): string;
  static replaceAll(text: string | null | undefined, oldString: string, newString: string): string | null;
  static replaceAll(text: string | null | undefined, oldString: string, newString: string): string | null {
    // As a function, or the platform would read "$&" in the new text as a reference.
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

  /** Sees every line that the logger writes, before the host's sinks do. */
  static writeLogMessage(_message: string, _logLevel: number): void {}
}

/** One character for all its cases. Letters whose other case is several characters stand for themselves. */
function foldCase(char: string): string {
  const upper = char.toUpperCase();
  return (upper.length === 1 ? upper : char).toLowerCase().charAt(0);
}
