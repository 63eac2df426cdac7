import { isOwnAddress, QeDeviceInfo, SiteStatus } from './site.ts';

type Report = (status: number | null, text: string | undefined, request: XMLHttpRequest) => void;

export interface RequestOptions {
  url: string;
  method?: string;
  headers?: Record<string, string>;
  body?: string | FormData;
  async?: boolean;
  /** Asks another site: some engines have an object of their own for that. */
  cors?: boolean;
  withCredentials?: boolean;
  timeout?: number;
}

/** Sends one request. `callback` hears of its end once, however many events tell of it. */
export function sendRequest(options: RequestOptions, callback: Report): XMLHttpRequest {
  const { url, body, method = body ? 'POST' : 'GET', async = true } = options;
  const request = createRequest(options.cors);
  let isDone = false;
  const report = (status: number | null, text?: string) => () => {
    if (isDone) return;
    isDone = true;
    const answer = request.status === 0 ? 'Error' : request.response || request.responseText || text;
    callback(request.status ?? status, answer, request);
  };
  const loaded = report(200);
  const failed = report(null, 'Error');
  request.onload = loaded;
  request.onreadystatechange = () => request.readyState === 4 && loaded();
  request.onerror = failed;
  request.ontimeout = report(null, 'Timeout');
  request.onabort = report(null, 'Abort');

  request.open(method, url, async);
  for (const setting of ['withCredentials', 'timeout'] as const) {
    if (options[setting] !== undefined) Object.assign(request, { [setting]: options[setting] });
  }
  // Names are equal in any letter case; the request object would send both values.
  const headers = new Headers(body ? { 'X-Requested-With': 'XMLHttpRequest' } : {});
  if (body && !(body instanceof FormData)) headers.set('Content-Type', 'application/json');
  for (const [name, value] of Object.entries(options.headers ?? {})) headers.set(name, value);
  for (const [name, value] of headers) request.setRequestHeader(name, value);
  try {
    request.send(body);
  } catch {
    // Only a request that the page waits for fails like this.
    failed();
  }
  return request;
}

function createRequest(cors = false): XMLHttpRequest {
  const { XDomainRequest } = window as { XDomainRequest?: typeof XMLHttpRequest };
  return cors && XDomainRequest && !navigator.userAgent.includes('MSIE 1')
    ? new XDomainRequest()
    : new XMLHttpRequest();
}

/** Headers carry ASCII only, and computers are named in every script. */
const toAsciiJson = (value: unknown): string =>
  JSON.stringify(value).replace(/[\u0080-\uffff]/g, (unit) => `\\u${unit.charCodeAt(0).toString(16).padStart(4, '0')}`);

/** Pages on file addresses have no cookies: there the token comes with the bridge. */
const guardToken = (): string =>
  SiteStatus.guardToken ?? /(?:^|; )_csrf_token=([^;]*)/.exec(document.cookie)?.[1] ?? '';

/** Posts JSON text. Only the product's own servers are told the guard token and the device. */
export function postRequest(
  url: string,
  body: string,
  callback: (text: string | undefined, status: number | null) => void,
  synchronous = false,
  extraHeaders: Record<string, string> = {},
  removedHeaders: readonly string[] = [],
): void {
  const headers: Record<string, string> = {
    ...(isOwnAddress(url) && { 'X-Csrftoken': guardToken(), 'X-Device': toAsciiJson(QeDeviceInfo) }),
    'Content-Type': 'application/json',
    ...extraHeaders,
  };
  for (const name of removedHeaders) delete headers[name];
  sendRequest({ url, method: 'POST', headers, body, async: !synchronous, withCredentials: true }, (status, text) =>
    callback(text, status),
  );
}

/** Asks how a pending verification is to be done. */
export function getMfaSetting(
  authId: string,
  callback: (text: string | undefined, status: number | null) => void,
): void {
  postRequest(`${SiteStatus.site}/sign/mfaSetting`, JSON.stringify({ authId }), callback);
}
