// npm start: opens the program.
import { ensureChromium, ensurePackages, run } from './setup.mjs';

ensurePackages();
ensureChromium();
run(process.execPath, ['scripts/build.mjs']);
// In this process, so that whoever ends it ends the program.
await import('../out/bundler/index.js');
