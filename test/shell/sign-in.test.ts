/*
 * Follows the main window while a sign-in window is open beside it, on the in-memory platform.
 * openBoth brings the program into that state, and the tests then leave the sign-in window, close
 * the main one or sign in to an account. They compare the open pages, the focus, the exit code and
 * whether reminders still work.
 */
import { expect, test } from 'vitest';
import type { MemoryWindow } from '../../shell/platform/memory/MemoryWindow.ts';
import { type Program, settle, startProgram } from './program.ts';

/**
 * Both paths are relative to the program folder, as Program.pages returns them.
 */
const LOGIN = 'login/userSignBuild.html';
const MAIN = 'main/index.html';

/** Starts the program without an account, and chooses "Sign in" in the main window. */
async function openBoth(settings: Parameters<typeof startProgram>[0] = {}) {
  const program = await startProgram(settings);
  // The first sign-in window has to be completed before the main window exists; the one returned
  // below is a second one.
  const main = await program.signIn();
  await chooseSignIn(main);
  return { program, desktop: program.desktop, main, login: program.window('login') };
}

async function chooseSignIn(main: MemoryWindow) {
  // The page sends the same message for "Sign in" as for signing out. Without an account it must
  // leave the main window open.
  main.page.tell('sign-out');
  await settle();
}

/** Whether the main page, which times the reminders, is still the one that was loaded first, and can show them. */
async function remindersWork(program: Program, main: MemoryWindow) {
  const { notifications } = program.desktop;
  // Counting from the current number lets a test call this more than once.
  const count = notifications.length;
  main.page.tell('show-notification', { body: 'Buy milk', tag: 'task-1' });
  await settle();
  return main.loads === 1 && notifications.length === count + 1;
}

test.each([
  ['its close button', true, (login: MemoryWindow) => login.pressClose()],
  ['its close button, without a tray', false, (login: MemoryWindow) => login.pressClose()],
  ['Ctrl+W', true, (login: MemoryWindow) => void login.desktop.press('Ctrl+W')],
  ['"Use without an account"', true, ({ page }: MemoryWindow) => page.tell('login-with-token', { mode: 'local' })],
])('without an account, reminders survive "Sign in" and leaving it by %s', async (_, tray, leave) => {
  const { program, desktop, main, login } = await openBoth({ tray });
  expect(desktop.focused).toBe(login);
  expect(await remindersWork(program, main)).toBe(true);
  leave(login);
  await settle();
  expect(program.pages).toEqual([MAIN]);
  expect(await remindersWork(program, main)).toBe(true);

  // The next look gets a new page.
  await chooseSignIn(main);
  expect(program.pages).toEqual([MAIN, LOGIN]);
  // A new start with the same data goes straight to the main window, so looking at the sign-in
  // page didn't undo the choice to work without an account.
  expect((await startProgram({ userDataFolder: desktop.userDataFolder })).pages).toEqual([MAIN]);
});

test.each(['hidden', 'minimized'] as const)('"Use without an account" brings a %s main window back', async (state) => {
  const { desktop, main, login } = await openBoth();
  main.state = state;
  login.page.tell('login-with-token', { mode: 'local' });
  await settle();
  expect([main.state, desktop.focused]).toEqual(['normal', main]);
});

test('a second "Sign in" shows the same window, and the tray and a second start the main window', async () => {
  const { program, desktop, main, login } = await openBoth();
  login.state = 'minimized';
  await chooseSignIn(main);
  expect(program.pages).toEqual([MAIN, LOGIN]);
  // One load means that the window was restored, not loaded again.
  expect([login.state, login.loads, desktop.focused]).toEqual(['normal', 1, login]);
  for (const bringBack of [() => desktop.tray?.click(), () => desktop.emit('second-instance')]) {
    // Hiding the window before each attempt makes both ways prove themselves separately.
    main.hide();
    bringBack();
    expect([main.state, desktop.focused]).toEqual(['normal', main]);
  }
});

// An undefined exit code means that the program still runs, with the main window hidden and the
// sign-in window visible. Quitting closes both.
test.each([
  ['with a tray icon hides it', true, undefined, ['hidden', 'normal']],
  ['without a tray quits', false, 0, []],
])("beside the sign-in window, the main window's close button %s", async (_, tray, exitCode, states) => {
  const { desktop, main } = await openBoth({ tray });
  main.pressClose();
  expect(desktop.exitCode).toBe(exitCode);
  expect(desktop.windows.map(({ state }) => state)).toEqual(states);
});

test('signing in to an account replaces the main window, whose old page can no longer change any tasks', async () => {
  // Without a tray, closing the main window quits the program. Replacing it must not, so the exit
  // code has to stay undefined below.
  const { program, desktop, main, login } = await openBoth({ tray: false });
  // This extra window must be gone after the sign-in too, since only the main page is expected
  // then.
  main.page.tell('open-window', 'changelog');
  await main.page.call('addTask', 1, { title: 'Mine' });
  login.page.tell('login-with-token', { mode: 'account', token: 's3cret', user: { username: 'ann', userId: '7' } });
  // There is no settle() before this call: the old page must lose access at once, not only when
  // its window has closed.
  await expect(main.page.call('addTask', 1, { title: 'Late' })).rejects.toThrow();
  await settle();
  expect(program.pages).toEqual([MAIN]);
  expect(desktop.exitCode).toBeUndefined();
  // The window is looked up again because `main` still refers to the old one.
  const { page } = program.window('main');
  expect(page.ask('get-main-info')).toMatchObject({ mode: 'account', user: { username: 'ann' } });
  // The task added without an account must not appear in the account's list.
  expect(await page.call('countTasksInList', 1)).toBe(0);
});
