import { readSignInResult } from '../core/session.ts';
import type { Questions, ToShell } from '../messages.ts';
import { isRecord } from '../utils/isRecord.ts';
import type { WindowKind } from '../windows/openWindow.ts';

/** The windows that each message may come from. */
export const speakers: { readonly [message in keyof (Questions & ToShell)]: readonly WindowKind[] } = {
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

const isText = (value: unknown) => typeof value === 'string';
const isOneOf = (value: unknown, ...words: string[]) => words.some((word) => word === value);

/** Whether what came with a message has the form that its handler counts on. */
export const forms: { readonly [message in keyof ToShell]: (...values: unknown[]) => boolean } = {
  'login-with-token': (result) => readSignInResult(result) !== undefined,
  'set-matrix-rule': (rule) => isText(rule) || (typeof rule === 'object' && rule !== null),
  'upload-logs': (ticketId) => isText(ticketId) && /^[\w-]{1,64}$/.test(`${ticketId}`),
  'close-update-window': () => true,
  'cancel-update-window': (version) => version === undefined || isText(version),
  'choose-in-notice': (choice) => Number.isInteger(choice),
  'show-notification': (shown) => isRecord(shown) && isText(shown.body) && isText(shown.tag),
  'close-notification': isText,
  'write-log': (level, text) => isOneOf(level, 'info', 'warn', 'error') && isText(text),
  'open-window': (name) => isOneOf(name, 'changelog', 'matrix', 'ticket'),
  'sign-out': () => true,
};
