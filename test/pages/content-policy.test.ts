/*
 * Reads each built page from the out directory and checks two directives of its content security
 * policy.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { pageFiles } from '../../shell/messages.ts';

const { changelog, ...others } = pageFiles;

// The changelog entry is itself an object of files, so it is spread in beside the others.
test.each(Object.values({ ...changelog, ...others }))('%s loads nothing by default and submits no forms', (file) => {
  const html = readFileSync(join(import.meta.dirname, '../../out/bundler', file), 'utf8');
  const directives = /"Content-Security-Policy" content="([^"]*)"/.exec(html)?.[1].split('; ');
  expect(directives).toEqual(expect.arrayContaining(["default-src 'none'", "form-action 'none'"]));
});
