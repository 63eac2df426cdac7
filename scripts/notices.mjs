// The licence notices of the packages that ship with the program.
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { root } from './setup.mjs';

const readJson = (path) => JSON.parse(readFileSync(join(root, path), 'utf8'));

/** The folders of the packages under `dependencies`, and of those that they depend on. */
export function shippedPackages() {
  return Object.entries(readJson('package-lock.json').packages)
    .filter(([folder, { dev }]) => folder !== '' && !dev && existsSync(join(root, folder)))
    .map(([folder]) => folder);
}

function noticeOf(folder) {
  const { name, version, license } = readJson(`${folder}/package.json`);
  const texts = readdirSync(join(root, folder))
    .filter((file) => /^(licen[cs]e|copying|notice)/i.test(file))
    .map((file) => readFileSync(join(root, folder, file), 'utf8').trim());
  if (texts.length === 0) throw new Error(`${name} ships with the program but has no licence file.`);
  return [`${name} ${version} (${license})`, ...texts].join('\n\n');
}

export function licenceNotices() {
  const sections = ['Lumari includes the following packages.', ...shippedPackages().map(noticeOf)];
  return `${sections.join(`\n\n${'-'.repeat(80)}\n\n`)}\n`;
}
