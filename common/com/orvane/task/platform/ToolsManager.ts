import { NullPointerException } from '#core/errors.ts';
import type { Tools } from './Tools.ts';

/** Holds the host's tools; the host assigns them before its first call that needs one. */
export class ToolsManager implements Tools {
  private static instance: ToolsManager | undefined;

  tools: Tools | null = null;

  static get Companion(): typeof ToolsManager {
    return ToolsManager;
  }

  static getInstance(): ToolsManager {
    return (ToolsManager.instance ??= new ToolsManager());
  }

  getUUID(): string {
    return this.installed().getUUID();
  }

  getDefaultLocale(): string | null {
    return this.installed().getDefaultLocale();
  }

  getCurrentRemoteUserId(): string | number {
    return this.installed().getCurrentRemoteUserId();
  }

  getUserId(): string | number {
    return this.installed().getUserId();
  }

  private installed(): Tools {
    if (!this.tools) throw new NullPointerException('The host has not installed its tools.');
    return this.tools;
  }
}
