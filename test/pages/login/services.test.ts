/*
 * Tests the sign-in page's request, object id, analytics and crash report modules inside a real
 * page, where XMLHttpRequest and local storage exist. The modules are bundled once into a script
 * that defines the global `services`. openServices loads that script into a fresh sign-in page,
 * and the tests call it through page.evaluate. A local server records what arrives, and its
 * answers and request list are reset before each test.
 */
import { join } from 'node:path';
import type { Browser, Page } from 'playwright-core';
import { build, type Rolldown } from 'vite';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { launchChromium } from '../../chromium.ts';
import { SiteServer } from '../SiteServer.ts';
import { openLogin } from './openLogin.ts';

/**
 * Describes the global that the bundled script creates. It exists only inside the page, so it may
 * be used only in callbacks of page.evaluate.
 */
declare const services: typeof import('./services.ts');

let browser: Browser;
let script: string;
const server = new SiteServer();

beforeAll(async () => {
  await server.start();
  browser = await launchChromium();
  // Builds in memory: with `write: false` the code is returned instead of saved. The iife format
  // with a name produces a plain script that assigns its exports to one global, which a script tag
  // can load.
  const [{ output }] = (await build({
    root: join(import.meta.dirname, '../../..'),
    configFile: false,
    logLevel: 'warn',
    build: { write: false, lib: { entry: 'test/pages/login/services.ts', formats: ['iife'], name: 'services' } },
  })) as Rolldown.RolldownOutput[];
  script = output[0].code;
});
afterAll(async () => {
  await browser.close();
  server.stop();
});
beforeEach(() => {
  // A new object each time, because tests add their own paths to it.
  server.responses = { '/there': [200, { ok: true }] };
  server.requests = [];
});

/** Opens the sign-in page with the given local storage, and exposes its modules as the global `services`. */
async function openServices(stored: Record<string, string> = {}): Promise<Page> {
  const { page } = await openLogin(browser, {
    site: { site: server.url, guardToken: 'guard', user: { username: 'mei', userCode: 'u1' } },
  });
  // Storage is filled before the script is added, so modules that read it while loading already
  // see these values. The sign-in page itself has started without them.
  await page.evaluate((values) => Object.assign(localStorage, values), stored);
  // This inline script can run only because openLogin bypasses the content policy when a site URL
  // is given.
  await page.addScriptTag({ content: script });
  return page;
}

test('a request calls its callback exactly once, however it ends', async () => {
  const page = await openServices();
  const results = await page.evaluate(async (site) => {
    const results: unknown[] = [];
    // `act` receives the running request, which lets a case abort it. By default it does nothing.
    const send = (url: string, more: object, act = (_: XMLHttpRequest) => {}) =>
      new Promise<void>((done) => {
        const callback = (...result: unknown[]) => {
          results.push(result.slice(0, 2));
          // Wait for the next task, so that a duplicate callback would be recorded too.
          setTimeout(done);
        };
        act(services.sendRequest({ url, ...more }, callback));
      });
    await send(`${site}/there`, {});
    await send(`${site}/there`, {}, (request) => request.abort());
    await send('http://127.0.0.1:9/', {});
    // A synchronous request reports a network failure by throwing from send() instead of firing an
    // error event, so this takes another path to the same callback.
    await send('http://127.0.0.1:9/', { async: false });
    await send('data:,', {});
    return results;
  }, server.url);
  // Five requests must give exactly five entries, so a repeated callback would lengthen the list.
  // An empty body arrives as undefined.
  expect(results).toEqual([
    [200, '{"ok":true}'],
    [0, 'Error'],
    [0, 'Error'],
    [0, 'Error'],
    [200, undefined],
  ]);
});

test('callers can override the default headers, and other hosts get neither the CSRF token nor the device', async () => {
  const page = await openServices();
  // A second server on another port serves as the foreign host.
  const otherServer = new SiteServer();
  await otherServer.start();
  await page.evaluate(
    async ([own, other]) => {
      const post = (url: string, extra: Record<string, string>, removed: string[]) =>
        new Promise((done) => services.postRequest(url, '{}', done, false, extra, removed));
      // The extra header replaces the default content type, and the last argument names a default
      // header to leave out.
      await post(`${own}/there`, { 'content-type': 'text/plain' }, ['X-Csrftoken']);
      await post(`${other}/there`, {}, []);
    },
    [server.url, otherServer.url],
  );
  otherServer.stop();
  const [{ headers: own }] = server.requests;
  expect(own).toMatchObject({ 'content-type': 'text/plain', 'x-device': expect.any(String) });
  expect(own).not.toHaveProperty('x-csrftoken');
  const [{ headers: foreign }] = otherServer.requests;
  expect(foreign).toMatchObject({ 'content-type': 'application/json' });
  // Looks for the words anywhere in a header name, so a renamed variant would be noticed too.
  expect(Object.keys(foreign).filter((name) => /csrf|device/.test(name))).toEqual([]);
});

