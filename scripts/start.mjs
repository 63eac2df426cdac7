import { ensureChromium, ensurePackages, run } from './setup.mjs';

ensurePackages();
ensureChromium();
run(process.execPath, ['scripts/build.mjs']);
console.log('Lumari has no window yet: the shared library is built, the desktop shell follows.');
