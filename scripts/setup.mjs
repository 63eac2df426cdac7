// Installs what a clean clone lacks. It runs before `npm ci`, so it may import only Node's built-in modules.
import { spawnSync } from 'node:child_process';
import { accessSync, constants, existsSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = fileURLToPath(new URL('..', import.meta.url));

const isRoot = process.getuid?.() === 0;

/** Runs a program with inherited stdio, and exits this process if it fails. */
export function run(program, args, options = {}) {
  const { status, error } = spawnSync(program, args, { cwd: root, stdio: 'inherit', ...options });
  if (error) console.error(error.message);
  if (status !== 0) process.exit(status ?? 1);
}

/** The path of an installed package's executable. */
export const bin = (name) => join(root, 'node_modules', '.bin', process.platform === 'win32' ? `${name}.cmd` : name);

export function ensurePackages() {
  // An administrator's own copy belongs to root.
  if (isRoot && process.env.SUDO_UID && statSync(root).uid !== 0) {
    console.error('Please run this again without sudo, so that the files it writes belong to you.');
    process.exit(1);
  }
  const [major, minor] = process.versions.node.split('.').map(Number);
  if (major < 20 || (major === 20 && minor < 19)) {
    console.error(`Lumari needs Node 20.19 or later; this is ${process.versions.node}.`);
    process.exit(1);
  }
  const lock = readFileSync(join(root, 'package-lock.json'), 'utf8');
  const stamp = join(root, 'node_modules', '.installed-lock');
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === lock) return;
  run('npm', ['ci', '--no-fund', '--no-audit'], { shell: process.platform === 'win32' });
  writeFileSync(stamp, lock);
}

function findProgram(names) {
  for (const folder of (process.env.PATH ?? '').split(delimiter)) {
    for (const name of names) {
      const path = join(folder, name);
      try {
        accessSync(path, constants.X_OK);
        return path;
      } catch {}
    }
  }
}

/** Finds a program, or installs its Debian package when running as root. Otherwise it exits with a message. */
function ensureDebianProgram(names, debianPackage, ...extraPackages) {
  const found = findProgram(names);
  if (found) return found;
  const aptGet = findProgram(['apt-get']);
  if (isRoot && aptGet) {
    // Without a network both commands fail, and the message below names the missing package.
    const options = { stdio: 'inherit', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } };
    spawnSync('apt-get', ['update', '-qq'], options);
    spawnSync('apt-get', ['install', '-y', '-qq', '--no-install-recommends', debianPackage, ...extraPackages], options);
    const installed = findProgram(names);
    if (installed) return installed;
  }
  const packages = [debianPackage, ...extraPackages].join(' ');
  console.error(`Lumari needs ${debianPackage}. Please install it and try again.`);
  // Ubuntu has apt-get too, but other packages.
  if (aptGet && !isRoot) console.error(`On Debian, the command is "sudo apt-get install ${packages}".`);
  process.exit(1);
}

const chromiumNames = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

export const findChromium = () => process.env.CHROMIUM_PATH || findProgram(chromiumNames);

export function ensureChromium() {
  // The language packs translate the words that Chromium puts into date fields and their pickers, such as "Clear".
  process.env.CHROMIUM_PATH ||= ensureDebianProgram(chromiumNames, 'chromium', 'chromium-l10n');
}

/** The tests open real windows, so without a display they need Xvfb. */
export function ensureDisplay() {
  if (process.platform === 'linux' && !process.env.DISPLAY) ensureDebianProgram(['Xvfb'], 'xvfb');
}
