/*
 * Follows links, redirects and window.open calls from the main and sign-in windows and checks
 * where each URL ends up: in the window, in the browser or nowhere. The window's url or page info
 * shows the first outcome and the desktop's externalUrls the second. The site's address comes from
 * the shared settings object, which is reset before each test because one test changes it.
 */
import { pathToFileURL } from 'node:url';
import { beforeEach, expect, test, vi } from 'vitest';
import { settings } from '../../shell/config/settings.ts';
import { settle, startProgram } from './program.ts';

const folder = '/opt/a@b 100%';
const site = 'https://lumari.internal';
const mainPage = `${pathToFileURL(folder)}/main/index.html`;

// A reserved host such as "lumari.example" would never be opened.
beforeEach(() => {
  settings.site_domain = new URL(site).host;
});

test.each([
  // Each row: a description, the link's target, the window's URL afterwards, and the URLs opened in the browser.
  ['the main page itself', mainPage, mainPage, []],
  ['the main page, escaped differently', mainPage.replace('@', '%40'), mainPage.replace('@', '%40'), []],
  ['the main page with query and fragment', `${mainPage}?a=1#q/today`, `${mainPage}?a=1#q/today`, []],
  ['the root', 'file:///?a=1#q/today', `${mainPage}?a=1#q/today`, []],
  ['the root on a drive', 'file:///C:/', mainPage, []],
  ["the site's root", `${site}/?a=1`, `${mainPage}?a=1`, []],
  ['a link within the site', 'file:///about/download?a=1#x', mainPage, [`${site}/about/download?a=1#x`]],
  ['a link within the site, on a drive', 'file:///C:/about', mainPage, [`${site}/about`]],
  ['a path that looks like a host', 'file:////evil.internal/x', mainPage, [`${site}//evil.internal/x`]],
  ['a file: URL with a host', 'file://.evil.internal/x', mainPage, []],
  ['the root of a file: URL with a host', 'file://evil.internal/', mainPage, []],
  ['a page of the site', `${site}/webapp/help`, `${site}/webapp/help`, []],
  ['the site over plain HTTP', 'http://lumari.internal/webapp', mainPage, ['http://lumari.internal/webapp']],
  ['a foreign page', 'https://evil.internal/', mainPage, ['https://evil.internal/']],
  ['a host that only begins like the site', `${site}.evil.internal/x`, mainPage, [`${site}.evil.internal/x`]],
  ['a javascript: URL', 'javascript:alert(1)', mainPage, []],
  ['an invalid URL', 'not an address', mainPage, []],
])('navigating the main window to %s', async (_, target, shown, outside) => {
  const program = await startProgram({ programFolder: folder });
  const window = await program.signIn();
  await window.follow(target);
  await settle();
  expect(window.url).toBe(shown);
  expect(program.desktop.externalUrls).toEqual(outside);
});

test('navigations are logged with their query values masked', async () => {
  const program = await startProgram();
  await (await program.signIn()).follow('file:///opt/lumari/main/index.html?code=s3cret');
  // The query value is masked in the first entry, and the second leaves out the query altogether.
  expect(program.log().slice(-3)).toEqual([
    'will-navigate file:///opt/lumari/main/index.html?code=***',
    'will-navigate originRouter file:///opt/lumari/main/index.html',
    'will-navigator reload',
  ]);
});

test('a redirect away from the site returns to the main page and opens the browser', async () => {
  const program = await startProgram();
  const window = await program.signIn();
  // The spy is set after sign-in, so the window's first load isn't counted.
  const back = vi.spyOn(window, 'loadFile');
  // A redirect within the site comes first and must not trigger a return, so the single call
  // counted below belongs to the foreign address.
  await window.followRedirect(`${site}/next`);
  expect(back).not.toHaveBeenCalled();
  await window.followRedirect('https://evil.internal/');
  expect(back).toHaveBeenCalledOnce();
  expect(program.desktop.externalUrls).toEqual(['https://evil.internal/']);
});

test.each([
  ['the sign-up form', 'file:///signup', 'signup', '', []],
  [
    'the result of a successful password reset',
    '/sign/resetPassword/success?username=a%40b.c',
    'resetPasswordSuccess',
    'a@b.c',
    [],
  ],
  ['a page that the sign-in window does not have', 'file:///about', 'signin', '', [`${site}/about`]],
  ['a foreign page', 'https://evil.internal/signup', 'signin', '', ['https://evil.internal/signup']],
])('navigating the sign-in window to %s', async (_, target, type, username, outside) => {
  const program = await startProgram();
  const window = program.window('login');
  await window.follow(target.replace(/^\//, `${site}/`));
  await settle();
  expect(window.page.ask('prepare-login-info')).toMatchObject({ pageInfo: { type, data: { username } } });
  // The page type changes inside the same window; no second sign-in window replaces it.
  expect(program.window('login')).toBe(window);
  expect(program.desktop.externalUrls).toEqual(outside);
});

test('URLs that a page opens in a new window go to the browser', async () => {
  const program = await startProgram({ programFolder: folder });
  const window = await program.signIn();
  // The last URL is the main page itself, which is not passed to the browser, so four calls give
  // three external URLs.
  for (const url of ['file:///about', 'https://news.internal/', 'mailto:a@b.c', `${mainPage}#x`]) window.open(url);
  await settle();
  expect(program.desktop.externalUrls).toEqual([`${site}/about`, 'https://news.internal/', 'mailto:a@b.c']);
});

test('without a server no reserved host is opened, in a window or in the browser', async () => {
  // This replaces the value from beforeEach for this test alone. The file: link below would now
  // resolve to a reserved host, so it is dropped instead of opened.
  settings.site_domain = 'lumari.example';
  const program = await startProgram({ programFolder: folder });
  await program.window('login').follow('file:///about/tos');
  const window = await program.signIn();
  await window.follow('https://lumari.example/webapp/help');
  for (const url of ['https://orvane.example/home', 'https://news.internal/']) window.open(url);
  await settle();
  expect(window.url).toBe(mainPage);
  expect(program.desktop.externalUrls).toEqual(['https://news.internal/']);
});
