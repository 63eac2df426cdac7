import { type NotInferred, type Operation, operation } from '../utils/operation.ts';
import type { Validator } from '../utils/validators.ts';
import type { Database } from './Database.ts';
import type { Store } from './Store.ts';

type Validators<Args> = { [index in keyof Args]: Validator<Args[index]> };

/** An operation that only reads. */
export function query<Args extends unknown[], Result>(
  validators: Validators<Args>,
  read: (database: Database, ...args: NotInferred<Args>) => Result,
): Operation<Store, Args, Result> {
  return operation<Store, Args, Result>(validators, (store, ...args) => read(store.database, ...args));
}

/** An operation that writes. It runs as one transaction and returns after the commit. */
export function change<Args extends unknown[], Result>(
  validators: Validators<Args>,
  write: (database: Database, ...args: NotInferred<Args>) => Result,
): Operation<Store, Args, Result> {
  return query<Args, Result>(validators, (database, ...args) => database.transaction(() => write(database, ...args)));
}
