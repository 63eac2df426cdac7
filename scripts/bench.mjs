// npm run bench [name …]: runs the benchmarks. Each prints its time next to a baseline from the same process.
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { ensurePackages, root, run } from './setup.mjs';

ensurePackages();
/**
 * A static import would be resolved before `ensurePackages` had a chance to install Vite.
 */
const { build } = await import('vite');
const wanted = process.argv.slice(2);
const known = readdirSync(join(root, 'bench'))
  .filter((file) => file.endsWith('.bench.ts'))
  .map((file) => file.slice(0, -'.bench.ts'.length));
/**
 * One unknown name stops the script before anything is built, even if the other names are valid.
 */
const unknown = wanted.find((name) => !known.includes(name));
if (unknown !== undefined) {
  console.error(`There is no benchmark "${unknown}". The benchmarks are: ${known.join(', ')}.`);
  process.exit(1);
}
const names = wanted.length === 0 ? known : wanted;
await build({
  root,
  configFile: false,
  logLevel: 'warn',
  build: {
    ssr: true,
    outDir: 'out/bench',
    emptyOutDir: true,
    rollupOptions: { input: Object.fromEntries(names.map((name) => [name, `bench/${name}.bench.ts`])) },
  },
});
// One process per benchmark, one after another. `run` exits on a failure, so the remaining
// benchmarks are then skipped.
for (const name of names) run(process.execPath, ['--expose-gc', `out/bench/${name}.js`]);
