import type { App } from '../App.ts';

const TIMEOUT_MS = 15_000;

/**
 * Sends a request to one of the product's own servers. Requires HTTPS and follows no redirects, because requests carry
 * the session token, the device record or log files. Throws unless the status is 2xx.
 */
export async function request(app: App, url: URL, options: RequestInit = {}): Promise<Response> {
  const description = `${options.method ?? 'GET'} ${url}`;
  try {
    if (url.protocol !== 'https:') throw new Error('Not an https address');
    const response = await fetch(url, { ...options, redirect: 'error', signal: AbortSignal.timeout(TIMEOUT_MS) });
    if (!response.ok) throw new Error(`Status ${response.status}`);
    app.httpClient.info('%s %s', description, response.status);
    return response;
  } catch (error) {
    app.httpClient.warn('%s failed: %s', description, error);
    throw error;
  }
}

export const postJson = (app: App, url: URL, body: unknown, headers: Record<string, string> = {}) =>
  request(app, url, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', ...headers },
    body: JSON.stringify(body),
  });
