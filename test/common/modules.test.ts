import { readdirSync, readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { join, relative } from 'node:path';
import { SourceTextModule } from 'node:vm';
import { transformWithOxc } from 'vite';
import { expect, test } from 'vitest';

const root = join(import.meta.dirname, '../..');

interface Source {
  code: string;
  /** The imported files, by specifier. */
  imports: Map<string, string>;
}

async function compile(file: string): Promise<[string, Source]> {
  const { code } = await transformWithOxc(readFileSync(file, 'utf8'), file);
  const { resolve } = createRequire(file);
  const { dependencySpecifiers } = new SourceTextModule(code);
  return [file, { code, imports: new Map(dependencySpecifiers.map((specifier) => [specifier, resolve(specifier)])) }];
}

/** The file and everything that it imports, directly or indirectly. */
function closureOf(file: string, sources: Map<string, Source>): Set<string> {
  const closure = new Set([file]);
  for (const next of closure) for (const imported of sources.get(next)?.imports.values() ?? []) closure.add(imported);
  return closure;
}

/**
 * Loads each file as an entry point, as a real ES module, and returns the errors. The entry point changes the order of
 * evaluation only within its own import cycle, so only that cycle is evaluated again; the files below it are reused.
 */
async function loadEach(sources: Map<string, Source>): Promise<string[]> {
  const closures = new Map([...sources.keys()].map((file) => [file, closureOf(file, sources)]));
  const loaded = new Map<string, SourceTextModule>();
  const errors: string[] = [];
  // Sorting by the size of the closure puts each file after everything below its cycle.
  for (const [entry, closure] of [...closures].sort(([, a], [, b]) => a.size - b.size)) {
    const cycle = new Map<string, SourceTextModule>();
    for (const file of closure) {
      if (!closures.get(file)?.has(entry)) continue;
      cycle.set(file, new SourceTextModule((sources.get(file) as Source).code, { identifier: file }));
    }
    // A cycle that fails from every entry point has been reported already.
    if ([...closure].some((file) => !cycle.has(file) && !loaded.has(file))) continue;
    try {
      const module = cycle.get(entry) as SourceTextModule;
      await module.link((specifier, { identifier }) => {
        const file = sources.get(identifier)?.imports.get(specifier) as string;
        return (cycle.get(file) ?? loaded.get(file)) as SourceTextModule;
      });
      await module.evaluate();
      for (const [file, evaluated] of cycle) loaded.set(file, evaluated);
    } catch (error) {
      errors.push(`${relative(root, entry)}: ${error}`);
    }
  }
  return errors;
}

test('every file of the library can be the first to be imported', async () => {
  const files = readdirSync(join(root, 'common'), { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.ts') && !file.endsWith('.d.ts'))
    .map((file) => join(root, 'common', file));
  expect(await loadEach(new Map(await Promise.all(files.map(compile))))).toEqual([]);
});

test('a base class that imports its subclass is reported', async () => {
  const [base, derived] = [join(root, 'Base'), join(root, 'Derived')];
  const sources = new Map([
    [base, { code: "import 'Derived'; export class Base {}", imports: new Map([['Derived', derived]]) }],
    [
      derived,
      { code: "import { Base } from 'Base'; class Derived extends Base {}", imports: new Map([['Base', base]]) },
    ],
  ]);
  expect(await loadEach(sources)).toEqual(["Base: ReferenceError: Cannot access 'Base' before initialization"]);
});
