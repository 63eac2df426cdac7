import { createHash } from 'node:crypto';
import { unescape as decodePercents } from 'node:querystring';
import { operation } from '../utils/operation.ts';
import { isString, nullable } from '../utils/validators.ts';
import type { Store } from './Store.ts';

const TIMEOUT_MS = 30_000;
/** Counted after decompression. */
const MAX_BYTES = 20 * 1024 * 1024;
/** Part of the digest, so that the stored events of an unchanged feed are parsed again by a newer parser. */
const PARSER_VERSION = 3;

export type DownloadFailure = 'badUrl' | 'unreachable' | 'timeout' | 'tooLarge' | 'denied' | 'notFound' | 'serverError';

/** `url` is the requested URL, normalised. `text` is null if the feed is unchanged: its digest is `knownDigest`. */
export type Download = { url: string; digest: string; text: string | null } | { failure: DownloadFailure };

class DownloadError extends Error {
  constructor(
    readonly failure: DownloadFailure,
    message: string,
  ) {
    super(message);
  }
}

/** Never rejects. A feed's URL may contain secrets, so only its host is logged, never fetch's error message. */
export async function downloadFeed(
  logger: Store['logger'],
  address: string,
  knownDigest: string | null,
  timeoutMs = TIMEOUT_MS,
): Promise<Download> {
  const url = parseFeedUrl(address);
  if (!url) return { failure: 'badUrl' };
  const signal = AbortSignal.timeout(timeoutMs);
  try {
    const text = await fetchText(url, signal);
    const digest = digestOf(text);
    logger.info('Downloaded a calendar from %s', url.host);
    return { url: url.href, digest, text: digest === knownDigest ? null : text };
  } catch (error) {
    const isOwn = error instanceof DownloadError;
    const failure = isOwn ? error.failure : signal.aborted ? 'timeout' : 'unreachable';
    const code = (error as { cause?: { code?: string } }).cause?.code;
    logger.warn('Downloading a calendar from %s failed: %s', url.host, isOwn ? error.message : (code ?? failure));
    return { failure };
  }
}

function parseFeedUrl(address: string): URL | null {
  // Assigning `protocol` can't turn a custom scheme into https.
  const text = address.trim().replace(/^webcal:/i, 'https:');
  return /^https?:/i.test(text) && URL.canParse(text) ? new URL(text) : null;
}

async function fetchText(url: URL, signal: AbortSignal): Promise<string> {
  const headers = new Headers({ Accept: 'text/calendar, */*;q=0.5' });
  // fetch refuses a URL with credentials. It drops this header when a redirect leads to another origin.
  if (url.username || url.password) {
    const credentials = Buffer.from(decodePercents(`${url.username}:${url.password}`));
    headers.set('Authorization', `Basic ${credentials.toString('base64')}`);
  }
  const response = await fetch(url.origin + url.pathname + url.search, { headers, signal });
  if (!response.ok) {
    await response.body?.cancel();
    throw new DownloadError(failureOfStatus(response.status), `status ${response.status}`);
  }
  const chunks: Uint8Array[] = [];
  let size = 0;
  for await (const chunk of response.body ?? []) {
    size += chunk.length;
    if (size > MAX_BYTES) throw new DownloadError('tooLarge', `more than ${MAX_BYTES} bytes`);
    chunks.push(chunk);
  }
  return decode(Buffer.concat(chunks), response.headers.get('Content-Type') ?? '');
}

function failureOfStatus(status: number): DownloadFailure {
  if (status === 401 || status === 403) return 'denied';
  return status === 404 || status === 410 ? 'notFound' : 'serverError';
}

/** A missing or unknown charset means UTF-8, the default of iCalendar. */
function decode(bytes: Uint8Array, contentType: string): string {
  try {
    return new TextDecoder(/;\s*charset="?([^\s";]+)/i.exec(contentType)?.[1]).decode(bytes);
  } catch {
    return new TextDecoder().decode(bytes);
  }
}

/** Hashes a feed without its DTSTAMP lines, which many servers set to the time of the download. */
const digestOf = (text: string): string =>
  createHash('sha256')
    .update(`${PARSER_VERSION} `)
    .update(text.replace(/^DTSTAMP:\w+/gm, ''))
    .digest('hex');

export const downloadOperations = {
  downloadFeed: operation([isString, nullable(isString)], (store: Store, url, knownDigest) =>
    downloadFeed(store.logger, url, knownDigest),
  ),
};
