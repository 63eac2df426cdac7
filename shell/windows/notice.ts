/*
 * Shows a message with one button per choice in a small window and runs the chosen callback. The
 * page receives only the labels, so a click comes back as an index, which `handleNoticeChoice`
 * passes to the handler stored for that window. Closing the window settles the promise, whether or
 * not a choice was made.
 */
import type { App } from '../App.ts';
import { pageFiles } from '../messages.ts';
import type { ShellWindow } from '../platform/DesktopPlatform.ts';
import { openWindow } from './openWindow.ts';

interface Choice {
  label: string;
  run: () => unknown;
}

const choiceHandlers = new WeakMap<ShellWindow, (choice: number) => void>();

/** Shows a notice in its own window. Resolves when the user has clicked a button or closed the window. */
export function showNotice(app: App, title: string, text: string, choices: Choice[]): Promise<void> {
  return new Promise((resolve) => {
    const window = openWindow(
      app,
      'notice',
      {
        title,
        width: 440,
        height: 240,
        resizable: false,
        bridge: 'bridges/notice-bridge.js',
        questions: ['get-notice'],
        show: true,
      },
      { 'get-notice': { lang: app.locale, title, text, buttons: choices.map(({ label }) => label) } },
    );
    choiceHandlers.set(window, (choice) => {
      window.close();
      // An index outside the list, such as 2 with two choices, closes the notice and runs nothing.
      choices[choice]?.run();
    });
    window.onNavigate((_, cancel) => cancel());
    window.onClosed(resolve);
    // Closing after a failed load lets the promise resolve, so a caller that awaits the notice
    // isn't stuck.
    window.loadFile(pageFiles.notice).catch((error) => {
      app.logger.warn(error);
      window.close();
    });
  });
}

export const handleNoticeChoice = (window: ShellWindow, choice: number): void => choiceHandlers.get(window)?.(choice);
