// npm run build: builds the program into out/. Only targets whose sources changed are built, in parallel.
import { cpSync, existsSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { globalNameOf, isLibraryIndex } from './library.mjs';
import { licenceNotices, shippedPackages } from './notices.mjs';
import { ensurePackages, root } from './setup.mjs';

/** The shared library, as a classic script for pages on file: URLs and as an ES module for other hosts. */
const library = {
  name: 'common',
  build: {
    outDir: 'out/common',
    emptyOutDir: true,
    sourcemap: true,
    target: 'es2023',
    lib: {
      entry: 'common/index.ts',
      name: 'common',
      formats: ['iife', 'es'],
      fileName: (format) => (format === 'es' ? 'common.mjs' : 'common.js'),
    },
  },
};

/** The main process. The pages and assets are placed next to it. */
const program = {
  name: 'program',
  // SQLite loads its native binary from its own package folder.
  ssr: { noExternal: true, external: ['@photostructure/sqlite'] },
  build: {
    ssr: true,
    outDir: 'out/bundler',
    emptyOutDir: false,
    sourcemap: true,
    target: 'node20.19',
    rollupOptions: { input: { index: 'shell/index.ts' } },
  },
};

/** A classic script, because module scripts don't load from file: URLs. Its exports are assigned to `global`. */
const classicScript = (name, entry, outDir, global = 'page') => ({
  name,
  define: { 'process.env.NODE_ENV': '"production"' },
  build: {
    outDir,
    emptyOutDir: false,
    // The shell injects the bridges and the page script as text, so their locations can't be mapped.
    sourcemap: entry.startsWith('pages/'),
    target: 'es2023',
    lib: { entry, name: global, formats: ['iife'], fileName: () => `${basename(name)}.js` },
    rollupOptions: { external: isLibraryIndex, output: { globals: globalNameOf } },
  },
});

const filesIn = (folder) => (existsSync(join(root, folder)) ? readdirSync(join(root, folder)) : []);
const bridges = filesIn('shell/bridges')
  .filter((file) => file.endsWith('-bridge.ts'))
  .map((file) => classicScript(`bridges/${basename(file, '.ts')}`, `shell/bridges/${file}`, 'out/bundler/bridges'));

const pageScript = classicScript(
  'platform/page',
  'shell/platform/chromium/page/index.ts',
  'out/bundler/platform',
  'lumariPage',
);

const pages = [
  classicScript('login/login', 'pages/login/index.tsx', 'out/bundler/login'),
  classicScript('update/update', 'pages/update/update.ts', 'out/bundler/update'),
  classicScript('main/main', 'pages/main/index.tsx', 'out/bundler/main'),
];

/** A Node module that generates the pages' HTML. */
const documents = {
  name: 'documents',
  build: { ssr: true, outDir: 'out/pages', target: 'node20.19', rollupOptions: { input: 'pages/documents.ts' } },
};

const targets = [library, program, pageScript, ...bridges, ...pages, documents];

/** For each target, the modification times of the files that it was last built from. */
const recordFile = join(root, 'out', 'built.json');
const record = existsSync(recordFile) ? JSON.parse(readFileSync(recordFile, 'utf8')) : {};
const commonInputs = ['scripts/build.mjs', 'scripts/library.mjs', 'package-lock.json', 'package.json'];
const stamp = (files) =>
  Object.fromEntries(files.map((file) => [file, statSync(join(root, file), { throwIfNoEntry: false })?.mtimeMs ?? 0]));
const isCurrent = ({ name, build }) => {
  const built = record[name];
  if (!built || !existsSync(join(root, build.outDir))) return false;
  const now = stamp(Object.keys(built));
  return Object.entries(built).every(([file, time]) => now[file] === time);
};

const stale = targets.filter((target) => !isCurrent(target));
if (stale.length > 0) {
  ensurePackages();
  const { build } = await import('vite');
  const shipped = shippedPackages();
  const startTime = Date.now();
  await Promise.all(
    stale.map(async ({ name, ...config }) => {
      let files = [];
      const collectInputs = {
        name: 'collect-inputs',
        buildEnd() {
          const ids = [...this.getModuleIds()].filter((id) => id.startsWith(root));
          files = ids.filter((id) => !id.includes('/node_modules/'));
          const unlisted = ids.find(
            (id) => !files.includes(id) && !shipped.some((folder) => id.includes(`/${folder}/`)),
          );
          if (unlisted) this.error(`${unlisted} is bundled, so its package must be listed under "dependencies".`);
        },
      };
      await build({ root, configFile: false, logLevel: 'warn', plugins: [collectInputs], ...config });
      record[name] = stamp([...commonInputs, ...files.map((id) => id.slice(root.length).split('?')[0])]);
      // A file that was saved during the build may have been read before the change.
      if (Object.values(record[name]).some((time) => time > startTime)) delete record[name];
    }),
  );
  mkdirSync(join(root, 'out'), { recursive: true });
  writeFileSync(recordFile, JSON.stringify(record));
}

/** Files to copy unchanged, with their paths in out/bundler. */
const copies = {
  'shell/icons': 'icons',
  'out/common/common.js': 'repeat/common.js',
  'out/common/common.js.map': 'repeat/common.js.map',
  'pages/notice/index.html': 'notice/index.html',
  'node_modules/@fontsource-variable/inter/index.css': 'style/inter/index.css',
  'node_modules/@fontsource-variable/inter/LICENSE': 'style/inter/LICENSE',
};
const fontFolder = 'node_modules/@fontsource-variable/inter/files';
for (const file of filesIn(fontFolder)) {
  if (file.endsWith('-wght-normal.woff2')) copies[`${fontFolder}/${file}`] = `style/inter/files/${file}`;
}
for (const file of readdirSync(join(root, 'pages'), { recursive: true })) {
  if (/\.(css|png|webmanifest)$/.test(file)) copies[`pages/${file}`] = file;
}
for (const [from, to] of Object.entries(copies)) {
  cpSync(join(root, from), join(root, 'out/bundler', to), { recursive: true });
}
const generated = await import(pathToFileURL(join(root, 'out/pages/documents.js')));
for (const [file, text] of Object.entries(generated.documents)) writeFileSync(join(root, 'out/bundler', file), text);
writeFileSync(join(root, 'out/bundler/THIRD-PARTY-NOTICES.txt'), licenceNotices());
