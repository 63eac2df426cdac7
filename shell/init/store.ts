import { createHash } from 'node:crypto';
import { join } from 'node:path';
import type { App } from '../App.ts';
import { lastSession, type Session } from '../core/session.ts';
import { Store } from '../store/Store.ts';

export function installStore(app: App): void {
  app.platform.on('will-quit', () => {
    for (const store of app.stores.values()) store.close();
  });
}

/** Returns the current user's store, opening it on first use. */
export function currentStore(app: App): Store {
  const session = lastSession(app);
  if (!session) throw new Error('Nobody is signed in.');
  const { dataFolderProblem, userDataFolder } = app.platform;
  // Tasks saved in the temporary fallback folder would seem safe and be gone at the next start.
  const file = dataFolderProblem ? null : join(userDataFolder, databaseName(session));
  const store = app.stores.get(file) ?? new Store(file, app.logger);
  app.stores.set(file, store);
  return store;
}

/** The user id comes from a server, so only its hash becomes part of a path. */
function databaseName(session: Session): string {
  if (session.mode === 'local') return 'tasks.sqlite';
  const { userId, username } = session.user;
  const hash = createHash('sha256')
    .update(userId ? `id:${userId}` : `name:${username}`)
    .digest('hex');
  return `tasks-${hash.slice(0, 32)}.sqlite`;
}
