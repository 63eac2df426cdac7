import type { MainDesktopApi } from '../../../shell/messages.ts';
import { storeOperations } from '../../../shell/store/index.ts';
import { Store } from '../../../shell/store/Store.ts';
import type { Operations } from '../../../shell/utils/operation.ts';

/** The real store, called as the main page calls it: by name, with validated JSON values. */
export class TestStore {
  readonly store: Store;

  constructor(file: string | null = ':memory:') {
    this.store = new Store(file, { info() {}, warn() {} });
  }

  readonly callByName = async (name: string, ...args: unknown[]): Promise<unknown> => {
    if (name === 'rememberWindowSize') return;
    const operation = (storeOperations as Operations<Store>)[name];
    const received = JSON.parse(JSON.stringify(args));
    if (!operation.validate(received)) throw new Error(`Invalid arguments for ${name}: ${JSON.stringify(args)}`);
    const result = await operation.handle(this.store, ...received);
    return result === undefined ? result : JSON.parse(JSON.stringify(result));
  };

  readonly call = this.callByName as MainDesktopApi['call'];

  /** Makes every write fail inside SQLite, as on a full disk. */
  setWritable(isWritable: boolean): void {
    this.store.database.run(`PRAGMA query_only = ${!isWritable}`);
  }
}
