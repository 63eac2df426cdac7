import { readdirSync, readFileSync } from 'node:fs';
import { join, posix } from 'node:path';
import { expect, test } from 'vitest';
import * as common from '../../common/index.ts';

// The folders say what is public, so there is no list to maintain. A folder with an index.ts is a namespace. In its
// files, every exported class is public, and so is the export that is named after the file. To keep one private, move
// it into a subfolder without an index, or put the tag @internal into its doc comment.

const library = join(import.meta.dirname, '../../common');
const files = readdirSync(library, { recursive: true, encoding: 'utf8' })
  .map((file) => file.replaceAll('\\', '/'))
  .filter((file) => file.endsWith('.ts'));
const indexes = files.filter((file) => posix.basename(file) === 'index.ts');
const indexOf = (file: string) => posix.join(posix.dirname(file), 'index.ts');
const source = (file: string) => readFileSync(join(library, file), 'utf8');
const load = (file: string): Promise<Record<string, unknown>> => import(/* @vite-ignore */ join(library, file));

const DECLARATION = /^(\/\*\*(?:(?!\*\/).)*\*\/\n)?export (?:abstract )?(class|const|function|interface|type) (\w+)/gms;

function publicNamesIn(file: string): Set<string> {
  const names = [...source(file).matchAll(DECLARATION)]
    .filter(([, comment]) => !comment?.includes('@internal'))
    .filter(([, , kind, name]) => kind === 'class' || (/^[A-Z]/.test(name) && name === posix.basename(file, '.ts')))
    .map(([, , , name]) => name);
  return new Set(names);
}

/** Collects the members of a namespace, of its child namespaces, and the nested types of their classes. */
function collectMembers(namespace: object, members = new Set<unknown>()): Set<unknown> {
  for (const value of Object.values(namespace)) {
    members.add(value);
    if (value?.[Symbol.toStringTag] === 'Module') collectMembers(value, members);
    if (typeof value !== 'function') continue;
    for (const name of Object.getOwnPropertyNames(value)) if (/^[A-Z][a-z]/.test(name)) members.add(value[name]);
  }
  return members;
}

test('every namespace is at the path that its folder names, where the built pages look for it', async () => {
  const misplaced: string[] = [];
  for (const index of indexes) {
    const folders = index.split('/').slice(0, -1);
    const found = folders.reduce<unknown>((namespace, name) => Reflect.get(namespace ?? {}, name), common);
    if (found !== (await load(index))) misplaced.push(index);
  }
  expect(misplaced).toEqual([]);
});

test('every public type can be reached from common/index.ts', async () => {
  const reachable = collectMembers(common);
  const checked: string[] = [];
  const missing: string[] = [];
  for (const file of files.filter((file) => indexes.includes(indexOf(file)))) {
    const exported = await load(file);
    // Interfaces and type aliases don't exist at run time, so the index's source is searched for them.
    const index = source(indexOf(file));
    const exportsType = (name: string) =>
      new RegExp(`export (type )?(\\*|\\{[^}]*\\b${name}\\b[^}]*\\}) from '\\./${posix.basename(file)}'`).test(index);
    for (const name of publicNamesIn(file)) {
      checked.push(name);
      if (!(name in exported ? reachable.has(exported[name]) : exportsType(name))) missing.push(`${name} in ${file}`);
    }
  }
  expect(checked).toEqual(expect.arrayContaining(['PlainDate', 'ChronoElement', 'VEvent', 'Kind']));
  expect(missing).toEqual([]);
});
