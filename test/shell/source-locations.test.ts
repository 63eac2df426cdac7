/*
 * Checks that positions in the minified library are translated to source lines in the web log. It
 * provokes an error in the built bundle, reports its stack through a page of the program, and
 * looks for the matching source position. The bundle must have been built beforehand.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { runInNewContext } from 'node:vm';
import { expect, test } from 'vitest';
import { dataFolder, startProgram } from './program.ts';

const root = join(import.meta.dirname, '../..');
const programFolder = join(root, 'out/bundler');

/** The stack trace of a real error in the minified library, as a page would report it. */
function libraryStack(): string {
  const script = join(programFolder, 'repeat/common.js');
  // The value of the last statement is the result of the script, so the catch block returns the
  // stack.
  const code = `${readFileSync(script, 'utf8')}
    try { common.com.orvane.task.CalendarWrapperUtils.now(); } catch (error) { error.stack; }`;
  // The file name makes the stack frames point to the script's URL.
  return runInNewContext(code, {}, pathToFileURL(script).href);
}

test('a page error is logged with the source line that threw it', async () => {
  const program = await startProgram({ programFolder, userDataFolder: dataFolder() });
  // This location leads out of the program folder, so the log must keep it unchanged.
  const outside = `${pathToFileURL(programFolder)}/../common/common.js:1:900`;
  (await program.signIn()).throwInPage(`${libraryStack()}\n    at ${outside}`);

  const source = 'common/com/orvane/task/CalendarWrapperUtils.ts';
  const lines = readFileSync(join(root, source), 'utf8').split('\n');
  // Lines in a stack trace count from 1, array indexes from 0.
  const line = lines.findIndex((text) => text.includes('throw new NullPointerException')) + 1;
  const [logged] = program.log('web/web.log');
  expect(logged).toContain(`${source}:${line}:`);
  expect(logged).toContain(outside);
});
