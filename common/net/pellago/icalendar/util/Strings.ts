/** Escaping for property values and quoting for parameter values. */
export class Strings {
  /** Ends every content line that is written. */
  static readonly LINE_SEPARATOR = '\r\n';
  /** A parameter value that matches this is written in double quotes. */
  static readonly PARAM_QUOTE_PATTERN = '[:;,]|[^\\p{ASCII}]';

  private constructor() {}

  static escape(value: string): string;
  static escape(value: string | null): string | null;
  static escape(value: string | null): string | null {
    if (value === null) return null;
    return value.replace(/\\|\r?\n|[,;]/g, (found) => (found.endsWith('\n') ? '\\n' : `\\${found}`));
  }

  /** Reverses `escape` in one pass, so that an escaped backslash never escapes the next character. */
  static unescape(value: string): string;
  static unescape(value: string | null): string | null;
  static unescape(value: string | null): string | null {
    if (value === null) return null;
    return value.replace(/\\([\\,;"nN])/g, (_, escaped: string) =>
      escaped === 'n' || escaped === 'N' ? '\n' : escaped,
    );
  }

  static escapeNewline(value: string): string;
  static escapeNewline(value: string | null): string | null;
  static escapeNewline(value: string | null): string | null {
    return value === null ? null : value.replace(/\r?\n/g, '\\n');
  }

  static quote(value: unknown): string {
    return `"${Strings.valueOf(value)}"`;
  }

  static unquote(value: string): string;
  static unquote(value: string | null): string | null;
  static unquote(value: string | null): string | null {
    return value?.startsWith('"') && value.endsWith('"') ? value.slice(1, -1) : value;
  }

  static valueOf(value: unknown): string {
    return value == null ? '' : String(value);
  }
}

/** Escapes line breaks, so that a value that isn't TEXT can't inject a content line. */
export function escapeLineBreaks(value: string): string {
  return value.replace(/\r\n|\r|\n/g, '\\n');
}
