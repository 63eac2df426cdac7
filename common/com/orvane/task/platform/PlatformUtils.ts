import { Utils } from '#task/Utils.ts';

/** Character classes, and the encoding in which texts travel in forms. A character is one UTF-16 code unit. */
export class PlatformUtils {
  private constructor() {}

  static isMatch(text: string, regex: string): boolean {
    return Utils.isMatch(text, regex);
  }

  static isLetterOrDigit(char1: string): boolean {
    return /^[\p{L}\p{Nd}]/u.test(char1);
  }

  /** Unlike `\s` with the separator controls U+001C to U+001F, and without the byte order mark. */
  static isWhitespace(char1: string): boolean {
    return (char1 >= '\x1c' && char1 <= '\x1f') || (char1 !== '\ufeff' && /^\s/.test(char1));
  }

  static isControl(char1: string): boolean {
    return /^\p{Cc}/u.test(char1);
  }

  /** As application/x-www-form-urlencoded; half of a surrogate pair becomes U+FFFD. */
  static encodeToUtf8(text: string | null | undefined): string {
    return encodeURIComponent((text ?? '').toWellFormed()).replace(/%20|[!'()~]/g, (part) =>
      part === '%20' ? '+' : `%${part.charCodeAt(0).toString(16).toUpperCase()}`,
    );
  }
}
