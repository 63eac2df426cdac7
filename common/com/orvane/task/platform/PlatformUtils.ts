import { Utils } from '#task/Utils.ts';

/** Character classification and form encoding. A character here is one UTF-16 code unit. */
export class PlatformUtils {
  private constructor() {}

  static isMatch(text: string, regex: string): boolean {
    return Utils.isMatch(text, regex);
  }

  static isLetterOrDigit(char1: string): boolean {
    return /^[\p{L}\p{Nd}]/u.test(char1);
  }

  /** Like `\s`, but includes the separators U+001C to U+001F and excludes the byte order mark. */
  static isWhitespace(char1: string): boolean {
    return (char1 >= '\x1c' && char1 <= '\x1f') || (char1 !== '\ufeff' && /^\s/.test(char1));
  }

  static isControl(char1: string): boolean {
    return /^\p{Cc}/u.test(char1);
  }

  /** Encodes as application/x-www-form-urlencoded. A lone surrogate becomes U+FFFD. */
  static encodeToUtf8(text: string | null | undefined): string {
    return encodeURIComponent((text ?? '').toWellFormed()).replace(/%20|[!'()~]/g, (part) =>
      part === '%20' ? '+' : `%${part.charCodeAt(0).toString(16).toUpperCase()}`,
    );
  }
}
