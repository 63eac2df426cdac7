// npm start: opens the program.
import { ensureChromium, ensurePackages, run } from './setup.mjs';

ensurePackages();
ensureChromium();
run(process.execPath, ['scripts/build.mjs']);
run(process.execPath, ['out/bundler/index.js']);
