// How the main page finds the shared library, which is loaded before it: under the global name "common".
import { existsSync, readFileSync } from 'node:fs';
import { basename, dirname, join } from 'node:path';
import { root } from './setup.mjs';

const { imports } = JSON.parse(readFileSync(join(root, 'package.json'), 'utf8'));

/** The file behind a package import, as in "#task/OVCalendar.ts". */
function fileOf(id) {
  const area = id.slice(0, id.indexOf('/') + 1);
  return area && imports[`${area}*`]?.replace('*', id.slice(area.length));
}

/** Whether the library offers what a file exports. The page has its own copy of anything else. */
export function inLibrary(id) {
  const file = fileOf(id);
  const index = file && join(root, dirname(file), 'index.ts');
  return Boolean(index) && existsSync(index) && readFileSync(index, 'utf8').includes(`'./${basename(file)}'`);
}

export const namespaceOf = (id) => dirname(fileOf(id)).slice(2).replaceAll('/', '.');
