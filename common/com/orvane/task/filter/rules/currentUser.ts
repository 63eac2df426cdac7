import { once } from '#core/once.ts';
import { ToolsManager } from '#task/platform/ToolsManager.ts';

/** Returns a getter for the signed-in user's ID as a string. It calls the host on first use and caches the result. */
export function lazyCurrentUser(): () => string {
  return once(() => String(ToolsManager.getInstance().getCurrentRemoteUserId()));
}
