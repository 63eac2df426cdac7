import type { App } from '../App.ts';

const TIMEOUT = 15_000;

/**
 * Sends a request to one of the product's own servers. Requires HTTPS and follows no redirects, because requests carry
 * the session token, the device record or log files. Throws unless the status is 2xx.
 */
export async function request(app: App, address: URL, options: RequestInit = {}): Promise<Response> {
  const what = `${options.method ?? 'GET'} ${address}`;
  try {
    if (address.protocol !== 'https:') throw new Error('Not an https address');
    const answer = await fetch(address, { ...options, redirect: 'error', signal: AbortSignal.timeout(TIMEOUT) });
    if (!answer.ok) throw new Error(`Status ${answer.status}`);
    app.httpClient.info('%s %s', what, answer.status);
    return answer;
  } catch (error) {
    app.httpClient.warn('%s failed: %s', what, error);
    throw error;
  }
}

export const postJson = (app: App, address: URL, body: unknown, headers: Record<string, string> = {}) =>
  request(app, address, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', ...headers },
    body: JSON.stringify(body),
  });
