/*
 * Turns functions on the database into operations on the store, each paired with validators for
 * its arguments; reads return their result directly, writes a promise.
 */
import { type NotInferred, type Operation, operation } from '../utils/operation.ts';
import type { Validator } from '../utils/validators.ts';
import type { Database } from './Database.ts';
import type { Store } from './Store.ts';

/**
 * One validator per argument, in the same order: [number, string] becomes [Validator<number>,
 * Validator<string>].
 */
type Validators<Args> = { [index in keyof Args]: Validator<Args[index]> };

/** An operation that only reads. */
export function query<Args extends unknown[], Result>(
  validators: Validators<Args>,
  read: (database: Database, ...args: NotInferred<Args>) => Result,
): Operation<Store, Args, Result> {
  return operation<Store, Args, Result>(validators, ({ database }, ...args) => {
    // Has to come before the read, so that no result rests on changes still waiting for their
    // commit.
    database.commitChanges();
    return read(database, ...args);
  });
}

/** An operation that writes. If it fails, it changes nothing. It resolves after the commit. */
export function change<Args extends unknown[], Result>(
  validators: Validators<Args>,
  write: (database: Database, ...args: NotInferred<Args>) => Result,
): Operation<Store, Args, Promise<Result>> {
  return operation<Store, Args, Promise<Result>>(validators, ({ database }, ...args) =>
    database.change(() => write(database, ...args)),
  );
}
