/*
 * Checks calls from a page to the main process, with a real `App` on a desktop in memory.
 * `startWithNotes` installs two small operations that work on an array of notes, and then opens
 * the sign-in window. The tests open the main window themselves, because calls from the sign-in
 * window are refused. The array shows afterwards whether a handler has run.
 */
import { expect, expectTypeOf, test, vi } from 'vitest';
import { App } from '../../shell/App.ts';
import { installCalls } from '../../shell/init/calls.ts';
import { MemoryDesktop } from '../../shell/platform/memory/MemoryDesktop.ts';
import { type ArgsOf, operation, type ResultOf, withContext } from '../../shell/utils/operation.ts';
import { isString } from '../../shell/utils/validators.ts';
import { openMainWindow } from '../../shell/windows/main.ts';
import { dataFolder, Program } from './program.ts';

const noteOperations = {
  add: operation([isString], async (notes: string[], note) => notes.push(note)),
  fail: operation([], () => {
    throw new Error('The disk is full.');
  }),
};

async function startWithNotes() {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  const desktop = new MemoryDesktop({ userDataFolder: dataFolder() });
  const app = new App(desktop);
  await app.init();
  const notes: string[] = [];
  const calls = withContext((_: App) => notes, noteOperations);
  // These two checks happen in the type checker and do nothing at run time. A caller sees neither
  // the `notes` context among the arguments nor the promise around the result.
  expectTypeOf<ArgsOf<typeof calls.add>>().toEqualTypeOf<[string]>();
  expectTypeOf<ResultOf<typeof calls.add>>().toEqualTypeOf<number>();
  installCalls(app, calls);
  await app.launchLogin();
  return { app, notes, program: new Program(desktop) };
}

test("a call resolves to the handler's result, or rejects with its message and is logged", async () => {
  const { app, notes, program } = await startWithNotes();
  await openMainWindow(app);
  const { page } = program.window('main');
  expect(await Promise.all([page.call('add', 'milk'), page.call('add', 'tea')])).toEqual([1, 2]);
  expect(notes).toEqual(['milk', 'tea']);
  await expect(page.call('fail')).rejects.toThrow('The disk is full.');
  expect(program.log().at(-1)).toMatch(/^The call "fail" failed: Error: The disk is full/);
});

test('a call from the wrong sender or with wrong arguments rejects without reaching the handler', async () => {
  const { app, notes, program } = await startWithNotes();
  await expect(program.window('login').page.call('add', 'milk')).rejects.toThrow('not allowed');
  await openMainWindow(app);
  const main = program.window('main');
  // From here on each call comes from the main window and departs from a valid one in a single
  // respect: the frame, the URL, the argument's type, the number of arguments or the name.
  await expect(main.callFrom({ topFrame: false }, 'add', 'milk')).rejects.toThrow('not allowed');
  await expect(main.callFrom({ url: 'https://lumari.example/' }, 'add', 'milk')).rejects.toThrow('not allowed');
  await expect(main.page.call('add', 7)).rejects.toThrow('invalid arguments');
  await expect(main.page.call('add', 'milk', 'tea')).rejects.toThrow('invalid arguments');
  // Objects inherit `constructor`, so a plain property lookup would find a function under this
  // name.
  await expect(main.page.call('constructor')).rejects.toThrow('no call named');
  expect(notes).toEqual([]);
});