test('object ids increment, wrap around, and survive a round trip through a string', async () => {
  const page = await openServices();
  const { first, second, again, wrapped } = await page.evaluate(() => {
    const { makeObjectId } = services;
    const [first, second] = [new makeObjectId(), new makeObjectId()];
    let last = second;
    // The counter's starting value isn't known, so ids are made until it reaches its maximum of
    // 16,777,215. That can take millions of rounds, which is why the loop runs inside the page and
    // not through separate calls.
    while (last.increment !== 0xffffff) last = new makeObjectId();
    // The 24 hex digits split into 00000001, 000002, 0003 and 00000f: the timestamp 1, machine 2,
    // process 3 and counter 15 that are passed as numbers below.
    const text = '00000001000002000300000f';
    return { first, second, again: [text, makeObjectId(text), makeObjectId(1, 2, 3, 15)], wrapped: new makeObjectId() };
  });
  // The timestamp is taken from the second id, as the clock may tick between the two.
  expect(second).toEqual({ ...first, timestamp: second.timestamp, increment: (first.increment + 1) % 0x1000000 });
  // A Set compares objects by identity, so a size of 1 requires three equal strings. Called
  // without `new`, makeObjectId therefore has to return text.
  expect(new Set(again).size).toBe(1);
  expect(wrapped.increment).toBe(0);
});

test.each([
  ['a fraction', '12.7', /^12$/],
  ['a negative number', '-1', undefined],
  ['not a number', 'x', undefined],
])('%s as the stored machine number', async (_, mongoMachineId, kept) => {
  const page = await openServices({ mongoMachineId });
  // The stored value is read before the first id is made, so a bad number must already have been
  // replaced when the script loaded.
  const [stored, used] = await page.evaluate(() => [
    localStorage.getItem('mongoMachineId'),
    `${new services.makeObjectId().machine}`,
  ]);
  // Where no pattern is given, any whole number will do, since the replacement isn't predictable.
  expect(used).toMatch(kept ?? /^\d+$/);
  expect(stored).toBe(used);
});

test('events are sent with their A/B test groups, but only once an endpoint is configured', async () => {
  server.responses['/events'] = [200, {}];
  const page = await openServices({
    abTesterGroup: '{"a":"blue","b":"tall"}',
    'mei/abUserTesterGroup': '{"c":"tall","d":"new"}',
  });
  await page.evaluate((url) => {
    // No endpoint is set yet, so this event must be dropped and not queued. The count of two
    // requests below confirms it.
    services.trackBizEvent('unheard');
    services.reporting.eventUrl = url;
    services.trackBizEvent('sign', 'signin', 'button', { place: 'top' });
    services.trackAppEvent('start');
  }, `${server.url}/events`);
  await expect.poll(() => server.requests.length).toBe(2);
  const bodies = server.requests.map(({ body }) => body as { kind: string });
  // Events are looked up by kind because their order of arrival isn't fixed. The groups of both
  // storage entries are merged, and "tall", which occurs in each, is listed once.
  expect(bodies.find(({ kind }) => kind === 'biz')).toEqual({
    kind: 'biz',
    type: 'sign',
    ctype: 'signin',
    time: expect.any(Number),
    did: '65a1b2c3d4e5f60718293a4b',
    id: expect.stringMatching(/^[0-9a-f]{24}$/),
    userCode: 'u1',
    data: { label: 'button', group: ['blue', 'tall', 'new'], place: 'top' },
  });
  expect(bodies.find(({ kind }) => kind === 'app')).toMatchObject({ type: 'start', data: { label: '' } });
  // The user's own entry is still valid, yet one malformed entry leaves no groups at all.
  await page.evaluate(() => localStorage.setItem('abTesterGroup', 'no JSON'));
  expect(await page.evaluate(() => services.getAbGroups())).toEqual([]);
});

test('crashes go to the configured endpoint, except for foreign scripts and requests without an error code', async () => {
  const page = await openServices();
  await page.evaluate(
    (url) => {
      const { initCrashReport, reportCrash, reporting } = services;
      initCrashReport();
      reportCrash({ message: 'nobody asked yet' });
      // The page runs with isCnSite true, so this is the address that applies. The second
      // initCrashReport call picks it up.
      reporting.crashUrl.cnSite = url;
      initCrashReport();
      reportCrash({ message: 'foreign', script: 'https://attacker.example/x.js' });
      reportCrash({ message: 'lost', tags: { type: 'apiRequestError' } });
      reportCrash({ message: 'refused', tags: { type: 'apiRequestError' }, extra: { errorCode: 'odd' } });
      reportCrash({ message: 'own', script: 'https://cdn.lumari.example/web/page.js' });
    },
    `${server.url.replace('//', '//0123456789abcdef@')}/4`,
  );
  await expect.poll(() => server.requests.length).toBe(2);
  expect(server.requests.map(({ body }) => (body as { message: string }).message).sort()).toEqual(['own', 'refused']);
  // The user part of the configured URL has moved into the `key` parameter. These fields are
  // common to both reports, so it doesn't matter which one arrived first.
  expect(server.requests[0]).toMatchObject({
    path: '/4?key=0123456789abcdef',
    body: { environment: 'production', release: 'sites@8050', user: 'mei', tags: { locale: 'en' } },
  });
});
