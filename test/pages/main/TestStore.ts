import type { CallName, MainDesktopApi } from '../../../shell/messages.ts';
import { storeOperations } from '../../../shell/store/index.ts';
import { Store } from '../../../shell/store/Store.ts';
import type { Operations } from '../../../shell/utils/operation.ts';

/** The real store, called as the main page calls it: by name, with validated JSON values. */
export class TestStore {
  readonly store: Store;
  /** The names of all calls so far, oldest first. */
  readonly calls: string[] = [];
  readonly #held = new Map<string, Promise<void>>();

  constructor(file: string | null = ':memory:') {
    this.store = new Store(file, { info() {}, warn() {} });
  }

  readonly callByName = async (name: string, ...args: unknown[]): Promise<unknown> => {
    if (name === 'rememberWindowSize') return;
    const operation = (storeOperations as Operations<Store>)[name];
    const received = JSON.parse(JSON.stringify(args));
    if (!operation.validate(received)) throw new Error(`Invalid arguments for ${name}: ${JSON.stringify(args)}`);
    this.calls.push(name);
    const [result] = await Promise.all([operation.handle(this.store, ...received), this.#held.get(name)]);
    return result === undefined ? result : JSON.parse(JSON.stringify(result));
  };

  readonly call = this.callByName as MainDesktopApi['call'];

  /** Later calls of the operation still run at once, but their answers wait until the returned function is called. */
  hold(name: CallName): () => void {
    let release: () => void;
    this.#held.set(name, new Promise((resolve) => (release = resolve)));
    return () => release();
  }

  /** Makes every later write fail inside SQLite, as on a full disk. */
  setWritable(isWritable: boolean): void {
    this.store.database.commitChanges();
    this.store.database.run(`PRAGMA query_only = ${!isWritable}`);
  }
}
