// npm run dev: runs the program, and rebuilds and restarts it whenever a source file changes.
import { spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { ensureChromium, ensurePackages, root } from './setup.mjs';

const POLL_INTERVAL_MS = 500;
const options = { cwd: root, stdio: 'inherit' };
/** Keeps code under development, such as a half-written migration, away from the developer's real tasks. */
const dataFolder = join(root, 'out', 'dev-data');

/** Polling, unlike a recursive fs.watch on Linux, keeps working when an editor saves by replacing the file. */
const snapshot = () =>
  ['common', 'pages', 'shell']
    .flatMap((folder) => readdirSync(join(root, folder), { recursive: true }).map((file) => join(root, folder, file)))
    .map((path) => `${path} ${statSync(path, { throwIfNoEntry: false })?.mtimeMs}`)
    .join('\n');

let program;

/** Waits for the exit, because a second instance would only bring the first one's window to the front. */
async function stopProgram() {
  if (program?.kill()) await once(program, 'exit');
}

let isStopping = false;
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => (isStopping = true));

ensureChromium();
ensurePackages();
for (let built; !isStopping; await setTimeout(POLL_INTERVAL_MS)) {
  const current = snapshot();
  if (current === built) continue;
  built = current;
  if (spawnSync(process.execPath, ['scripts/build.mjs'], options).status === 0) {
    await stopProgram();
    const env = { ...process.env, LUMARI_DEV_DATA_FOLDER: dataFolder };
    program = spawn(process.execPath, ['out/bundler/index.js'], { ...options, env });
    console.log(`Built and started, with the data in ${dataFolder}. Waiting for changes.`);
  } else {
    console.error('The build failed. Waiting for changes.');
  }
}
await stopProgram();
