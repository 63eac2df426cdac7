/*
 * Runs the program against a faked server, covering update checks, the CSRF token, one-time
 * sign-in codes, log uploads, matrix rules and pages of the site. startOnline replaces fetch,
 * points the configuration at .internal hosts and opens the sign-in window. It returns the usual
 * Program with the App attached, so a test can call the updater directly and still act through the
 * pages. Each test's respond function decides what the server says, and some also use it to record
 * or check requests.
 */
import { expect, test, vi } from 'vitest';
import { App } from '../../shell/App.ts';
import type { Questions, UpdateText } from '../../shell/messages.ts';
import { MemoryDesktop } from '../../shell/platform/memory/MemoryDesktop.ts';
import { dataFolder, Program, settle } from './program.ts';

/** Starts the program with real host names in its settings. `respond` supplies the response to every request. */
async function startOnline(respond: (url: URL, request: RequestInit) => unknown) {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  // The address is turned into a string first, so callers may pass a string or a URL object. The
  // fallback to an empty object lets respond destructure requests that have no options.
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (url, request) =>
    Response.json(respond(new URL(`${url}`), request ?? {})),
  );
  const desktop = new MemoryDesktop({ userDataFolder: dataFolder() });
  const app = new App(desktop);
  await app.init();
  // The hosts are set before launchLogin, so the sign-in window opens with them in place.
  app.config.site_domain = 'lumari.internal';
  app.config.api_domain = 'api.lumari.internal';
  app.config.support_api_domain = 'support.lumari.internal';
  app.config.updater.downloadUrl = 'https://lumari.internal/download/linux/';
  await app.launchLogin();
  await settle();
  return Object.assign(new Program(desktop), { app });
}

const texts = (program: Program) => {
  // satisfies makes the compiler check the question's name without changing its type; the answer
  // itself has to be cast.
  const answer = program.window('update').page.ask('get-update-text' satisfies keyof Questions);
  return (answer as UpdateText).texts;
};

test('a new version is announced, and a skipped one stays silent until a newer one appears', async () => {
  // The response function reads this variable at each request, so assigning to it later changes
  // what the server offers without a restart.
  let version = '8.0.11';
  const program = await startOnline(() => ({ version, notes: { en: '<b>Faster</b> lists' } }));
  const { app, desktop } = program;
  await app.updater?.startToCheck();
  await settle();
  expect(app.updater?.state).toBe('available for download');
  expect(texts(program)).toEqual({
    title: 'New Version Available',
    'content-title': "The version 8.0.11 for Lumarilist Linux is available, you're using version 8.0.10, update now?",
    'content-subtitle': '8.0.11 version includes:',
    'btn-cancel': 'Skip This Version',
    'btn-confirm': 'Download',
    content: '<b>Faster</b> lists',
    close: 'Close',
  });

  // The page names the version to skip. The next check gets 8.0.11 again and must not reopen the
  // window.
  program.window('update').page.tell('cancel-update-window', '8.0.11');
  await app.updater?.startToCheck();
  await settle();
  expect(program.pages).toEqual(['login/userSignBuild.html']);

  // A version with two parts must still rank above the skipped 8.0.11, since its second part is 1
  // against 0.
  version = '8.1';
  await app.updater?.startToCheck();
  await settle();
  await program.window('update').follow('file:///about/download');
  await settle();
  // Following the download link opens the browser and also closes the update window.
  expect(program.pages).toEqual(['login/userSignBuild.html']);
  expect(desktop.externalUrls).toEqual(['https://lumari.internal/about/download']);
});

test('an open update window receives the texts of a newer version', async () => {
  let version = '8.0.11';
  const program = await startOnline(() => ({ version }));
  await program.app.updater?.startToCheck();
  await settle();
  // Added after the first check, so the one expected call comes from 8.0.12.
  const listener = vi.fn();
  program.window('update').page.on('set-update-text', listener);
  version = '8.0.12';
  await program.app.updater?.startToCheck();
  // The sign-in window and the one update window: the second check reuses the latter.
  expect(program.desktop.windows).toHaveLength(2);
  expect(listener).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ releaseVersion: '8.0.12' }));
});

// The older version 8.0.9 shows that parts are compared as numbers. As text it would sort after
// 8.0.10, because "9" follows "1", and would be announced.
test.each([
  ['the running version', { version: '8.0.10' }, 'not available for download'],
  ['an older version', { version: '8.0.9' }, 'not available for download'],
  ['an invalid version', { version: 'soon' }, 'error'],
  ['null', null, 'error'],
])('no update is announced when the server returns %s', async (_, latest, state) => {
  const { app, pages } = await startOnline(() => latest);
  await app.updater?.startToCheck();
  expect(app.updater?.state).toBe(state);
  expect(pages).toEqual(['login/userSignBuild.html']);
});

