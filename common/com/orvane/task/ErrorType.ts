/*
 * Declares a set of error constants and a serializer that exchanges them as positions in a list of
 * names. `serialize` passes a constant's ordinal together with `names()`, and `deserialize` uses
 * the decoded index to pick from `ErrorType.values()`. Both directions therefore depend on
 * ordinals, names and values sharing one order.
 */
import { Enumeration } from '#core/Enumeration.ts';
import type { Serializer } from '#core/Serializer.ts';

/** The errors that the server can report for a record, list, habit, calendar or kanban column. */
export class ErrorType extends Enumeration {
  static readonly typeName = 'com.orvane.task.ErrorType';
  /**
   * Each ordinal must match the constant's position in `values()`: DELETED has ordinal 1, so
   * `names()[1]` has to be 'DELETED'.
   */
  static readonly EXISTED = new ErrorType('EXISTED', 0);
  static readonly DELETED = new ErrorType('DELETED', 1);
  static readonly NOT_EXISTED = new ErrorType('NOT_EXISTED', 2);
  static readonly PROJECT_MOVE_ERROR = new ErrorType('PROJECT_MOVE_ERROR', 3);
  static readonly UNKNOWN = new ErrorType('UNKNOWN', 4);
  static readonly EXCEED_QUOTA = new ErrorType('EXCEED_QUOTA', 5);
  static readonly CALENDAR_NOT_EXISTED = new ErrorType('CALENDAR_NOT_EXISTED', 6);
  static readonly NO_HABIT = new ErrorType('NO_HABIT', 7);
  static readonly NO_PROJECT_PERMISSION = new ErrorType('NO_PROJECT_PERMISSION', 8);
  static readonly FROM_PROJECT_NOT_EXISTED = new ErrorType('FROM_PROJECT_NOT_EXISTED', 9);
  static readonly TO_PROJECT_NOT_EXISTED = new ErrorType('TO_PROJECT_NOT_EXISTED', 10);
  static readonly FROM_PROJECT_NO_PROJECT_PERMISSION = new ErrorType('FROM_PROJECT_NO_PROJECT_PERMISSION', 11);
  static readonly TO_PROJECT_NO_PROJECT_PERMISSION = new ErrorType('TO_PROJECT_NO_PROJECT_PERMISSION', 12);
  static readonly COLUMN_EXCEED_QUOTA = new ErrorType('COLUMN_EXCEED_QUOTA', 13);
  static readonly COLUMN_NOT_EXISTED = new ErrorType('COLUMN_NOT_EXISTED', 14);
  static readonly Companion = ErrorType;

  /**
   * The serializer constant is initialized after this class, so calling this while the module is
   * still loading would throw.
   */
  static serializer(): Serializer<ErrorType> {
    return ErrorTypeSerializer;
  }
}

/** Serializes by name. An unknown name from a newer server throws, so that it isn't mistaken for a different error. */
export const ErrorTypeSerializer: Serializer<ErrorType> = {
  serialName: ErrorType.typeName,

  serialize(encoder, value) {
    encoder.encodeEnum(names(), value.ordinal);
  },

  deserialize(decoder) {
    return ErrorType.values()[decoder.decodeEnum(names())];
  },
};

/**
 * Keeps the order of `values()`, so an index means the same in both lists.
 */
function names(): string[] {
  return ErrorType.values().map(({ name }) => name);
}
