import type { App } from '../App.ts';

const TIMEOUT = 15_000;

/**
 * Asks one of the product's own servers. Only over https, and never led elsewhere by a redirect: requests carry the
 * session, the device and log files. Fails for any answer but a good one.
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
