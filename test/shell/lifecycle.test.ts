/*
 * Starts the whole shell on a desktop in memory and checks how it comes up, keeps running and
 * exits, including when a page hangs or crashes. The tests raise events on the fake desktop or its
 * windows, call `settle` where the reaction takes a while, and then read the windows, the exit
 * code and the log.
 */
import { expect, test, vi } from 'vitest';
import { MemoryDesktop } from '../../shell/platform/memory/MemoryDesktop.ts';
import { dataFolder, settle, startProgram } from './program.ts';

test('starting shows the sign-in page, allows autoplay and blocks network access', async () => {
  const { desktop, pages } = await startProgram();
  expect(pages).toEqual(['login/userSignBuild.html']);
  expect(desktop.windows[0].state).toBe('normal');
  // The resolver rule makes Chromium's lookup fail for every host name.
  expect(desktop.switches).toEqual(
    new Map([
      ['autoplay-policy', 'no-user-gesture-required'],
      ['host-resolver-rules', 'MAP * ~NOTFOUND'],
    ]),
  );
});

test('a second instance exits without opening a window', async () => {
  const { desktop } = await startProgram({ first: false });
  expect(desktop.windows).toEqual([]);
  expect(desktop.exitCode).toBe(0);
});

test.each(['hidden', 'minimized', 'normal'] as const)('a second start brings a %s window forward', async (state) => {
  const { desktop } = await startProgram();
  const [window] = desktop.windows;
  window.state = state;
  // Clears the focus left over from the start, so that the last check passes only if the event
  // itself focuses the window.
  desktop.focused = undefined;
  desktop.emit('second-instance');
  expect(window.state).toBe('normal');
  expect(desktop.focusedWindow()).toBe(window);
});

test('closing the last window quits the program', async () => {
  const program = await startProgram();
  program.desktop.windows[0].close();
  expect(program.desktop.exitCode).toBe(0);
  expect(program.log().slice(-4)).toEqual(['window-all-closed', 'before-quit', 'will-quit', 'quittttt']);
});

test('on macOS closing the last window exits without the quit events', async () => {
  const program = await startProgram({ os: 'darwin' });
  program.desktop.windows[0].close();
  expect(program.desktop.exitCode).toBe(0);
  expect(program.log().at(-1)).toBe('window-all-closed');
});

test('an uncaught exception is logged, and the program keeps running', async () => {
  // The handler is added to the real `process`, where the test runner may listen too. Comparing
  // the listeners before and after finds the new one. It is called directly, because a real
  // uncaught exception would also reach the runner and fail the run.
  const known = process.listeners('uncaughtException');
  const program = await startProgram();
  const [handler] = process.listeners('uncaughtException').filter((listener) => !known.includes(listener));
  handler(new Error('The handler is broken'), 'uncaughtException');
  expect(program.log().at(-1)).toMatch(/^uncaughtException: Error: The handler is broken/);
  expect(program.desktop.exitCode).toBeUndefined();
});

test('a failed start shows the error and exits, so that it does not block the next start', async () => {
  class BrokenDesktop extends MemoryDesktop {
    override createTray(): never {
      throw new Error('The tray is broken');
    }
  }
  const desktop = new BrokenDesktop({ userDataFolder: dataFolder(), locale: 'fr' });
  // Awaited only after the notice has been answered, since a start that waits for the answer would
  // otherwise block the test.
  const ended = startProgram(desktop);
  const notice = await vi.waitUntil(() => desktop.windows.find(({ url }) => url?.includes('/notice/')));
  // The label follows the desktop's `fr` locale, even though the start has failed.
  expect(notice.page.ask('get-notice')).toMatchObject({ text: 'The tray is broken', buttons: ['Fermer'] });
  notice.page.tell('choose-in-notice', 0);
  const program = await ended;
  expect(desktop.exitCode).toBe(1);
  expect(program.log()).toContain('The tray is broken');
});

test('a hung main page gets one notice each time it hangs, and can be reloaded', async () => {
  const program = await startProgram();
  const main = await program.signIn();
  // Two events during one hang, but only one notice in the list below.
  main.fail('unresponsive');
  main.fail('unresponsive');
  await settle();
  expect(program.pages).toEqual(['main/index.html', 'notice/index.html']);
  const notice = program.window('notice').page;
  expect(notice.ask('get-notice')).toMatchObject({ buttons: ['Reload', 'Waiting', 'Close'] });
  notice.tell('choose-in-notice', 0);
  await settle();
  // The count includes the first load, so 2 means one reload.
  expect(main.loads).toBe(2);
  expect(program.pages).toEqual(['main/index.html']);
  // Answering the notice ends the first hang, so the next event must open a new one.
  main.fail('unresponsive');
  await settle();
  expect(program.pages).toEqual(['main/index.html', 'notice/index.html']);
});

test('a crashed sign-in page gets a notice, and is reloaded and focused even when the notice is only dismissed', async () => {
  const program = await startProgram();
  const login = program.window('login');
  login.fail('crashed');
  await settle();
  expect(program.window('notice').page.ask('get-notice')).toMatchObject({ buttons: ['Reload', 'Close'] });
  // Without this, focus left from earlier could satisfy the last check.
  program.desktop.focused = undefined;
  // Closes the notice without choosing a button, so no `choose-in-notice` is sent by the test.
  program.window('notice').pressClose();
  await settle();
  expect(login.loads).toBe(2);
  expect(program.desktop.focused).toBe(login);
});
