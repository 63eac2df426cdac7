import type { TextPlace } from '../DesktopPlatform.ts';
import type { PageBridge } from '../PageBridge.ts';
import type { CallReply } from '../values.ts';

/** What a page's script tells the main process. */
export type PageSignal =
  | ['message', name: string, values: string]
  | ['call', id: number, name: string, args: string]
  | ['keys', combination: string]
  | ['menu', place: TextPlace, x: number, y: number]
  | ['choice', index: number]
  | ['focus', has: boolean]
  | ['sight', visible: boolean]
  | ['leave', address: string]
  | ['open', address: string]
  | ['window', operation: keyof PageBridge['window']];

/** What the main process tells the script, as the members of one global object. */
export interface PageScript {
  deliver(message: string, values: string): void;
  reply(id: number, reply: CallReply): void;
  setKeys(keys: MenuKeys): void;
  /** From now on the window's close control asks first. */
  keepOpen(): void;
  showMenu(items: PageMenuItem[], x: number, y: number): void;
}

export interface MenuKeys {
  /** Combinations that the main process acts on. */
  ours: string[];
  /** Combinations of the menu that Chromium acts on by itself. */
  left: string[];
}

export interface PageMenuItem {
  label: string;
  enabled: boolean;
  separator: boolean;
}

export interface PageSettings {
  os: PageBridge['os'];
  keys: MenuKeys;
  keepOpen: boolean;
  /** Each answer packed by itself. */
  answers: Record<string, string>;
}

/** The binding through which the page's script speaks; it is gone before the page's own scripts run. */
export const BINDING = 'lumariSignal';
/** The global object through which the main process speaks. */
export const SCRIPT = 'lumariScript';
