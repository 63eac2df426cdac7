/*
 * Runs the first ts block of README.md as a module and compares its single console.log call with
 * the JSON after the // on that line.
 */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { expect, test, vi } from 'vitest';

const root = join(import.meta.dirname, '../..');

test('the README’s lunar birthday example prints what its comment says', async () => {
  const [, example] = /```ts\n(.*?)```/s.exec(readFileSync(join(root, 'README.md'), 'utf8')) ?? [];
  const [, promised] = /console\.log.*\/\/ (.*)/.exec(example) ?? [];
  const file = join(root, 'out/readme-example.ts');
  mkdirSync(dirname(file), { recursive: true });
  // The copy sits one folder below the root, so its relative imports need '../'.
  writeFileSync(file, example.replaceAll("from './", "from '../"));
  const log = vi.spyOn(console, 'log').mockImplementation(() => {});
  await import(file);
  expect(log.mock.calls).toEqual([[JSON.parse(promised)]]);
});
