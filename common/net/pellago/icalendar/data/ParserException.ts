/*
 * Puts the line number in front of the caller's text to form the message, and keeps it as a number
 * too.
 */
import { GeneralException } from '#core/errors.ts';

/** Thrown when calendar text, or a value in it, can't be parsed. */
export class ParserException extends GeneralException {
  static readonly ERROR_MESSAGE_PATTERN = 'Error at line {0}:';
  override readonly name = 'ParserException';
  readonly lineNo: number;

  constructor(lineNo: number);
  constructor(message: string, lineNo: number, cause?: unknown);
  constructor(first: string | number, line = 0, cause?: unknown) {
    const [message, lineNo] = typeof first === 'string' ? [first, line] : ['', first];
    super(
      ParserException.ERROR_MESSAGE_PATTERN.replace('{0}', String(lineNo)) + message,
      cause === undefined ? undefined : { cause },
    );
    this.lineNo = lineNo;
  }
}
