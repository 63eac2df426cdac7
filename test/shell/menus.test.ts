/*
 * Starts the program on an in-memory desktop and checks the menus it builds and how windows react
 * to Ctrl+W and the close button. startProgram returns a handle whose desktop plays the user: it
 * presses shortcuts, picks menu items and clicks the tray, and then exposes the resulting window
 * states and exit code. Two tests build an App over a MemoryDesktop instead, because they need to
 * reach the updater or the tray object directly. Messages sent by a page take effect only after
 * settle, so those tests wait before they look.
 */
import { expect, test } from 'vitest';
import { App } from '../../shell/App.ts';
import type { UpdateState } from '../../shell/core/updater/stateType.ts';
import { checkForUpdates } from '../../shell/menus/menu-items.ts';
import type { MenuItem } from '../../shell/platform/DesktopPlatform.ts';
import { MemoryDesktop } from '../../shell/platform/memory/MemoryDesktop.ts';
import type { MemoryWindow } from '../../shell/platform/memory/MemoryWindow.ts';
import { settle, startProgram } from './program.ts';

/**
 * Reduces each item to one comparable value: its label, else its role, else '-' for a separator.
 */
const names = (items: MenuItem[]) => items.map(({ label, role, separator }) => label ?? role ?? (separator && '-'));

test('Linux has a single menu, for the shortcuts', async () => {
  const { desktop } = await startProgram();
  expect(names(desktop.applicationMenu)).toEqual(['Shortcut']);
  expect(names(desktop.applicationMenu[0].submenu ?? [])).toEqual([
    'Quit',
    'close',
    'resetZoom',
    'zoomIn',
    'zoomOut',
    'toggleFullScreen',
    'Inspect',
  ]);
});

test.each([
  ['darwin', false, ['Lumarilist', 'File', 'Edit', 'View', 'window', 'help'], 'Check for update'],
  ['darwin', true, ['Lumarilist', 'File', 'Edit', 'View', 'window', 'help'], '-'],
  ['win32', false, ['File', 'Edit', 'View', 'window', 'help'], undefined],
] as const)('%s has the usual menus (store build: %s)', async (os, storeBuild, menus, second) => {
  const { desktop } = await startProgram({ os, storeBuild });
  expect(names(desktop.applicationMenu)).toEqual(menus);
  // The win32 row has no second value, so this check is skipped there. On macOS, index 1 of the
  // first menu is the update item, or a separator in a store build.
  if (second) expect(names(desktop.applicationMenu[0].submenu ?? [])[1]).toBe(second);
});

test.each([
  ['checking for updates', 'Checking', false],
  ['available for download', 'Available for download', false],
  ['downloading', 'Downloading', false],
  ['downloaded', 'Relaunch', true],
  ['error', 'Check for update', true],
  [undefined, 'Check for update', true],
])('while the updater is in the state "%s" the menu offers "%s"', (state, label, enabled) => {
  const app = new App(new MemoryDesktop());
  // The stub holds nothing but a state, so checkForUpdates can rely on no other updater member
  // here. The undefined row keeps whatever the App constructor set.
  if (state) app.updater = { state: state as UpdateState } as App['updater'];
  expect(checkForUpdates(app)).toMatchObject({ label, enabled });
});

test('Ctrl+W hides the sign-in and the main window, and the tray brings them back', async () => {
  const program = await startProgram({ locale: 'en' });
  const { desktop } = program;
  const [open, quit] = desktop.tray?.menu ?? [];
  expect([open.label, quit.label]).toEqual(['Open Lumarilist', 'Quit Lumarilist']);
  const hideAndOpen = (window: MemoryWindow) => {
    // press takes no window argument, so the window under test must have the focus first.
    window.focus();
    desktop.press('Ctrl+W');
    expect(window.state).toBe('hidden');
    desktop.choose(open);
    expect(window.state).toBe('normal');
    expect(desktop.focused).toBe(window);
  };
  // The sign-in window has to be tried before signIn, which replaces it with the main window.
  hideAndOpen(program.window('login'));
  hideAndOpen(await program.signIn());
  expect(desktop.exitCode).toBeUndefined();
});

test('Ctrl+W closes any other window', async () => {
  const program = await startProgram();
  (await program.signIn()).page.tell('open-window', 'changelog');
  await settle();
  program.window('changelog').focus();
  program.desktop.press('Ctrl+W');
  expect(program.pages).toEqual(['main/index.html']);
});

test.each([
  ['login', 'with a tray icon', 'hides it', undefined],
  ['login', 'without a tray', 'quits', 0],
  ['main', 'with a tray icon', 'hides it', undefined],
  ['main', 'without a tray', 'quits', 0],
  ['main', 'after the panel has ended', 'quits', 0],
])("the %s window's close button, %s, %s, whatever else is open", async (page, tray, _, exitCode) => {
  const program = await startProgram({ tray: tray !== 'without a tray' });
  const { desktop } = program;
  const window = page === 'main' ? await program.signIn() : program.window(page);
  // An unresponsive window makes the program open a notice, which supplies the second open window
  // that the title speaks of.
  window.fail('unresponsive');
  await settle();
  expect(program.pages).toContain('notice/index.html');
  // In the "panel has ended" row the program starts with a tray whose icon then becomes invisible,
  // so closing must quit instead of hiding a window that nobody could bring back.
  if (desktop.tray) desktop.tray.visible = tray === 'with a tray icon';
  window.pressClose();
  await settle();
  expect(desktop.exitCode).toBe(exitCode);
  // After hiding, the pressed window is 'hidden' and the notice stays 'normal'. After quitting, no
  // window is left, not even the notice.
  expect(desktop.windows.map(({ state }) => state)).toEqual(exitCode === 0 ? [] : ['hidden', 'normal']);
});

test.each([
  ['an empty field', { editable: true, selectedText: '' }, ['剪切', '复制', '粘贴']],
  ['selected text', { editable: false, selectedText: 'Milk' }, ['复制']],
  ['anything else', { editable: false, selectedText: '' }, []],
])('the context menu for %s', async (_, target, labels) => {
  const program = await startProgram({ locale: 'zh-CN' });
  expect(names(program.window('login').rightClick(target))).toEqual(labels);
});

test('on macOS one right click on the tray shows its menu once, however often it was rebuilt', async () => {
  const app = new App(new MemoryDesktop({ os: 'darwin' }));
  await app.init();
  // If each rebuild added another right-click listener, the single click below would raise popUps
  // above 1.
  app.tray.updateMenuBar();
  app.tray.updateMenuBar();
  const { tray } = app.platform as MemoryDesktop;
  tray?.rightClick();
  expect(tray?.popUps).toBe(1);
});
