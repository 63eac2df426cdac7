import { GeneralException } from '#core/errors.ts';

/** A calendar can't be read or built. */
export class CalendarException extends GeneralException {
  override readonly name = 'CalendarException';

  constructor(reason: unknown) {
    super(
      typeof reason === 'string' ? reason : String(reason),
      typeof reason === 'string' ? undefined : { cause: reason },
    );
  }
}

/** A calendar lacks what an operation needs. */
export class ConstraintViolationException extends GeneralException {
  override readonly name = 'ConstraintViolationException';
}

/** A part of a calendar breaks a rule of the standard. */
export class ValidationException extends GeneralException {
  override readonly name = 'ValidationException';

  /** "{0}" in the message stands for the first of the further values. */
  constructor(message?: string, args: readonly unknown[] = []) {
    super(args.length === 0 ? message : message?.split('{0}').join(String(args[0])));
  }
}

export interface Validator {
  /** Fails with a `ValidationException`. */
  validate(): void;
}
