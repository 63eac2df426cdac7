// npm run fix: formats the code, sorts the imports and applies Biome's safe lint fixes.
import { bin, ensurePackages, run } from './setup.mjs';

ensurePackages();
run(bin('biome'), ['check', '--write', '.']);
