import type { Protocol } from 'devtools-protocol';

/** Formats an uncaught exception as its message followed by a stack trace. */
export function describeException({ text, exception, stackTrace }: Protocol.Runtime.ExceptionDetails): string {
  if (exception) return `${text} ${exception.description ?? exception.value}`;
  // For a script on a file: URL, Chromium withholds the error object. Its frames count lines and columns from 0.
  const frames = (stackTrace?.callFrames ?? []).map(
    ({ url, lineNumber, columnNumber }) => `    at ${url}:${lineNumber + 1}:${columnNumber + 1}`,
  );
  return [text, ...frames].join('\n');
}
