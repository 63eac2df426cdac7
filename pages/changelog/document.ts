/*
 * Builds the English and Chinese release notes as two complete HTML strings while this module
 * loads. Style, font, release data and script are all placed inside the page, and a content policy
 * admits the inline style and script by their hashes. The page body starts with an empty wrapper,
 * which the inlined script fills from the data when the page opens.
 */
import { createHash } from 'node:crypto';
import fontUrl from '@fontsource-variable/inter/files/inter-latin-wght-normal.woff2?inline';
import { isRealHost, settings } from '../../shell/config/settings.ts';
import { pageFiles } from '../../shell/messages.ts';
import baseCss from '../style/base.css?raw';
import changelogCss from './changelog.css?raw';
import { releases as en } from './en.ts';
import type { Release } from './Release.ts';
import sections from './sections.js?raw';
import { releases as zh } from './zh.ts';

/**
 * The font is embedded as a data: URL, which is why the policy needs `font-src data:`. Both
 * editions share this string and so its hash.
 */
const style = `@font-face { font-family: "Inter Variable"; font-weight: 100 900; src: url("${fontUrl}"); } ${baseCss} ${changelogCss}`;

/**
 * The single quotes belong to the policy's syntax. A browser hashes the exact text between the
 * tags, so even one space added around `${style}` or `${script}` in the template would block that
 * element.
 */
const hash = (text: string) => `'sha256-${createHash('sha256').update(text).digest('base64')}'`;

interface Edition {
  lang: string;
  heading: string;
  product: string;
  /** The name of its image folder. */
  logo: string;
  /**
   * A host without its protocol, which `documentOf` puts in front.
   */
  site: string;
  description: string;
}

/** Builds the release notes as one HTML document, with everything inlined except the images. */
export function documentOf(releases: Release[], { lang, heading, product, logo, site, description }: Edition): string {
  // Escape "<", because "</script>" ends an inline script even inside a string.
  const data = JSON.stringify(releases).replaceAll('<', '\\u003c');
  // The data comes first because the section code reads `logArr` as soon as it runs. Joined into
  // one script, they need only one hash.
  const script = `const logArr = ${data};\n${sections}`;
  // Whatever isn't listed falls back to 'none', so a new kind of resource needs its own entry
  // here. Only single quotes are used, because the policy sits in a double-quoted attribute.
  const policy = `default-src 'none'; form-action 'none'; base-uri 'none'; img-src 'self'; font-src data:; style-src ${hash(style)}; script-src ${hash(script)}`;
  const images = `./img/${logo}`;
  const picture = `<picture>
    <source media="(prefers-color-scheme: dark)" srcset="${images}/logo-dark.png, ${images}/logo-dark@2x.png 2x">
    <img src="${images}/logo.png" srcset="${images}/logo@2x.png 2x" alt="${product}">
  </picture>`;
  // Throws if protocol and host don't form a valid base URL. The logo links here only if
  // `isRealHost` accepts the result; otherwise it is a plain picture.
  const home = new URL('/home', settings.protocol + site);
  // The edition's texts are inserted unescaped, so they must be valid as HTML and inside
  // double-quoted attributes.
  return `<!doctype html>
<html lang="${lang}">
  <head>
    <meta charset="utf-8">
    <meta http-equiv="Content-Security-Policy" content="${policy}">
    <meta name="viewport" content="width=device-width, initial-scale=1">
    <title>${heading}-${product}</title>
    <meta name="description" content="${description}">
    <link rel="icon" href="${images}/icon.png">
    <link rel="apple-touch-icon" href="${images}/icon.png">
    <style>${style}</style>
  </head>
  <body>
    <header>
      ${isRealHost(home) ? `<a href="${home}" title="${product}">${picture}</a>` : picture}
      <p class="page-title"></p>
    </header>
    <main>
      <h1>${heading}</h1>
      <div class="log-wrapper"></div>
    </main>
    <script>${script}</script>
  </body>
</html>
`;
}

/**
 * Keyed by output path, so that pages/documents.ts can spread the entries into its own map.
 */
export const changelogs = {
  [pageFiles.changelog.en]: documentOf(en, {
    lang: 'en',
    heading: 'Changelog',
    product: 'Orvane',
    logo: 'orv-logo',
    site: settings.brother_site_domain,
    description: 'What is new in Orvane on your desktop.',
  }),
  [pageFiles.changelog.zh]: documentOf(zh, {
    lang: 'zh-CN',
    heading: '更新日志',
    product: 'Lumarilist',
    logo: 'lumari-logo',
    site: settings.site_domain,
    description: 'Lumarilist 桌面版的最新变化。',
  }),
};
