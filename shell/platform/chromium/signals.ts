// The protocol between the main process and the two scripts that run first in every document:
// - The relay runs in the page's own world, where the page can tamper with it. It carries only named messages and
//   calls, whose sender and arguments the shell checks.
// - The controls (keys, text menu, links, focus) run in an isolated world that the page's scripts can't reach.
import type { TextContext } from '../DesktopPlatform.ts';
import type { PageBridge } from '../PageBridge.ts';
import type { CallReply } from '../values.ts';

export const ISOLATED_WORLD = 'lumari';

/** The functions through which each script sends its signals. The relay's is deleted before the page's scripts run. */
export const RELAY_BINDING = 'lumariRelaySignal';
export const CONTROLS_BINDING = 'lumariControlSignal';

/** The global object, in each script's world, through which the main process calls that script. */
export const SCRIPT = 'lumariScript';

/** A one-way message or, with `callId`, a call. */
export interface RelaySignal {
  name: string;
  /** The arguments, serialised with `pack`. */
  args: string;
  callId?: number;
}

export interface RelayScript {
  deliver(message: string, values: string): void;
  reply(id: number, reply: CallReply): void;
}

export interface RelaySettings {
  os: PageBridge['os'];
  /** The packed answer to each of the window's questions. */
  answers: Record<string, string>;
}

export type ControlSignal =
  | ['keys', combination: string]
  | ['menu', target: TextContext, x: number, y: number]
  | ['choice', index: number]
  | ['open', url: string]
  | ['focus', hasFocus: boolean]
  | ['visibility', isVisible: boolean]
  | ['leave', url: string];

export type SendSignal = (...signal: ControlSignal) => void;

export interface ControlsScript {
  configure(settings: ControlSettings): void;
  showMenu(items: PageMenuItem[], x: number, y: number): void;
}

export interface ControlSettings {
  os: PageBridge['os'];
  keys: MenuKeys;
  /** If true, the window's close button asks the shell first. */
  keepOpen: boolean;
}

export interface MenuKeys {
  /** Shortcuts that are forwarded to the main process. */
  shell: string[];
  /** Shortcuts of the menu that Chromium handles itself. */
  chromium: string[];
}

export interface PageMenuItem {
  label: string;
  enabled: boolean;
  separator: boolean;
}
