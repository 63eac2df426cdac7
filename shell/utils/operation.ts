import type { Validator } from './validators.ts';

/** Something a page can call: a validator for the arguments, and the handler that relies on it. */
export interface Operation<Context, Args extends unknown[], Result> {
  validate(args: unknown[]): boolean;
  handle(context: Context, ...args: Args): Result;
}

/** Declares an operation with one validator per argument. The handler's argument types follow from the validators. */
export function operation<Context, Args extends unknown[], Result>(
  validators: { [index in keyof Args]: Validator<Args[index]> },
  handle: (context: Context, ...args: NoInfer<Args>) => Result,
): Operation<Context, Args, Result> {
  return {
    validate: (args) => args.length === validators.length && validators.every((isValid, i) => isValid(args[i])),
    handle,
  };
}
