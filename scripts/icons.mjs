// node scripts/icons.mjs: renders all icon files from the SVG sprite. Run it after changing the sprite, and commit the
// results.
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { ensureChromium, ensurePackages, root } from './setup.mjs';

// Also sets `CHROMIUM_PATH`, which the launch below reads.
ensureChromium();
ensurePackages();
/**
 * Loaded dynamically, because the package may only just have been installed by the line above.
 */
const { chromium } = await import('playwright-core');

const sizes = [16, 24, 32, 48, 64, 128, 256];
/**
 * Sets no background, so `draw` keeps these images transparent and only the text colour changes.
 */
const onDark = 'color: #fff';
/**
 * Each entry is the output file, the sprite symbol, the width and height in pixels, and optional CSS for the text
 * colour.
 */
const icons = [
  ...sizes.map((size) => [`shell/icons/linux/${size}x${size}.png`, 'logo', size, size]),
  ['shell/icons/linux/tray.png', 'logo', 64, 64],
  ['shell/icons/mac/macTemplate.png', 'logo-plain', 16, 16],
  ['shell/icons/mac/macTemplate@2x.png', 'logo-plain', 32, 32],
  ['pages/update/logo.png', 'logo', 64, 64],
  ['pages/login/icons/192.png', 'logo', 192, 192],
  ['pages/login/icons/512.png', 'logo', 512, 512],
  ['pages/changelog/img/lumari-logo/logo.png', 'lumari-sign-logo', 123, 32],
  ['pages/changelog/img/lumari-logo/logo@2x.png', 'lumari-sign-logo', 246, 64],
  ['pages/changelog/img/lumari-logo/logo-dark.png', 'lumari-sign-logo', 123, 32, onDark],
  ['pages/changelog/img/lumari-logo/logo-dark@2x.png', 'lumari-sign-logo', 246, 64, onDark],
  ['pages/changelog/img/lumari-logo/icon.png', 'logo', 180, 180],
  ['pages/changelog/img/orv-logo/logo.png', 'orv-sign-logo', 131, 32],
  ['pages/changelog/img/orv-logo/logo@2x.png', 'orv-sign-logo', 262, 64],
  ['pages/changelog/img/orv-logo/logo-dark.png', 'orv-sign-logo', 131, 32, onDark],
  ['pages/changelog/img/orv-logo/logo-dark@2x.png', 'orv-sign-logo', 262, 64, onDark],
  ['pages/changelog/img/orv-logo/icon.png', 'orv-logo', 180, 180],
];

const sprite = readFileSync(join(root, 'pages/icons/sprite.svg'), 'utf8');
/**
 * Chromium refuses to run as root with its sandbox on, so it is turned off for user id 0. Windows
 * has no `getuid`; the comparison is then true and the sandbox stays on.
 */
const browser = await chromium.launch({
  executablePath: process.env.CHROMIUM_PATH,
  chromiumSandbox: process.getuid?.() !== 0,
});
const page = await browser.newPage();

/**
 * Renders one symbol on the shared page and returns the PNG as a buffer. Calls must not overlap,
 * because each one replaces the page's size and content.
 */
async function draw(symbol, width, height, colours = '') {
  await page.setViewportSize({ width, height });
  // The whole sprite is placed in the page so that `<use>` can find the symbol by its id. Its
  // class takes it out of the layout, which leaves the second SVG alone at the top left, filling
  // the viewport.
  await page.setContent(
    `<style>body { margin: 0; ${colours} } .sprite { position: absolute; width: 0; height: 0 }</style>
    ${sprite.replace('<svg', '<svg class="sprite"')}
    <svg width="${width}" height="${height}" style="display: block"><use href="#${symbol}"/></svg>`,
  );
  // The avatars' colours name a background, so they come out opaque; the other images keep
  // transparent surroundings.
  return page.screenshot({ omitBackground: !colours.includes('background') });
}

for (const [file, symbol, width, height, colour] of icons) {
  mkdirSync(dirname(join(root, file)), { recursive: true });
  writeFileSync(join(root, file), await draw(symbol, width, height, colour));
}

/**
 * Drawn before the browser closes, but kept in memory, since they are embedded in a source file.
 */
const light = await draw('avatar', 200, 200, 'background: #e4e8ef; color: #a3aebf');
const dark = await draw('avatar', 200, 200, 'background: #39404d; color: #747f92');
await browser.close();
// Overwrites the module completely, so changes to `getDefaultAvatarUrl` belong in this template.
writeFileSync(
  join(root, 'pages/main/assets/base64img.ts'),
  `// Made by scripts/icons.mjs.
const light =
  'data:image/png;base64,${light.toString('base64')}';
const dark =
  'data:image/png;base64,${dark.toString('base64')}';

/** The picture of somebody who has none. */
export default function getDefaultAvatarUrl(isDark: boolean): string {
  return isDark ? dark : light;
}
`,
);
