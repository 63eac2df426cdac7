/*
 * Passes update texts to the page and the page's answer back to the shell.
 */
import type { UpdateDesktopApi, UpdateText } from '../messages.ts';
import type { PageBridge } from '../platform/PageBridge.ts';
import { ask, on, tell } from './messages.ts';

declare const platform: PageBridge;

const desktopApi: UpdateDesktopApi = {
  onSetText(callback) {
    const deliver = ({ texts, releaseVersion }: UpdateText) => callback({}, texts, releaseVersion);
    // Text that came with the page is delivered before `onSetText` returns; later texts arrive by
    // message.
    const text = ask('get-update-text');
    if (text) deliver(text);
    on('set-update-text', deliver);
  },
  closeUpdateWindow: () => tell('close-update-window'),
  cancelUpdateWindow: (skipVersion) => tell('cancel-update-window', skipVersion),
};
platform.publish('desktopApi', desktopApi);
