import { GeneralException } from '#core/errors.ts';

/** Thrown when a calendar can't be parsed or built. */
export class CalendarException extends GeneralException {
  override readonly name: string = 'CalendarException';

  constructor(reason: unknown) {
    super(
      typeof reason === 'string' ? reason : String(reason),
      typeof reason === 'string' ? undefined : { cause: reason },
    );
  }
}

/** Thrown when a calendar would take too long to parse. */
export class TooComplexException extends CalendarException {
  override readonly name = 'TooComplexException';
}

/** Thrown when a calendar lacks something that an operation needs. */
export class ConstraintViolationException extends GeneralException {
  override readonly name = 'ConstraintViolationException';
}

/** Thrown when a part of a calendar violates the standard. */
export class ValidationException extends GeneralException {
  override readonly name = 'ValidationException';

  /** "{0}" in the message is replaced by the first argument. */
  constructor(message?: string, args: readonly unknown[] = []) {
    super(args.length === 0 ? message : message?.split('{0}').join(String(args[0])));
  }
}

export interface Validator {
  /** Throws `ValidationException`. */
  validate(): void;
}
