/*
 * Drives the sign-in page's screens in Chromium and checks what a user sees, where links lead and
 * which messages leave the page. No test here passes a site URL, so the page runs without a real
 * server and with its content policy in force. The tests share one browser, but each opens its own
 * page through openLogin. Screens, languages and query strings are chosen through the options of
 * that call.
 */
import type { Browser } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { PageType } from '../../../shell/messages.ts';
import { launchChromium } from '../../chromium.ts';
import { openLogin } from './openLogin.ts';

let browser: Browser;
beforeAll(async () => {
  browser = await launchChromium();
});
afterAll(() => browser.close());

test('without a server the user can continue without an account', async () => {
  const login = await openLogin(browser);
  const { page } = login;
  await page.getByText('There’s no server to sign in to yet').waitFor();
  await page.getByLabel('Email or phone number').fill('mei@lumari.example');
  await page.getByLabel('Password', { exact: true }).fill('secret');
  // With no server there is nothing to submit to, but Enter must not leave the button disabled.
  await page.keyboard.press('Enter');
  expect(await page.getByRole('button', { name: 'Sign in' }).isEnabled()).toBe(true);
  await page.getByRole('button', { name: 'Try another way' }).click();
  await page.getByRole('listitem').getByRole('button', { name: 'Use without an account' }).click();
  expect(await login.waitForMessage('login-with-token')).toEqual([{ mode: 'local' }]);
  // Choosing an entry must also close the list, so no list items remain.
  expect(await page.getByRole('listitem').count()).toBe(0);
});

test('without a server, "Use without an account" is the main button and has the focus', async () => {
  const login = await openLogin(browser);
  // The selector requires the main button and the focus to be on the same element, and waiting
  // allows for focus that is set after rendering.
  await login.page.locator('.button-main:focus').waitFor();
  expect(await login.page.locator('.button-main').allTextContents()).toEqual(['Use without an account']);
  await login.page.keyboard.press('Enter');
  expect(await login.waitForMessage('login-with-token')).toEqual([{ mode: 'local' }]);
});

test.each(['signin', 'signup', 'forgetPassword'] as const)(
  'submitting "%s" says that there is no server',
  async (type) => {
    // With isCnSite false, sign-up can be submitted without accepting the terms first, so the same
    // steps suit the three forms.
    const { page } = await openLogin(browser, { type, site: { isCnSite: false } });
    await page.locator(':focus').waitFor();
    const failure = page.getByRole('alert').filter({ hasText: 'there’s no server' });
    // One text goes into every field, including passwords, since only the missing server should
    // stop the form.
    for (const field of await page.locator('.field input').all()) await field.fill('mei@lumari.example');
    // Shows that the alert comes from submitting and wasn't there beforehand.
    expect(await failure.count()).toBe(0);
    await page.keyboard.press('Enter');
    await failure.waitFor();
  },
);

test.each([
  ['plain text without a server', false, []],
  ['links with a server', true, ['Terms of Service', 'Privacy Policy']],
])('the terms and the privacy policy are %s', async (_, hasServer, links) => {
  // Sets hasServer without a URL, which is enough to turn the names in the sentence into links.
  const { page } = await openLogin(browser, { type: 'signup', site: { hasServer } });
  const terms = page.getByText('I accept the Terms of Service and the Privacy Policy');
  await terms.waitFor();
  expect(await terms.getByRole('link').allTextContents()).toEqual(links);
});

test('the list of other sign-in methods opens on a sustained hover, but not on a brief one', async () => {
  // The page gets a controllable clock, so hover delays are tested by advancing time instead of
  // waiting.
  const { page } = await openLogin(browser, { prepare: (page) => page.clock.install() });
  const button = page.getByRole('button', { name: 'Try another way' });
  const isOpen = async () => (await button.getAttribute('aria-expanded')) === 'true';
  const moveAway = () => page.mouse.move(0, 0);
  await button.hover();
  await page.clock.runFor(250);
  await moveAway();
  // Moving away after 250 ms must cancel the pending opening. The extra second would reveal a
  // timer that was still running.
  await page.clock.runFor(1000);
  expect(await isOpen()).toBe(false);
  await button.hover();
  await page.clock.runFor(300);
  expect(await isOpen()).toBe(true);
  await moveAway();
  // Leaving for 250 ms and coming back must keep the list open, so the closing delay has to be
  // cancelled on return as well.
  await page.clock.runFor(250);
  await button.hover();
  await page.clock.runFor(1000);
  expect(await isOpen()).toBe(true);
});

