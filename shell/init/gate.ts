/*
 * Decides which window may send which message, and whether the message's arguments are usable.
 * installMessages looks up the message in allowedSenders, passes the entry to isAllowedSender, and
 * only then runs the matching validator; installCalls uses isAllowedSender with the main window
 * alone. Both tables are keyed by the message types, so a new message doesn't compile until it has
 * its entries here. Questions have no validator, because their handlers receive just the window.
 */
import type { App } from '../App.ts';
import { readSignInResult } from '../core/session.ts';
import type { Questions, ToShell } from '../messages.ts';
import type { Sender } from '../platform/DesktopPlatform.ts';
import { isRecord } from '../utils/isRecord.ts';
import { isString, oneOf } from '../utils/validators.ts';
import { isOwnPage, type WindowKind } from '../windows/openWindow.ts';

/** Whether the sender is the top frame of one of these kinds of window, showing its own page. Logs a refusal. */
export function isAllowedSender(app: App, name: string, from: Sender, kinds: readonly WindowKind[]): boolean {
  // A window that isn't registered in app.windows has no kind and is refused below.
  const kind = app.windows.get(from.window)?.kind;
  // All conditions must hold together. For example, "sign-out" from a login window fails at the
  // kind, since its entry lists only "main", and a message from an embedded frame fails at
  // topFrame even if the window is of the right kind.
  if (kind && kinds.includes(kind) && from.topFrame && isOwnPage(app, kind, from.url)) return true;
  app.logger.warn('"%s" is refused from %s', name, from.url);
  // The caller decides what a refusal means: installMessages drops the message or answers
  // undefined, while installCalls throws, so the page's call rejects.
  return false;
}

/** The kinds of window that may send each message. */
export const allowedSenders: { readonly [message in keyof (Questions & ToShell)]: readonly WindowKind[] } = {
  'get-title-bar-tooltip': ['login', 'main', 'changelog', 'matrix', 'ticket'],
  'get-device-info': ['login', 'ticket'],
  'prepare-login-info': ['login'],
  'get-main-info': ['main'],
  'get-notice': ['notice'],
  'get-update-text': ['update'],
  'get-double-click-action': ['login', 'main'],
  'login-with-token': ['login'],
  'set-matrix-rule': ['matrix'],
  'upload-logs': ['ticket'],
  'close-update-window': ['update'],
  'cancel-update-window': ['update'],
  'choose-in-notice': ['notice'],
  'show-notification': ['main'],
  'close-notification': ['main'],
  'write-log': ['main'],
  'open-window': ['main'],
  'sign-out': ['main'],
};

/** Checks each message's arguments before its handler runs. */
export const validators: { readonly [message in keyof ToShell]: (...values: unknown[]) => boolean } = {
  'login-with-token': (result) => readSignInResult(result) !== undefined,
  'set-matrix-rule': (rule) => isString(rule) || (typeof rule === 'object' && rule !== null),
  'upload-logs': (ticketId) => isString(ticketId) && /^[\w-]{1,64}$/.test(ticketId),
  'close-update-window': () => true,
  'cancel-update-window': (version) => version === undefined || isString(version),
  'choose-in-notice': (choice) => Number.isInteger(choice),
  'show-notification': (shown) => isRecord(shown) && isString(shown.body) && isString(shown.tag),
  'close-notification': isString,
  'write-log': (level, text) => oneOf('info', 'warn', 'error')(level) && isString(text),
  'open-window': oneOf('changelog', 'matrix', 'ticket'),
  'sign-out': () => true,
};