test("the sign-in page gets the site's CSRF token, which it can't read itself", async () => {
  const program = await startOnline(() => ({}));
  program.desktop.cookies.set('https://lumari.internal _csrf_token', 'guard');
  const { page } = program.window('login');
  // The page was loaded before the cookie existed, so it has to load again to get the token.
  await program.window('login').reload();
  expect(page.ask('prepare-login-info')).toMatchObject({ SiteStatus: { hasServer: true, guardToken: 'guard' } });
});

test("the browser gets a one-time code for the product's site, and never the session's token", async () => {
  // These expectations run for every request, so the token may go to the API host and nowhere
  // else.
  const program = await startOnline((url, { headers }) => {
    expect(url.host).toBe('api.lumari.internal');
    expect(headers).toMatchObject({ Authorization: 'Bearer s3cret' });
    return { code: 'once' };
  });
  await program.signIn({ mode: 'account', token: 's3cret', user: {} });
  // The second address has the site's name in its path only. The host decides, so it is opened
  // unchanged and without a code.
  for (const url of ['https://lumari.internal/help?a=1', 'https://evil.internal/lumari.internal']) {
    await program.app.util.openWithAutoSign(url);
  }
  expect(program.desktop.externalUrls).toEqual([
    'https://lumari.internal/sign/code?code=once&dest=%2Fhelp%3Fa%3D1',
    'https://evil.internal/lumari.internal',
  ]);
  expect(JSON.stringify(program.log())).not.toMatch(/s3cret|once/);
});

test('the ticket window uploads the logs for a valid ticket id, and closes when it leaves the site', async () => {
  const uploads: [string, unknown][] = [];
  const program = await startOnline((url, { body }) => {
    uploads.push([url.href, (body as FormData).get('log')]);
    return {};
  });
  (await program.signIn()).page.tell('open-window', 'ticket');
  await settle();
  // The window is found by the bridge it was given, not by its page.
  const ticket = program.desktop.windows.find(({ options }) => options.bridge?.includes('ticket'));
  expect(ticket?.page.ask('get-device-info')).toEqual(program.app.deviceInfo);
  // Placed in the upload path, this id would climb out of /ticket/ and give /42/log. It must be
  // refused without blocking the valid id that follows.
  ticket?.page.tell('upload-logs', '../42', 'late');
  ticket?.page.tell('upload-logs', '42', 'late');
  // tell returns nothing to await, so the test polls until the upload has reached the fake server.
  await vi.waitUntil(() => uploads.length > 0);
  expect(uploads).toEqual([['https://support.lumari.internal/ticket/42/log', expect.any(Blob)]]);

  await ticket?.follow('https://evil.internal/');
  expect(ticket?.state).toBe('closed');
  expect(program.log()).toContain('new-window-will-navigate https://evil.internal/');
  expect(program.desktop.externalUrls).toEqual(['https://evil.internal/']);
});

test('a rule from the matrix window is stored and sent to the main page', async () => {
  const program = await startOnline(() => ({}));
  const main = await program.signIn();
  const listener = vi.fn();
  main.page.on('matrix-rule-changed', listener);
  main.page.tell('open-window', 'matrix');
  await settle();
  const matrix = program.desktop.windows.find(({ options }) => options.bridge?.includes('matrix'));
  matrix?.page.tell('set-matrix-rule', { and: [] });
  await settle();
  expect(listener).toHaveBeenCalledExactlyOnceWith({ and: [] });
  // After the reload the page asks again, and the answer must come from the stored rule, not from
  // the earlier message.
  await main.reload();
  expect(main.page.ask('get-main-info')).toMatchObject({ matrixRule: { and: [] } });
});

test('the main window navigates to a page of the site only if that page loads', async () => {
  const program = await startOnline(() => ({}));
  const window = await program.signIn();
  // A failed load must leave the main page in place. The same address is then followed again,
  // which shows that the failure doesn't block a later attempt.
  await window.followAndFail('https://lumari.internal/webapp');
  expect(program.pages).toEqual(['main/index.html']);
  await window.follow('https://lumari.internal/webapp');
  expect(window.url).toBe('https://lumari.internal/webapp');
});