test('a URL with an unescaped "%" loads, and its account is prefilled', async () => {
  // The account decodes from 100%25%40 to 100%@, while the bare "%" after 50 is malformed and
  // makes decodeURIComponent throw. One bad parameter must not cost the others.
  const { page } = await openLogin(browser, { query: '?username=100%25%40lumari.example&sale=50%' });
  expect(await page.getByLabel('Email or phone number').inputValue()).toBe('100%@lumari.example');
});

test('a link to another screen carries the entered account', async () => {
  // The typed account replaces the old one from the URL, while `from` is carried along.
  const login = await openLogin(browser, { query: '?from=webapp&username=old' });
  await login.page.getByLabel('Email or phone number').fill('a+b@lumari.example');
  await login.page.getByRole('link', { name: 'Forgot your password?' }).click();
  expect(await login.waitForNavigation()).toEqual({
    path: '/sign/requestRestPassword',
    query: { from: 'webapp', username: 'a+b@lumari.example' },
  });
});

const username = 'a+b@lumari.example';
/**
 * The plus sign has to be encoded, because a plain "+" in a query is read as a space.
 */
const back = '/signin?username=a%2Bb@lumari.example';
// The last column lists the exact link targets in page order. An empty list means that the screen
// must offer no link.
test.each<[PageType, query: string, message: string, links: string[]]>([
  ['requestResetPasswordSuccess', '', `We’ve sent an email to ${username}`, ['/signin']],
  ['requestResetPasswordSuccess', '?from=webapp', `We’ve sent an email to ${username}`, []],
  ['requestResetPasswordFail', '', `We couldn’t find this account (${username})`, ['/signin', '/signup']],
  ['resetPasswordFail', '', 'This link has expired', ['/signin']],
  ['resetPasswordSuccess', '?from=webapp', `The password of ${username} has been changed`, [back]],
  ['verifyEmailFail', '', 'We couldn’t confirm your email address', []],
  ['verifyEmailSuccess', '', 'Your email address is confirmed', ['/signin']],
])('"%s"%s shows the right message and links', async (type, query, message, links) => {
  const { page } = await openLogin(browser, { type, query, data: { username } });
  await page.getByText(message).waitFor();
  // all() returns what is there at that moment without waiting, so the message has to be visible
  // first.
  const shown = await page.getByRole('link').all();
  expect(await Promise.all(shown.map((link) => link.getAttribute('href')))).toEqual(links);
});

test('each site offers only its own languages', async () => {
  const titleIn = async (language: string, isCnSite: boolean) => {
    const { page } = await openLogin(browser, { site: { language, isCnSite } });
    return page.getByRole('heading').textContent();
  };
  // Japanese is available only where isCnSite is false. On the other site the page falls back to
  // English.
  expect(await titleIn('zh', true)).toBe('登录');
  expect(await titleIn('ja', true)).toBe('Sign in');
  expect(await titleIn('ja', false)).toBe('ログイン');
});

test('the content policy blocks inline code and requests to other hosts', async () => {
  const { page } = await openLogin(browser);
  const refused = await page.evaluate(async () => {
    const violations: string[] = [];
    // The listener has to be in place before the markup is inserted, or the first violations would
    // be missed.
    document.addEventListener('securitypolicyviolation', (event) => violations.push(event.effectiveDirective));
    document.body.insertAdjacentHTML(
      'beforeend',
      '<img src="https://attacker.example/x" onerror="document.title = 1"><p style="color: red">',
    );
    await fetch('https://attacker.example/').catch(() => {});
    // A request to the site's own host is allowed by the policy. It may still fail for lack of a
    // server, so the error is swallowed, and only a violation would count.
    await fetch('https://lumari.example/').catch(() => {});
    return violations.sort();
  });
  // The image, its onerror attribute and the style attribute cause one violation each. The single
  // connect-src comes from the first fetch; a second one would mean that the site's own host was
  // blocked.
  expect(refused).toEqual(['connect-src', 'img-src', 'script-src-attr', 'style-src-attr']);
});
