/*
 * Runs an HTTP server on a free local port that stores what it is sent and answers from a table.
 * Fill in responses before the page makes its requests, and read url only after start has
 * resolved, since the port isn't known earlier.
 */
import { createServer, type IncomingMessage } from 'node:http';
import type { AddressInfo } from 'node:net';
import { text } from 'node:stream/consumers';

interface Request {
  path: string;
  headers: IncomingMessage['headers'];
  body: unknown;
}

/** A local fake of the product's web site, which records the sign-in page's requests. */
export class SiteServer {
  /** The status and JSON body for each path. Any other path gets a 404. */
  responses: Record<string, [status: number, body: object]> = {};
  requests: Request[] = [];

  private readonly server = createServer(async (request, response) => {
    const { url: path = '', headers, method } = request;
    // Browsers refuse a wildcard origin for requests with credentials, so the caller's origin is
    // echoed.
    response.setHeader('Access-Control-Allow-Origin', headers.origin ?? '*');
    response.setHeader('Access-Control-Allow-Credentials', 'true');
    response.setHeader('Access-Control-Allow-Headers', 'content-type, x-csrftoken, x-device, x-requested-with');
    // Preflight requests end here and so don't show up in requests.
    if (method === 'OPTIONS') return response.end();
    // An empty body is recorded as null.
    this.requests.push({ path, headers, body: JSON.parse((await text(request)) || 'null') });
    const [status, body] = this.responses[path] ?? [404, {}];
    response.writeHead(status).end(JSON.stringify(body));
  });

  async start(): Promise<void> {
    await new Promise<void>((done) => this.server.listen(0, '127.0.0.1', done));
  }

  get url(): string {
    return `http://127.0.0.1:${(this.server.address() as AddressInfo).port}`;
  }

  stop(): void {
    // Connections kept alive would otherwise hold up the closing.
    this.server.closeAllConnections();
    this.server.close();
  }
}
