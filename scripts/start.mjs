// npm start: opens the program.
import { ensureChromium, ensurePackages, run } from './setup.mjs';

ensureChromium();
ensurePackages();
run(process.execPath, ['scripts/build.mjs']);
// Imported rather than spawned, so that a signal to this process reaches the program.
await import('../out/bundler/index.js');
