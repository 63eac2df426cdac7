/**
 * Base class of the library's errors. Callers distinguish them by class or by `name`. Each `name` is a string literal
 * because the bundler renames classes.
 */
export class GeneralException extends Error {
  override readonly name: string = 'Exception';
}

export class IllegalArgumentException extends GeneralException {
  override readonly name: string = 'IllegalArgumentException';
}

export class NumberFormatException extends IllegalArgumentException {
  override readonly name: string = 'NumberFormatException';
}

export class IllegalStateException extends GeneralException {
  override readonly name: string = 'IllegalStateException';
}

export class NullPointerException extends GeneralException {
  override readonly name: string = 'NullPointerException';
}

export class ArithmeticException extends GeneralException {
  override readonly name: string = 'ArithmeticException';
}

export class IndexOutOfBoundsException extends GeneralException {
  override readonly name: string = 'IndexOutOfBoundsException';
}

export class NoSuchElementException extends GeneralException {
  override readonly name: string = 'NoSuchElementException';
}

export class ConcurrentModificationException extends GeneralException {
  override readonly name: string = 'ConcurrentModificationException';
}

export class UnsupportedOperationException extends GeneralException {
  override readonly name: string = 'UnsupportedOperationException';
}

/** Thrown by the date and time library when a value can't be created, queried or changed. */
export class ChronoException extends GeneralException {
  override readonly name: string = 'ChronoException';
}

/** Thrown when a chronology has no rule for the requested element or unit. */
export class RuleNotFoundException extends ChronoException {
  override readonly name: string = 'RuleNotFoundException';
}

export class ClassCastException extends GeneralException {
  override readonly name: string = 'ClassCastException';
}

/** Thrown by an operation that is declared but not implemented. */
export class NotImplementedError extends GeneralException {
  override readonly name: string = 'NotImplementedError';

  constructor(reason = 'Not yet implemented') {
    super(`An operation is not implemented: ${reason}`);
  }
}
