/*
 * Routes requests for IDs and the locale to an object that the host supplies at run time.
 * `requireTools` reads the field on each call, so a replacement takes effect with the next call.
 */
import { NullPointerException } from '#core/errors.ts';
import type { Tools } from './Tools.ts';

/** A singleton that delegates to the host's `Tools`. Its methods throw until the host sets `tools`. */
export class ToolsManager implements Tools {
  static readonly Companion = ToolsManager;
  private static instance: ToolsManager | undefined;

  /**
   * Belongs to the instance, so the host must set it on the object that `getInstance` returns.
   */
  tools: Tools | null = null;

  static getInstance(): ToolsManager {
    return (ToolsManager.instance ??= new ToolsManager());
  }

  getUUID(): string {
    return this.requireTools().getUUID();
  }

  getDefaultLocale(): string | null {
    return this.requireTools().getDefaultLocale();
  }

  getCurrentRemoteUserId(): string | number {
    return this.requireTools().getCurrentRemoteUserId();
  }

  getUserId(): string | number {
    return this.requireTools().getUserId();
  }

  private requireTools(): Tools {
    if (!this.tools) throw new NullPointerException('The host has not installed its tools.');
    return this.tools;
  }
}
