// Pages don't bundle the shared library. It is loaded before them as the global `common`, and the build turns an import
// of a namespace's index into a path below that global. Biome keeps pages from importing other library files.
import { readFileSync } from 'node:fs';
import { join, posix } from 'node:path';
import { root } from './setup.mjs';

const { imports } = JSON.parse(readFileSync(join(root, 'package.json'), 'utf8'));

/** Resolves a package import such as "#task/index.ts" to its file; undefined for any other specifier. */
function fileOf(specifier) {
  const area = specifier.slice(0, specifier.indexOf('/') + 1);
  return imports[`${area}*`]?.replace('*', specifier.slice(area.length));
}

export const isLibraryIndex = (specifier) => /^\.\/common\/.*\/index\.ts$/.test(fileOf(specifier) ?? '');

/** "#task/util/index.ts" becomes "common.com.orvane.task.util". */
export const globalNameOf = (specifier) => posix.normalize(posix.dirname(fileOf(specifier))).replaceAll('/', '.');
