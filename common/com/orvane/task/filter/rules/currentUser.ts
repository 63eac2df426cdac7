import { once } from '#core/once.ts';
import { ToolsManager } from '#task/platform/ToolsManager.ts';

/** The signed-in user's id, as assignees are written. The host is asked at the first need, and then never again. */
export function askForCurrentUser(): () => string {
  return once(() => String(ToolsManager.getInstance().getCurrentRemoteUserId()));
}
