import { NullPointerException } from '#core/errors.ts';
import type { Tools } from './Tools.ts';

/** Holds the host's tools; the host assigns them before its first call that needs one. */
export class ToolsManager implements Tools {
  static readonly Companion = ToolsManager;
  private static instance: ToolsManager | undefined;

  tools: Tools | null = null;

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
