/*
 * Checks that the in-memory desktop follows the rules pages depend on: which questions a window
 * may ask, how messages travel in both directions, and when a menu shortcut fires. Each test
 * builds its own MemoryDesktop, so they share no state.
 */
import { expect, test } from 'vitest';
import { MemoryDesktop } from '../../../shell/platform/memory/MemoryDesktop.ts';

test("a page gets fresh answers on each load, and only for its window's questions", async () => {
  const desktop = new MemoryDesktop();
  let texts = 1;
  // The counter makes a stale answer visible: the first load must see 1, and the page after the
  // reload 2.
  desktop.answer('get-texts', () => ({ texts: texts++ }));
  const window = desktop.createWindow({ width: 400, height: 300, questions: ['get-texts', 'nobody-answers'] });
  await window.loadFile('login/index.html');
  expect(window.page.ask('get-texts')).toEqual({ texts: 1 });
  // A question that the window lists but nobody answers gives undefined; one that it doesn't list
  // throws.
  expect(window.page.ask('nobody-answers')).toBeUndefined();
  expect(() => window.page.ask('get-device-info')).toThrow();
  await window.reload();
  expect(window.page.ask('get-texts')).toEqual({ texts: 2 });
});

test('messages arrive intact and in order, including those sent before the page listens', async () => {
  const desktop = new MemoryDesktop();
  const received: unknown[] = [];
  desktop.receive('choose', (from, ...values) => received.push([from.topFrame, ...values]));
  const window = desktop.createWindow({ width: 400, height: 300 });
  await window.loadFile('update/index.html');
  window.send('set-text', { version: '2' }, undefined);
  // Both messages wait for the listener below. Their lengths differ on purpose: the first must
  // keep its trailing undefined.
  window.send('set-text', { version: '3' });
  window.page.on('set-text', (...values) => received.push(values));
  window.page.tell('choose', undefined, null, 'later');
  expect(received).toEqual([[{ version: '2' }, undefined], [{ version: '3' }], [true, undefined, null, 'later']]);
});

test('menu shortcuts match in any letter case and modifier order', () => {
  const desktop = new MemoryDesktop();
  const chosen: string[] = [];
  desktop.setApplicationMenu([
    {
      label: 'Shortcut',
      submenu: [
        { label: 'Inspect', keys: 'CmdOrCtrl+Shift+I', click: () => chosen.push('inspect') },
        { label: 'Off', keys: 'Ctrl+O', enabled: false, click: () => chosen.push('off') },
        { role: 'quit' },
      ],
    },
  ]);
  // The presses run from left to right, so quitting comes last. A disabled item reports false and
  // isn't clicked, and the "quit" role reacts to Ctrl+Q without declaring any keys.
  expect([desktop.press('shift+ctrl+i'), desktop.press('Ctrl+O'), desktop.press('Ctrl+Q')]).toEqual([
    true,
    false,
    true,
  ]);
  expect(chosen).toEqual(['inspect']);
  expect(desktop.exitCode).toBe(0);
});
