import { mkdtempSync, readdirSync, rmSync } from 'node:fs';
import { join, relative } from 'node:path';
import { pathToFileURL } from 'node:url';
import { Worker } from 'node:worker_threads';
import { build } from 'vite';
import { afterAll, beforeAll, expect, test } from 'vitest';

const root = join(import.meta.dirname, '../..');
const files = readdirSync(join(root, 'common'), { recursive: true, encoding: 'utf8' }).filter(
  (file) => file.endsWith('.ts') && !file.endsWith('.d.ts'),
);
let folder: string;

beforeAll(async () => {
  folder = mkdtempSync(join(root, 'out-modules-'));
  await build({
    root,
    configFile: false,
    logLevel: 'warn',
    build: {
      outDir: folder,
      minify: false,
      lib: { entry: files.map((file) => join(root, 'common', file)), formats: ['es'] },
      rollupOptions: {
        output: { preserveModules: true, preserveModulesRoot: join(root, 'common'), entryFileNames: '[name].mjs' },
      },
    },
  });
}, 120_000);

afterAll(() => rmSync(folder, { recursive: true, force: true }));

/** A host may start with any of them, so no file may need another to be loaded before it. */
test('every file loads alone', async () => {
  const built = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter((file) => file.endsWith('.mjs'));
  expect(built.length).toBeGreaterThanOrEqual(files.length);
  const failures: string[] = [];
  const waiting = [...built];
  const loadNext = async (): Promise<void> => {
    const file = waiting.pop();
    if (!file) return;
    await new Promise<void>((done) => {
      const worker = new Worker(`import(${JSON.stringify(pathToFileURL(join(folder, file)).href)})`, { eval: true });
      worker.on('error', (error) => failures.push(`${relative(folder, file)}: ${error}`));
      worker.on('exit', () => done());
    });
    return loadNext();
  };
  await Promise.all(Array.from({ length: 8 }, loadNext));
  expect(failures).toEqual([]);
}, 120_000);
