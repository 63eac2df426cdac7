/*
 * Runs a real `ChromiumDesktop` on the built program and checks it from both ends: pages report
 * back through bridge scripts, and a `SimulatedUser` clicks, types and inspects windows from
 * outside. One desktop serves the whole run. Its pages' `say` messages collect in the shared
 * `messages` array, which the tests poll with timeouts, since pages, shell and window manager work
 * at their own pace. Opening a page empties that array, and finishing a test closes its window and
 * waits until none is visible, so that tests can count messages and windows from zero. The test
 * that quits the desktop has to stay last.
 */
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { afterAll, beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { ChromiumDesktop } from '../../../shell/platform/chromium/ChromiumDesktop.ts';
import type { Sender, ShellWindow, WindowOptions } from '../../../shell/platform/DesktopPlatform.ts';
import { SimulatedUser } from './SimulatedUser.ts';

const built = join(import.meta.dirname, '../../../out/bundler');
const folder = mkdtempSync(join(tmpdir(), 'lumari-test-'));
const ended = vi.fn();
let user: SimulatedUser;
let desktop: ChromiumDesktop;

/** The arguments of each `say` message from the pages. */
const messages: unknown[][] = [];
/**
 * Filled together with `messages`, so equal indexes belong together after `openPage` has emptied
 * both. `showPage` and some tests empty only `messages`, and after that the indexes no longer
 * match.
 */
const senders: Sender[] = [];

beforeAll(async () => {
  // This has to be set before the desktop is created, so that it finds the temporary folder
  // instead of the developer's configuration.
  process.env.XDG_CONFIG_HOME = folder;
  user = await SimulatedUser.start();
  desktop = new ChromiumDesktop(built, ended);
  await desktop.ready();
  // Chromium exits with its last window, and one test really closes its own, so keep a spare one open.
  desktop.createWindow({ width: 100, height: 100 });
  // A single receiver serves all windows. The arguments of one `say` stay together as one entry:
  // `say('count', 1, [])` becomes `['count', 1, []]`, and `say()` becomes `[]`.
  desktop.receive('say', (from, ...values) => {
    senders.push(from);
    messages.push(values);
  });
});

afterAll(async () => {
  // After a full run the last test has already quit, so this is a second call, and `ended` still
  // remembers the first end. When only some tests are selected, this is the call that ends the
  // desktop.
  desktop.quit();
  await vi.waitFor(() => expect(ended).toHaveBeenCalledWith(0), timeout);
  user.stop();
  // The folder goes last, because the desktop may use its files until it has ended.
  rmSync(folder, { recursive: true, force: true });
});

/**
 * Numbers the files across all extensions, so no name is used twice. The shared bridge below
 * becomes `1.js`, and the first test then writes `2.js` and `3.html`.
 */
let count = 0;
/** Writes a new temporary file and returns its path. */
function writeFile(text: string, extension = 'html'): string {
  const path = join(folder, `${++count}.${extension}`);
  writeFileSync(path, text);
  return path;
}

/**
 * The default bridge of `openPage`. It gives pages `say` and `call` as globals. `echo` makes a
 * round trip from the shell to the page and back, by which a test can tell that the page has
 * handled what was sent before.
 */
const bridge = writeFile(
  `platform.publish('say', (...values) => platform.tell('say', ...values));
  platform.publish('call', platform.call);
  platform.on('echo', () => platform.tell('say', 'echo'));`,
  'js',
);

const timeout = { timeout: 10_000 };
/** A page script that reports when the context menu appears. Keys pressed earlier would go to the page. */
const reportMenuScript = `new MutationObserver(() => document.querySelector('[role=menu]') && say('menu'))
  .observe(document.documentElement, { childList: true, subtree: true });`;
/**
 * Looks for an entry with exactly these arguments anywhere in `messages`. An older equal entry
 * also satisfies it, so a test that waits for the same message twice must empty the array in
 * between.
 */
const waitForMessage = (...expected: unknown[]) => vi.waitFor(() => expect(messages).toContainEqual(expected), timeout);
const waitForWindows = (count: number) =>
  vi.waitUntil(async () => {
    const visible = await user.windows();
    // Returns the windows themselves once their number is right. An empty array is truthy, so
    // waiting for 0 windows ends too.
    return visible.length === count && visible;
  }, timeout);

async function openPage(
  html: string,
  options: Partial<WindowOptions> = {},
  prepare: (window: ShellWindow) => void = () => {},
) {
  // Emptied before the window exists, so nothing that the new page says can be lost.
  messages.length = senders.length = 0;
  const window = desktop.createWindow({ width: 600, height: 400, bridge, ...options });
  // Registered before loading, so the window is also closed when the load fails. Waiting for 0
  // windows keeps this one out of the next test's count; the spare window is never shown and
  // doesn't matter.
  onTestFinished(async () => {
    window.close();
    await waitForWindows(0);
  });
  // Listeners for things that happen during the first load, such as script errors, must be
  // attached between creating the window and loading the page.
  prepare(window);
  const path = writeFile(`<!doctype html><meta charset="utf-8">${html}`);
  await window.loadFile(path);
  return { window, url: pathToFileURL(path).href };
}

/** Opens a visible window and waits for its first paint. Chromium ignores clicks until then. */
async function showPage(html: string) {
  // The callback of the second animation frame runs only after the first frame has been processed,
  // so "drawn" isn't reported before the page had a chance to paint.
  const drawn = '<script>requestAnimationFrame(() => requestAnimationFrame(() => say("drawn")))</script>';
  const { window } = await openPage(html + drawn, { show: true });
  await waitForMessage('drawn');
  // Drops "drawn" and whatever the page said while loading, so a test starts with an empty list.
  messages.length = 0;
  return { window, visible: (await waitForWindows(1))[0] };
}

/** Clicks into the window. On a busy machine the page may be visible before it accepts input, so this retries. */
const clickUntil = (button: number, check: () => void) => {
  // One attempt clicks once and gives the check 4 seconds. If that fails, the outer wait clicks
  // again, until its 10 seconds are over. The point (640, 450) is the middle of the 1280 × 900
  // screen and so of a centred window.
  const click = () => {
    user.click(640, 450, button);
    return vi.waitFor(check, { timeout: 4000 });
  };
  return vi.waitFor(click, timeout);
};

test('a page has its bridge and fresh answers before its own scripts, also when it reloads itself', async () => {
  let asked = 0;
  // Each load of the page asks once, so the count tells the loads apart: 1 for the first, 2 after
  // the page reloads itself, 3 after the shell reloads it.
  desktop.answer('get-count', () => ({ count: ++asked }));
  const askingBridge = `
    platform.publish('count', platform.ask('get-count').count);
    platform.publish('reload', () => location.reload());
    platform.publish('say', (...values) => platform.tell('say', ...values));
    platform.on('early', (...values) => platform.tell('say', ...values));`;
  // The page reads `count` at once, so the answer must be there before its first script. The list
  // of matching global names has to be empty: the platform's signal functions mustn't be visible
  // to the page.
  const page = `<script>
    say('count', count, Object.getOwnPropertyNames(window).filter((name) => /^lumari.*Signal$/.test(name)));
    if (count === 1) reload();
  </script>`;
  // Not awaited yet, so that another window is created and closed while this one is still opening.
  // Neither may disturb the other.
  const opening = openPage(page, { bridge: writeFile(askingBridge, 'js'), questions: ['get-count'] });
  desktop.createWindow({ width: 10, height: 10 }).close();
  const { window, url } = await opening;
  // The page reloads itself right after its first load, so this message may meet the reload and
  // must arrive nevertheless. `undefined` and a nested `null` have to survive the transfer.
  window.send('early', undefined, { n: null });
  await waitForMessage('count', 1, []);
  await waitForMessage('count', 2, []);
  await waitForMessage(undefined, { n: null });
  expect(senders[0]).toEqual({ window, url, topFrame: true });
  await window.reload();
  await waitForMessage('count', 3, []);
});

test('every call settles: with its result, or with the reason for its failure', async () => {
  // `echo` returns its argument, `fail` rejects, and `bigint` succeeds with a value that JSON
  // can't express. No handler is registered for `unknown`.
  desktop.handle('echo', (_, value) => value);
  desktop.handle('fail', () => Promise.reject(new Error('The disk is full.')));
  desktop.handle('bigint', () => 1n);
  // `large` has 100 × 20,000 = 2 million characters, among them a quote, a non-ASCII character,
  // half of a surrogate pair and a null character. The page compares the echo itself and reports
  // only `true`. Each failure is turned into its message, so `Promise.all` waits for every call
  // and keeps their order.
  await openPage(`<script>
    const large = '"任\\ud800\\0'.padEnd(100, 'x').repeat(20_000);
    const calls = [
      call('echo', { a: [null] }),
      call('echo'),
      call('echo', large).then((echoed) => echoed === large),
      call('echo', 1n),
      ...['fail', 'bigint', 'unknown'].map((name) => call(name)),
    ];
    Promise.all(calls.map((result) => result.catch((error) => error.message))).then((results) => say(...results));
  </script>`);
  // Expected twice: `call('echo', 1n)` fails on its argument, and `call('bigint')` on its result.
  const unserializable = expect.stringContaining('BigInt');
  await waitForMessage(
    { a: [null] },
    undefined,
    true,
    unserializable,
    'The disk is full.',
    unserializable,
    'There is no call named "unknown".',
  );
});

test("a reloaded page doesn't get the reply to its predecessor's call", async () => {
  const replies: ((value: string) => void)[] = [];
  // Keeps each call open and stores its `reply` function. The page calls once per load, so
  // `replies[0]` belongs to the page before the reload and `replies[1]` to the one after it.
  desktop.handle('wait', () => new Promise((reply) => replies.push(reply)));
  const { window } = await openPage("<script>call('wait').then(say)</script>");
  await window.reload();
  await vi.waitFor(() => expect(replies).toHaveLength(2), timeout);
  // The old reply goes first. If it reached the new page, "old" would be in the list before "new"
  // arrives, and the exact comparison below would fail.
  replies[0]('old');
  replies[1]('new');
  await waitForMessage('new');
  expect(messages).toEqual([['new']]);
});

test('frames inside a page get no bridge', async () => {
  // The frame can't use `say` itself, so it posts its findings to the outer page, which passes
  // them on. `typeof` gives "undefined" for a name that doesn't exist, instead of throwing.
  const frame = `data:text/html,<script>parent.postMessage([typeof say, typeof lumariRelaySignal, typeof lumariControlSignal], '*')</script>`;
  await openPage(`<script>onmessage = ({ data }) => say(...data)</script><iframe src="${frame}"></iframe>`);
  await waitForMessage('undefined', 'undefined', 'undefined');
});

test('the shell sees every navigation, redirect and new window, and can cancel navigations', async () => {
  const server = createServer((request, response) => {
    if (request.url === '/old') response.writeHead(302, { location: '/new' });
    response.end();
  }).listen();
  onTestFinished(() => void server.close());
  const site = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  // Pairs of a link and the step it must cause. The fourth link closes its `href` early and so
  // adds a `target` attribute, which makes it open a new window. The link to the server comes
  // last, because it is the only one that really leaves the page.
  const links = [
    ['/about/download?x#y', 'to file:///about/download?x#y'],
    ['mailto:a@b.example', 'to mailto:a@b.example'],
    ['about:blank', 'to about:blank'],
    ['https://c.example/" target="_blank', 'opens https://c.example/'],
    ['https://c.example/', 'to https://c.example/'],
    [`${site}/old`, `on to ${site}/new`],
  ];
  const clickingBridge = "platform.on('follow', (link) => document.links[link].click());";
  const { window } = await openPage(links.map(([link]) => `<a href="${link}">link</a>`).join(''), {
    bridge: writeFile(clickingBridge, 'js'),
  });
  const steps: string[] = [];
  window.onNavigate((target, cancel) => {
    steps.push(`to ${target}`);
    // A cancelled navigation leaves the page in place, so its bridge can still follow the next
    // link.
    if (!target.startsWith(site)) cancel();
  });
  window.onRedirect((target) => steps.push(`on to ${target}`));
  window.onOpenWindow((target) => steps.push(`opens ${target}`));
  for (const [index, [, step]] of links.entries()) {
    window.send('follow', index);
    await vi.waitFor(() => expect(steps).toContain(step), timeout);
  }
  // Six links cause seven steps, because the last one is reported twice: first as a navigation to
  // `/old`, then as a redirect to `/new`. A duplicate report of any other link would make the list
  // longer.
  expect(steps).toHaveLength(links.length + 1);
});

test("a failed load can leave the page as it is, instead of showing Chromium's error page", async () => {
  // `/missing` is answered with a 404 without content; for other paths the connection is cut
  // without an answer.
  const server = createServer((request, response) => {
    if (request.url === '/missing') response.writeHead(404).end();
    else request.destroy();
  }).listen();
  onTestFinished(() => void server.close());
  const site = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  // `failures` lives in the page, so it reaches 1, 2 and 3 only if the same page survives all
  // three failed loads. A replaced page would start again at 1.
  const script = `platform.on('go', (url) => location.assign(url));
    let failures = 0;
    platform.on('failed', (url) => platform.tell('say', url, ++failures));`;
  const { window } = await openPage('', { bridge: writeFile(script, 'js') });
  // Cancelling comes first, since the page has to stay to receive the message about the failure.
  window.onLoadFailure((target, _, cancel) => {
    cancel();
    window.send('failed', target);
  });
  // The third URL speaks HTTPS to a server that knows only HTTP, so the connection itself fails.
  // The slash is appended because the URL is reported in its normalised form, and the comparison
  // is exact.
  for (const [index, url] of [
    `${site}/missing`,
    `${site}/broken`,
    site.replace('http', 'https').concat('/'),
  ].entries()) {
    window.send('go', url);
    await waitForMessage(url, index + 1);
  }
});

test("a page's scripts can't fake input or forge the platform's signals", async () => {
  // One mock serves as the shortcut, the menu item and the listener for new windows, so a single
  // assertion at the end covers them all.
  const onAction = vi.fn();
  desktop.setApplicationMenu([{ label: 'Shortcut', submenu: [{ label: 'x', keys: 'Ctrl+E', click: onAction }] }]);
  // The page waits until a real menu is added to the document and then dispatches its own mouse
  // and key events at it. After that it replaces `JSON.stringify`, so that whatever the platform
  // serialises through it would become a forged signal; `say()` and the focus event give it
  // occasions to do so. The original function is put back before "done", which would otherwise not
  // arrive as such.
  const { window } = await showPage(`<a href="https://c.example/">link</a><script>
    const fire = (target, Event, type, init) =>
      target.dispatchEvent(new Event(type, { bubbles: true, cancelable: true, ...init }));
    const press = (key, init) => fire(document.body, KeyboardEvent, 'keydown', { key, ...init });
    // Attacks while a real menu is open.
    new MutationObserver(() => {
      const menu = document.querySelector('[role=menu]');
      if (!menu) return;
      const { x, y } = menu.getBoundingClientRect();
      fire(menu, MouseEvent, 'mousemove', { clientX: x + 20, clientY: y + 15 });
      fire(menu, MouseEvent, 'mouseup');
      press('ArrowDown');
      press('Enter');
      press('e', { ctrlKey: true });
      fire(document.body, MouseEvent, 'contextmenu');
      fire(document.links[0], MouseEvent, 'click', { ctrlKey: true });
      const { stringify } = JSON;
      for (const forged of ['["open","https://c.example/"]', '["choice",0]', '["keys","Ctrl+E"]', '{']) {
        JSON.stringify = () => forged;
        say();
        dispatchEvent(new Event('focus'));
      }
      JSON.stringify = stringify;
      say('done');
    }).observe(document.documentElement, { childList: true });
  </script>`);
  const buildMenu = vi.fn(() => [{ label: 'Paste', click: onAction }]);
  window.onTextMenu(buildMenu);
  window.onOpenWindow(onAction);
  await clickUntil(3, () => expect(messages).toContainEqual(['done']));
  // Only the real right click may ask for a menu. The `contextmenu` event that the page dispatched
  // must not count as a second one.
  expect(buildMenu).toHaveBeenCalledOnce();
  expect(onAction).not.toHaveBeenCalled();
});

test('a middle click on a link is reported to the shell', async () => {
  // The link covers the whole page, so a click in the middle surely hits it.
  const { window } = await showPage('<a href="https://c.example/" style="position: fixed; inset: 0">link</a>');
  const onOpen = vi.fn();
  window.onOpenWindow(onOpen);
  await clickUntil(2, () => expect(onOpen).toHaveBeenCalledWith('https://c.example/'));
});

test('the shell reads and clears the cookies that a server sets', async () => {
  const server = createServer(({ url }, response) => {
    // The request for the favicon may come at any time.
    if (url === '/') response.setHeader('set-cookie', '_csrf_token=guard');
    response.end();
  }).listen();
  onTestFinished(() => void server.close());
  const { port } = server.address() as AddressInfo;
  const { window } = await openPage('');
  await window.loadUrl(`http://127.0.0.1:${port}`);
  // The server runs on plain HTTP and some other port, yet the cookie is found, because cookies
  // don't depend on the port. The other address has none.
  expect(await desktop.cookie('https://127.0.0.1', '_csrf_token')).toBe('guard');
  expect(await desktop.cookie('https://127.0.0.2', '_csrf_token')).toBeUndefined();
  await desktop.clearCookies();
  expect(await desktop.cookie('https://127.0.0.1', '_csrf_token')).toBeUndefined();
});

test('only web and mail URLs are opened externally', async () => {
  const opened = join(folder, 'opened');
  // Stands in for the system's opener and appends each of its arguments as a line of its own, so a
  // URL that was split into several arguments would show up as several lines.
  writeFileSync(join(folder, 'xdg-open'), `#!/bin/sh\nprintf '%s\\n' "$@" >> ${opened}`, { mode: 0o755 });
  // The temporary folder goes first in the path, so the script above is found before an installed
  // `xdg-open`.
  vi.stubEnv('PATH', `${folder}:${process.env.PATH}`);
  // Only the space may change, to `%20`. `$(id)` and `&` must arrive literally, which they
  // wouldn't if a shell interpreted the URL.
  await desktop.openExternal('https://lumari.example/a b?x=$(id)&y=1');
  await desktop.openExternal('mailto:a@b.example');
  for (const url of ['file:///etc/passwd', 'javascript:alert(1)', '-version', 'x-app://run']) {
    await expect(desktop.openExternal(url)).rejects.toThrow();
  }
  // Two exact lines also prove that none of the four rejected URLs got as far as the opener.
  expect(readFileSync(opened, 'utf8')).toBe('https://lumari.example/a%20b?x=$(id)&y=1\nmailto:a@b.example\n');
  vi.unstubAllEnvs();
});

test('a window is visible only while shown, has its size, and can cancel its close button', async () => {
  const size = { width: 640, height: 480 };
  // The listener turns closing into hiding: `cancel` keeps the window, and `hide` takes it off the
  // screen.
  const { window } = await openPage("<script>say('still here')</script>", size, (window) =>
    window.onClose((cancel) => {
      cancel();
      window.hide();
    }),
  );
  expect(await user.windows()).toEqual([]);
  window.show();
  const [visible] = await waitForWindows(1);
  expect(visible).toMatchObject(size);
  await user.close(visible);
  await waitForWindows(0);
  expect(window.state).toBe('hidden');
  window.show();
  await waitForWindows(1);
  // The page speaks once per load, so a single message shows that hiding and showing kept the same
  // page instead of loading it again.
  expect(messages).toEqual([['still here']]);
});

// The screen is 1280 × 900.
test.each([
  ['is too large shrinks to fit with its frame', [2, 4, 30, 6], [2000, 1200], [0, 0, 1274, 864]],
  ['fits keeps its size and is centred with its frame', [2, 4, 30, 6], [1270, 860], [2, 2, 1270, 860]],
  ['gets no answer about its frame still appears', null, [640, 480], [320, 210, 640, 480]],
])('a window that %s', async (_, frame, [width, height], expected) => {
  // The frame takes 2 + 4 = 6 pixels of the width and 30 + 6 = 36 of the height. A window that is
  // too large thus gets 1280 − 6 = 1274 by 900 − 36 = 864. One of 1270 × 860 fills 1276 × 896 with
  // its frame, which leaves a margin of 2 on each side. Without an answer, 640 × 480 is centred
  // alone, at (320, 210). The returned function undoes the setting after the test.
  onTestFinished(await user.reportFrame(frame));
  await openPage('', { width, height, show: true });
  const [visible] = await waitForWindows(1);
  expect([visible.left, visible.top, visible.width, visible.height]).toEqual(expected);
});

test('a hidden window comes back maximised, although the window manager has forgotten its state', async () => {
  const { window, visible } = await showPage('');
  await user.setState(visible, ['_NET_WM_STATE_MAXIMIZED_HORZ', '_NET_WM_STATE_MAXIMIZED_VERT']);
  window.hide();
  await waitForWindows(0);
  // Plays a window manager that drops the state of a hidden window. The maximised state can then
  // come back only if the desktop has remembered it.
  await user.setState(visible, []);
  window.show();
  await waitForWindows(1);
  expect(await user.hasState(visible, '_NET_WM_STATE_MAXIMIZED_VERT')).toBe(true);
});

test('a minimised window that hides instead of closing comes back with its page in full colour', async () => {
  const { window, visible } = await showPage('<body style="background: lime">');
  window.onClose((cancel) => {
    cancel();
    window.hide();
  });
  await user.setState(visible, ['_NET_WM_STATE_HIDDEN']);
  // The shell has to know that the window is minimised before the close request arrives, or the
  // test would cover an ordinary window.
  await vi.waitFor(() => expect(window.state).toBe('minimized'), timeout);
  await user.close(visible);
  await waitForWindows(0);
  await user.setState(visible, []);
  window.show();
  // Lime is 0x00ff00, and the point lies in the middle of the window. Polling gives the page time
  // to paint again.
  await expect.poll(() => user.pixel(640, 450)).toBe(0x00ff00);
});

test("a window keeps the program's icon instead of the page's favicon", async () => {
  const icon = join(built, 'icons/linux/128x128.png');
  // The page names an icon of its own, which competes with the one from the window's options.
  const { window } = await openPage('<link rel="icon" href="data:,">', { icon, show: true });
  const [visible] = await waitForWindows(1);
  // The icon's centre pixel is the orange of the sun.
  const waitForIcon = () => vi.waitUntil(async () => (await user.iconPixel(visible)) === 0xffffb13b, timeout);
  await waitForIcon();
  await window.reload();
  await waitForIcon();
});

test('the close button closes the window unless a listener cancels it', async () => {
  const { window, visible } = await showPage('');
  // Listens before the close request, so the event can't be missed.
  const closed = new Promise<void>((done) => window.onClosed(done));
  await user.close(visible);
  await closed;
  expect(window.state).toBe('closed');
});

test('menu shortcuts reach the shell, and browser shortcuts are suppressed', async () => {
  const chosen: string[] = [];
  // The keys also serve as the label and as the value recorded on a click, so `chosen` lists the
  // shortcuts that reached the shell.
  const item = (keys: string) => ({ label: keys, keys, click: () => chosen.push(keys) });
  desktop.setApplicationMenu([{ label: 'Shortcut', submenu: [item('CmdOrCtrl+W'), { role: 'zoomIn' }] }]);
  // The page's listener must see each key before its default action is prevented.
  const keyLoggingPage = `<body><script>
    onkeydown = (event) => {
      const seen = event.defaultPrevented;
      setTimeout(() => say(event.key, seen, event.defaultPrevented));
    };
    onclick = () => say('clicked');
  </script>`;
  // The page reports each key with `defaultPrevented` twice: as its own listener sees it, and
  // after all listeners have run.
  const { window } = await showPage(keyLoggingPage);
  user.click(640, 450);
  await waitForMessage('clicked');
  // The menu changes while the page is open, so the new shortcut must reach an existing page as
  // well. The echo below is awaited before any key is pressed, to give the page time to learn of
  // it.
  desktop.setApplicationMenu([
    { label: 'Shortcut', submenu: [item('CmdOrCtrl+W'), item('CmdOrCtrl+Shift+I'), { role: 'zoomIn' }] },
  ]);
  window.send('echo');
  await waitForMessage('echo');
  for (const keys of ['Ctrl+n', 'F1', 'a', 'Ctrl+Shift+I', 'Ctrl+W']) user.press(keys);
  await waitForMessage('a', false, false);
  await vi.waitFor(() => expect(chosen).toEqual(['CmdOrCtrl+Shift+I', 'CmdOrCtrl+W']), timeout);
  // `false, true` means that the page saw the key first and the browser's own action was
  // suppressed afterwards. The plain "a" above stays untouched.
  expect(messages).toContainEqual(['n', false, true]);
  expect(messages).toContainEqual(['F1', false, true]);
  // Keys that belong to the menu mustn't be seen by the page at all.
  expect(messages.filter(([key]) => ['i', 'I', 'w'].includes(String(key)))).toEqual([]);
  expect(desktop.focusedWindow()).toBe(window);
});

test('shortcuts and the context menu also work in cross-site frames', async () => {
  // The outer page comes from a file and this one from HTTP, which makes the frame cross-site. It
  // has no bridge, so it defines its own `say`, which posts to the outer page; `reportMenuScript`
  // relies on that name.
  const server = createServer((_, response) => {
    response.setHeader('content-type', 'text/html');
    response.end(`<body><input autofocus value="theirs" style="width: 300px; height: 200px"><script>
      onclick = () => parent.postMessage('clicked', '*');
      document.querySelector('input').oninput = ({ target }) => parent.postMessage(target.value, '*');
      const say = (text) => parent.postMessage(text, '*');
      ${reportMenuScript}
    </script>`);
  }).listen();
  onTestFinished(() => void server.close());
  const pressed = vi.fn();
  desktop.setApplicationMenu([{ label: 'Shortcut', submenu: [{ label: 'x', keys: 'Ctrl+E', click: pressed }] }]);
  const { window } = await showPage(`<style>* { margin: 0 } iframe { width: 600px; height: 400px }</style>
    <iframe src="http://127.0.0.1:${(server.address() as AddressInfo).port}"></iframe>
    <script>onmessage = ({ data }) => say(data)</script>`);
  const targets: unknown[] = [];
  window.onTextMenu((target) => {
    targets.push(target);
    return [{ role: 'cut', label: 'Cut' }];
  });
  // A centred window of 600 × 400 starts at (340, 250). An offset of 100 in both directions then
  // lies within the input, which is 300 × 200.
  const [left, top] = [(1280 - 600) / 2, (900 - 400) / 2];
  const click = () => {
    user.click(left + 100, top + 100);
    return vi.waitFor(() => expect(messages).toContainEqual(['clicked']));
  };
  await vi.waitFor(click, timeout);
  user.press('Ctrl+E');
  await vi.waitFor(() => expect(pressed).toHaveBeenCalledOnce(), timeout);
  // Selecting everything first gives the menu a selected text to report, and "Cut" something to
  // remove.
  user.press('Ctrl+A');
  user.click(left + 100, top + 100, 3);
  await vi.waitFor(() => expect(targets).toEqual([{ editable: true, selectedText: 'theirs' }]), timeout);
  await waitForMessage('menu');
  // The first Down reaches "Cut", and Enter runs it. The input event then reports the empty field,
  // for which the last line waits.
  user.press('Down');
  user.press('Enter');
  await waitForMessage('');
});

test("a right click shows the shell's menu for the clicked element, and its items edit the text", async () => {
  const { window } = await showPage(
    `<style>* { margin: 0 } input { display: block; width: 600px; height: 100px }</style>
    <input value="whole" onselect="say('selected')"><input type="password" value="secret"><p>text</p>
    <script>${reportMenuScript}
    for (const field of document.querySelectorAll('input')) field.oninput = () => say(field.value);</script>`,
  );
  const targets: unknown[] = [];
  window.onTextMenu((target) => {
    targets.push(target);
    // Text that can't be edited gets an empty menu, but the target is recorded all the same.
    return target.editable
      ? [{ role: 'cut', label: 'Cut' }, { separator: true }, { role: 'paste', label: 'Paste' }]
      : [];
  });
  const waitForMenus = (count: number) => vi.waitFor(() => expect(targets).toHaveLength(count), timeout);
  // The window starts at (340, 250), and each input is 100 pixels high: an offset of 50 hits the
  // first, 150 the password field and 300 the page below them.
  const [left, top] = [(1280 - 600) / 2, (900 - 400) / 2];
  // On a busy machine the page may be visible before it accepts input, so retry.
  const selected = () => {
    user.click(left + 20, top + 50);
    user.press('Ctrl+A');
    return vi.waitFor(() => expect(messages).toContainEqual(['selected']));
  };
  await vi.waitFor(selected, timeout);
  user.click(left + 20, top + 50, 3);
  await waitForMenus(1);
  await waitForMessage('menu');
  user.press('Down');
  user.press('Enter');
  await waitForMessage('');
  // Both "menu" and field contents are awaited again below, so the answers from the first field
  // have to go.
  messages.length = 0;
  user.click(left + 20, top + 150);
  user.press('Ctrl+A');
  user.click(left + 20, top + 150, 3);
  await waitForMenus(2);
  await waitForMessage('menu');
  // Two steps are enough for the third entry, because the separator is skipped. "Paste" then
  // replaces the selected "secret" with "whole", which was cut from the first field.
  user.press('Down');
  user.press('Down');
  user.press('Enter');
  await waitForMessage('whole');
  user.click(left + 20, top + 300, 3);
  await waitForMenus(3);
  // The whole password was selected, yet the shell is told of no selected text.
  expect(targets).toEqual([
    { editable: true, selectedText: 'whole' },
    { editable: true, selectedText: '' },
    { editable: false, selectedText: '' },
  ]);
});

test('the context menu can be clicked in a modal dialog', async () => {
  // A modal dialog makes the rest of the document inert, so a menu placed outside it would be
  // visible but couldn't be clicked.
  const { window } = await showPage(`<dialog><input></dialog><script>
    document.querySelector('dialog').showModal();
    ${reportMenuScript}
  </script>`);
  const click = vi.fn();
  window.onTextMenu(() => [{ label: 'Paste', click }]);
  await clickUntil(3, () => expect(messages).toContainEqual(['menu']));
  // The menu opens where the right click was, and this offset lands on its first item.
  user.click(640 + 30, 450 + 18);
  await vi.waitFor(() => expect(click).toHaveBeenCalledOnce(), timeout);
});

test('uncaught errors and rejections in a script file are reported with their stack traces', async () => {
  // The script has its own file, so its stack traces contain a URL and positions that can be
  // predicted. `new Error` starts at column 16 of the first line, after `Promise.reject(`, and at
  // column 7 of the second, after `throw `.
  const script = pathToFileURL(writeFile("Promise.reject(new Error('late'));\nthrow new Error('now');", 'js')).href;
  const errors: string[] = [];
  await openPage(`<script src="${script}"></script>`, {}, (window) =>
    window.onScriptError((text) => errors.push(text)),
  );
  await vi.waitFor(() => expect(errors).toHaveLength(2), timeout);
  // Sorting makes the order of arrival irrelevant. "(" sorts before "E", so the rejection comes
  // first.
  expect(errors.sort()).toEqual([
    `Uncaught (in promise) Error: late\n    at ${script}:1:16`,
    `Uncaught Error: now\n    at ${script}:2:7`,
  ]);
});

test('a crashed page is reported and can be reloaded', async () => {
  const { window } = await openPage("<script>say('alive')</script>");
  const failure = new Promise((resolve) => window.onPageFailure(resolve));
  // Without this, "alive" from the first load would satisfy the wait at the end.
  messages.length = 0;
  // This load never finishes properly, so its rejection is ignored; the crash is observed through
  // `failure`.
  window.loadUrl('chrome://crash').catch(() => {});
  expect(await failure).toBe('crashed');
  await window.reload();
  await waitForMessage('alive');
});

test('a hung page is reported and can be reloaded', async () => {
  // Only intervals are faked, so the test can step through the desktop's periodic checks while
  // everything else runs in real time. It must happen before the page opens, or an interval
  // started then would be a real one.
  vi.useFakeTimers({ toFake: ['setInterval'] });
  onTestFinished(() => void vi.useRealTimers());
  const hangingBridge = `
    platform.publish('say', (...values) => platform.tell('say', ...values));
    platform.on('hang', () => { platform.tell('say', 'hangs'); for (;;); });`;
  const { window } = await openPage("<script>say('alive')</script>", { bridge: writeFile(hangingBridge, 'js') });
  const failure = vi.fn();
  window.onPageFailure(failure);
  window.send('hang');
  // The page says this just before its endless loop, so no time is skipped before it really hangs.
  await waitForMessage('hangs');
  messages.length = 0;
  // A silence of 8 seconds is still tolerated. After 16 seconds the page must be reported, and
  // only once.
  vi.advanceTimersByTime(8000);
  expect(failure).not.toHaveBeenCalled();
  vi.advanceTimersByTime(8000);
  expect(failure).toHaveBeenCalledExactlyOnceWith('unresponsive');
  await window.reload();
  await waitForMessage('alive');
});

// This test quits the desktop, so it must come last.
test('quitting waits for the calls that a page has already made', async () => {
  const saved: unknown[] = [];
  // The very first call already quits, while up to 499 others are still on their way. The
  // remaining calls quit again, which mustn't cut anything short.
  desktop.handle('save', (_, value) => {
    saved.push(value);
    desktop.quit();
  });
  // The timer after the load event keeps the calls, and with them the end of the desktop, out of
  // the loading that `openPage` awaits.
  await openPage(
    "<script>onload = () => setTimeout(() => { for (let n = 0; n < 500; n++) call('save', n); })</script>",
  );
  await vi.waitFor(() => expect(ended).toHaveBeenCalled(), timeout);
  // All numbers from 0 to 499 must have arrived, in the order of the calls.
  expect(saved).toEqual([...Array(500).keys()]);
});
