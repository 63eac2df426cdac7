import { bin, ensurePackages, run } from './setup.mjs';

ensurePackages();
run(bin('tsc'), ['-p', 'common']);
run(bin('tsc'), ['-p', '.']);
run(bin('biome'), ['check', '--error-on-warnings', '.']);
