/*
 * Runs the feed downloader against servers started by serveFeed and checks the returned text or
 * failure kind together with what was logged. Most tests give serveFeed a request listener, build
 * a URL from the host or address it returns, and pass that to the download helper. The helper
 * merges the downloader's result with the collected log lines, so one assertion can cover both.
 */
import type { RequestListener } from 'node:http';
import { format } from 'node:util';
import { gzipSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { downloadFeed } from '../../../shell/store/downloadFeed.ts';
import { serveFeed } from '../../pages/main/FeedServer.ts';

async function download(url: string, timeoutMs?: number) {
  const lines: string[] = [];
  // Both log levels go to one array, formatted the way console.log does it, so the assertions see
  // the final text, including the details of any error object passed along.
  const write = (...args: unknown[]) => void lines.push(format(...args));
  return { ...(await downloadFeed({ info: write, warn: write }, url, null, timeoutMs)), log: lines.join('\n') };
}

const sending =
  (status: number, headers: Record<string, string> = {}, body?: Buffer): RequestListener =>
  (_, response) =>
    response.writeHead(status, headers).end(body);

// The stalled body never ends, so its row shortens the timeout to 100 ms. The oversized body is 20
// MiB plus one byte of zeros, which gzip shrinks to a small fraction, so only counting
// decompressed bytes can reveal its size.
test.each<[string, RequestListener, string, number?]>([
  ['status 401', sending(401), 'denied'],
  ['status 404', sending(404), 'notFound'],
  ['status 500', sending(500), 'serverError'],
  ['a redirect to a file', sending(302, { Location: 'file:///s3cret' }), 'unreachable'],
  ['a redirect to itself', sending(302, { Location: '/s3cret' }), 'unreachable'],
  ['a dropped connection', (_, response) => response.write('BEGIN', () => response.destroy()), 'unreachable'],
  ['a body that stalls', (_, response) => response.write('BEGIN'), 'timeout', 100],
  [
    'a body that is too large after decompression',
    sending(200, { 'Content-Encoding': 'gzip' }, gzipSync(Buffer.alloc(20 * 1024 * 1024 + 1))),
    'tooLarge',
  ],
])('%s fails, and the log names only the host', async (_, answer, failure, timeoutMs) => {
  const { host } = await serveFeed(answer);
  // The same marker stands in the password, the path and the query, so one pattern catches a leak
  // from any of them.
  const result = await download(`http://mei:s3cret@${host}/s3cret?s3cret`, timeoutMs);
  expect(result).toEqual({ failure, log: expect.stringContaining(host) });
  expect(result.log).not.toMatch(/s3cret|mei/);
});

test.each(['file:///etc/passwd', 'data:text/calendar,x', 'ftp://lumari.example/a.ics', 'holidays', 'http://'])(
  '%s is refused',
  async (url) => expect(await download(url)).toEqual({ failure: 'badUrl', log: '' }),
);

test('a webcal: URL is requested over HTTPS', async () => {
  // The server speaks plain HTTP, so a TLS handshake with it fails before any request is parsed,
  // which is why the count stays at 0.
  const server = await serveFeed('plain http');
  expect(await download(`WEBCAL://${server.host}/a.ics`)).toMatchObject({ log: expect.stringContaining('SSL') });
  expect(server.requestCount).toBe(0);
});

// The last two rows fall back to UTF-8: one has no charset, and its byte order mark must vanish
// from the text; the other names an unknown charset.
test.each([
  ['text/calendar; charset="GBK"', [0xb4, 0xba, 0xbd, 0xda], '春节'],
  ['text/calendar;charset=ISO-8859-1', [0x46, 0xea, 0x74, 0x65], 'Fête'],
  ['text/calendar', [0xef, 0xbb, 0xbf, 0xc3, 0xaa], 'ê'],
  ['text/calendar; charset=nonsense', [0xc3, 0xaa], 'ê'],
])('a body with the content type "%s" is decoded', async (type, bytes, text) => {
  const { url } = await serveFeed(sending(200, { 'Content-Type': type }, Buffer.from(bytes)));
  expect(await download(url)).toMatchObject({ text });
});

test('the query and the credentials of a URL are sent, but not to another origin after a redirect', async () => {
  const echo: RequestListener = ({ url, headers }, response) => response.end(`${url} ${headers.authorization}`);
  const other = await serveFeed(echo);
  // The password's %40 is decoded to @ before the pair is encoded for Basic authentication.
  expect(await download(`http://mei:p%40ss@${other.host}/?key=1`)).toMatchObject({
    text: `/?key=1 Basic ${btoa('mei:p@ss')}`,
  });
  const { host } = await serveFeed(sending(301, { Location: other.url }));
  // The second server is another origin, so its echo prints "undefined" for the missing
  // authorization header.
  expect(await download(`http://mei:p%40ss@${host}/?key=1`)).toMatchObject({ text: '/private/s3cret.ics undefined' });
});
