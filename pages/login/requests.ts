import { isOwnUrl, QeDeviceInfo, SiteStatus } from './site.ts';

type Callback = (status: number | null, text: string | undefined, request: XMLHttpRequest) => void;

export interface RequestOptions {
  url: string;
  method?: string;
  headers?: Record<string, string>;
  body?: string | FormData;
  async?: boolean;
  /** Marks a cross-origin request, for which old browsers need XDomainRequest. */
  cors?: boolean;
  withCredentials?: boolean;
  timeout?: number;
}

/** Sends a request. `callback` is called exactly once, even if several events report the end. */
export function sendRequest(options: RequestOptions, callback: Callback): XMLHttpRequest {
  const { url, body, method = body ? 'POST' : 'GET', async = true } = options;
  const request = createRequest(options.cors);
  let isDone = false;
  const report = (status: number | null, text?: string) => () => {
    if (isDone) return;
    isDone = true;
    const response = request.status === 0 ? 'Error' : request.response || request.responseText || text;
    callback(request.status ?? status, response, request);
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
  // Header names are case-insensitive. `Headers` overwrites a duplicate, whereas XMLHttpRequest would send both values.
  const headers = new Headers(body ? { 'X-Requested-With': 'XMLHttpRequest' } : {});
  if (body && !(body instanceof FormData)) headers.set('Content-Type', 'application/json');
  for (const [name, value] of Object.entries(options.headers ?? {})) headers.set(name, value);
  for (const [name, value] of headers) request.setRequestHeader(name, value);
  try {
    request.send(body);
  } catch {
    // Only a synchronous request throws here.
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

/** Serialises a value as ASCII-only JSON for a header. A computer's name may contain any character. */
const toAsciiJson = (value: unknown): string =>
  JSON.stringify(value).replace(/[\u0080-\uffff]/g, (unit) => `\\u${unit.charCodeAt(0).toString(16).padStart(4, '0')}`);

/** Returns the CSRF token. A page on a file: URL has no cookies, and gets it from the bridge instead. */
const guardToken = (): string =>
  SiteStatus.guardToken ?? /(?:^|; )_csrf_token=([^;]*)/.exec(document.cookie)?.[1] ?? '';

/** Posts a JSON string. The CSRF token and the device record are sent only to the product's own servers. */
export function postRequest(
  url: string,
  body: string,
  callback: (text: string | undefined, status: number | null) => void,
  synchronous = false,
  extraHeaders: Record<string, string> = {},
  removedHeaders: readonly string[] = [],
): void {
  const headers: Record<string, string> = {
    ...(isOwnUrl(url) && { 'X-Csrftoken': guardToken(), 'X-Device': toAsciiJson(QeDeviceInfo) }),
    'Content-Type': 'application/json',
    ...extraHeaders,
  };
  for (const name of removedHeaders) delete headers[name];
  sendRequest({ url, method: 'POST', headers, body, async: !synchronous, withCredentials: true }, (status, text) =>
    callback(text, status),
  );
}

/** Fetches the settings of a pending verification. */
export function getMfaSetting(
  authId: string,
  callback: (text: string | undefined, status: number | null) => void,
): void {
  postRequest(`${SiteStatus.site}/sign/mfaSetting`, JSON.stringify({ authId }), callback);
}
