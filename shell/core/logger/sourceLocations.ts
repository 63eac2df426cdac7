import { readFileSync } from 'node:fs';
import { SourceMap } from 'node:module';
import { fileURLToPath, pathToFileURL } from 'node:url';

const LOCATION = /(file:\/\/\S{1,1000}?\.js):(\d+):(\d+)/g;

/**
 * Returns a function that replaces the locations in a stack trace, such as "file:///…/main.js:1:2345", with source
 * locations, such as "pages/main/host/zones.ts:12:5". It reads only the source maps in the program's folder.
 */
export function sourceLocator(programFolder: string): (text: string) => string {
  const folderUrl = `${pathToFileURL(programFolder).href}/`;
  const maps = new Map<string, SourceMap>();

  const mapOf = (script: string): SourceMap | undefined => {
    try {
      const { href } = new URL(`${script}.map`);
      if (href.startsWith(folderUrl) && !maps.has(href)) {
        maps.set(href, new SourceMap(JSON.parse(readFileSync(fileURLToPath(href), 'utf8'))));
      }
      return maps.get(href);
    } catch {
      // Without a readable map the location stays as it is.
      return undefined;
    }
  };

  return (text) =>
    text.replace(LOCATION, (location, script: string, line: string, column: string) => {
      // Stack traces count lines and columns from 1, source maps from 0.
      const entry = mapOf(script)?.findEntry(Number(line) - 1, Number(column) - 1);
      if (!entry || !('originalSource' in entry) || !entry.originalSource) return location;
      const file = entry.originalSource.replace(/^(\.\.\/)+/, '');
      return `${file}:${entry.originalLine + 1}:${entry.originalColumn + 1}`;
    });
}
