/** The text rules of content lines: values are escaped, parameter values quoted. */
export class Strings {
  /** Ends every content line that is written. */
  static readonly LINE_SEPARATOR = '\r\n';
  /** A parameter value with one of these in it stands in double quotes. */
  static readonly PARAM_QUOTE_PATTERN = '[:;,]|[^\\p{ASCII}]';

  private constructor() {}

  static escape(value: string): string;
  static escape(value: string | null): string | null;
  static escape(value: string | null): string | null {
    if (value === null) return null;
    return value.replace(/\\|\r?\n|[,;]/g, (found) => (found.endsWith('\n') ? '\\n' : `\\${found}`));
  }

  /** Takes back what `escape` wrote, pair by pair, so that an escaped backslash never escapes what follows it. */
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

/** A value of one line: what stands outside the rules of TEXT must not begin a line of its own. */
export function onOneLine(value: string): string {
  return value.replace(/\r\n|\r|\n/g, '\\n');
}
