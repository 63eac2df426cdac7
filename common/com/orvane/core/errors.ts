/**
 * The library's failures, one class for each kind. Hosts tell them apart by class or by `name`;
 * the names are written out because a bundler renames classes.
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

/** What the date and time library raises when a value can't be made, read or changed. */
export class ChronoException extends GeneralException {
  override readonly name: string = 'ChronoException';
}

/** The chronology has no rule for the element or unit that was asked for. */
export class RuleNotFoundException extends ChronoException {
  override readonly name: string = 'RuleNotFoundException';
}

export class ClassCastException extends GeneralException {
  override readonly name: string = 'ClassCastException';
}

/** An operation that is declared and not offered here. */
export class NotImplementedError extends GeneralException {
  override readonly name: string = 'NotImplementedError';

  constructor(reason = 'Not yet implemented') {
    super(`An operation is not implemented: ${reason}`);
  }
}
