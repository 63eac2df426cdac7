import type { UpdateDesktopApi, UpdateText } from '../messages.ts';
import type { PageBridge } from '../platform/PageBridge.ts';
import { ask, on, tell } from './messages.ts';

declare const platform: PageBridge;

const desktopApi: UpdateDesktopApi = {
  onSetText(callback) {
    const hand = ({ texts, releaseVersion }: UpdateText) => callback({}, texts, releaseVersion);
    const text = ask('get-update-text');
    if (text) hand(text);
    on('set-update-text', hand);
  },
  closeUpdateWindow: () => tell('close-update-window'),
  cancelUpdateWindow: (skipVersion) => tell('cancel-update-window', skipVersion),
};
platform.publish('desktopApi', desktopApi);
