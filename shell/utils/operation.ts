import type { Validator } from './validators.ts';

/** Something a page can call: a validator for the arguments, and the handler that relies on it. */
export interface Operation<Context, Args extends unknown[], Result> {
  validate(args: unknown[]): boolean;
  handle(context: Context, ...args: Args): Result;
}

/** Like `NoInfer`, which TypeScript can't spread into a parameter list when the tuple is empty. */
export type NotInferred<Args extends unknown[]> = [Args][Args extends unknown ? 0 : never];

/** Declares an operation with one validator per argument. The handler's argument types follow from the validators. */
export function operation<Context, Args extends unknown[], Result>(
  validators: { [index in keyof Args]: Validator<Args[index]> },
  handle: (context: Context, ...args: NotInferred<Args>) => Result,
): Operation<Context, Args, Result> {
  return {
    validate: (args) => args.length === validators.length && validators.every((isValid, i) => isValid(args[i])),
    handle,
  };
}

/** A table of operations by name. */
export type Operations<Context> = Record<string, Operation<Context, unknown[], unknown>>;

/** The arguments that a caller passes to an operation. */
export type ArgsOf<O> = O extends { handle(context: never, ...args: infer Args): unknown } ? Args : never;

/** The value that a call of an operation resolves to. */
export type ResultOf<O> = O extends { handle(...args: never): infer Result } ? Awaited<Result> : never;

/** Adapts a table to another context. `select` runs on every call, and if it throws, the call fails. */
export function withContext<Outer, Inner, Table extends Operations<Inner>>(
  select: (context: Outer) => Inner,
  table: Table,
) {
  const adapted = Object.entries(table).map(([name, { validate, handle }]) => [
    name,
    { validate, handle: (context: Outer, ...args: unknown[]) => handle(select(context), ...args) },
  ]);
  return Object.fromEntries(adapted) as {
    [name in keyof Table]: Operation<Outer, ArgsOf<Table[name]>, ReturnType<Table[name]['handle']>>;
  };
}
