/*
 * Runs the sign-in, sign-up and password forms against a local server and checks both what they
 * post and how they react to the answers. Each test sets the server's responses by path, opens a
 * screen, and uses fillIn to complete and submit it. Results are observed in three places: the
 * requests the server recorded, the messages sent to the main process, and the page itself. The
 * test takes the main process's part where a flow needs its reply.
 */
import type { Browser, Page } from 'playwright-core';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { launchChromium } from '../../chromium.ts';
import { SiteServer } from '../SiteServer.ts';
import { device, openLogin } from './openLogin.ts';

let browser: Browser;
const server = new SiteServer();
/**
 * A function, so that the URL is read when a test runs, after the server has started.
 */
const site = () => ({ site: server.url, guardToken: 'guard' });

beforeAll(async () => {
  await server.start();
  browser = await launchChromium();
});
afterAll(async () => {
  await browser.close();
  server.stop();
});
beforeEach(() => {
  // Starts each test without any responses, so a test has to define the paths it expects to
  // succeed.
  server.responses = {};
  server.requests = [];
});

async function fillIn(page: Page, values: Record<string, string>, button: string) {
  // Exact matching keeps "Password" from also finding longer labels that contain the word.
  for (const [label, value] of Object.entries(values)) await page.getByLabel(label, { exact: true }).fill(value);
  await page.getByRole('button', { name: button }).click();
}
/**
 * The spaces are deliberate: the form must trim the account but send the password exactly as
 * typed.
 */
const account = { 'Email or phone number': ' mei@lumari.example ', Password: ' two words ' };

test('signing in posts the credentials and passes the session to the main process', async () => {
  server.responses['/signin'] = [200, { token: 't0ken', username: 'mei@lumari.example', userId: '7' }];
  const login = await openLogin(browser, { site: site() });
  await fillIn(login.page, account, 'Sign in');
  const user = { username: 'mei@lumari.example', userId: '7' };
  // The token is separated from the rest of the answer, which becomes the user.
  expect(await login.waitForMessage('login-with-token')).toEqual([{ mode: 'account', token: 't0ken', user }]);
  const [{ headers, body }] = server.requests;
  expect(body).toEqual({ username: 'mei@lumari.example', password: ' two words ' });
  expect(headers).toMatchObject({
    'content-type': 'application/json',
    'x-requested-with': 'XMLHttpRequest',
    'x-csrftoken': 'guard',
  });
  // The device description travels as JSON in a header and must match what the bridge supplied.
  expect(JSON.parse(`${headers['x-device']}`)).toEqual(device);
});

// The second row shows that status 200 alone isn't success; without a token the form has to treat
// the answer as an error.
test.each([
  ['a wrong password', 400, { errorCode: 'username_password_not_match' }, 'The account or the password isn’t right'],
  ['a response without a token', 200, {}, 'That didn’t work. Please try again in a moment.'],
  ['a server error', 500, {}, 'That didn’t work. Please try again in a moment.'],
])('after %s the form shows an error and can be submitted again', async (_, status, answer, line) => {
  server.responses['/signin'] = [status, answer];
  const { page, messages } = await openLogin(browser, { site: site() });
  await fillIn(page, account, 'Sign in');
  await page.getByText(line).waitFor();
  await page.getByRole('button', { name: 'Sign in' }).click();
  // The second request proves that the form was really usable again, not just that its button
  // looked enabled.
  await expect.poll(() => server.requests.length).toBe(2);
  // A failed sign-in must not tell the main process anything.
  expect(messages).toEqual([]);
});

test('an unreachable server is reported as a connection problem', async () => {
  // The address has no server behind it, so the request fails without a status, unlike the server
  // errors above.
  const { page } = await openLogin(browser, { site: { site: 'http://127.0.0.1:9', hasServer: true } });
  await fillIn(page, account, 'Sign in');
  await page.getByText('Can’t reach the server').waitFor();
  expect(await page.getByRole('button', { name: 'Sign in' }).isEnabled()).toBe(true);
});

test('a sign-in that needs a second step is finished with a code', async () => {
  // The steps use three paths in turn: the sign-in returns an authId instead of a token, the
  // settings say where the code went, and the last call exchanges the code for a token.
  server.responses = {
    '/signin': [200, { authId: 'pending' }],
    '/sign/mfaSetting': [200, { sentTo: '138****2211' }],
    '/sign/mfa': [200, { token: 't0ken' }],
  };
  const login = await openLogin(browser, { site: site() });
  await fillIn(login.page, account, 'Sign in');
  const [verify] = await login.waitForMessage('login-with-token');
  expect(verify).toEqual({ mode: 'verify', safetyInfo: { authId: 'pending' } });

  // Empties the recorded messages in place, so that the next wait can't be satisfied by the
  // "verify" message already received.
  login.messages.length = 0;
  // Plays the main process, which answers the "verify" message by sending the page to the code
  // screen.
  await login.send('redirect_to_verification_view', { authId: 'pending' });
  await login.page.getByText('We’ve sent a code to 138****2211').waitFor();
  // The space in the code must be removed before sending, as the body checked below shows.
  await fillIn(login.page, { 'Verification code': '123 456' }, 'Confirm');
  expect(await login.waitForMessage('login-with-token')).toEqual([{ mode: 'account', token: 't0ken', user: {} }]);
  expect(server.requests.at(-1)?.body).toEqual({ authId: 'pending', code: '123456' });
});

test('when the verification settings fail to load, the form shows an error and is enabled again', async () => {
  // There is no response for /sign/mfaSetting, so loading the settings fails after the redirect.
  server.responses['/signin'] = [200, { authId: 'pending' }];
  const login = await openLogin(browser, { site: site() });
  await fillIn(login.page, account, 'Sign in');
  await login.waitForMessage('login-with-token');
  await login.send('redirect_to_verification_view', { authId: 'pending' });
  await login.page.getByText('That didn’t work').waitFor();
  expect(await login.page.getByRole('button', { name: 'Sign in' }).isEnabled()).toBe(true);
});

test('a typed captcha is sent with the form, and a failure loads a new image', async () => {
  server.responses['/signin'] = [400, { errorCode: 'wrong_captcha' }];
  const { page } = await openLogin(browser, { site: site(), data: { captchaOpenType: { signonType: 3 } } });
  await fillIn(page, { ...account, 'Characters in the picture': 'k7Wd' }, 'Sign in');
  await page.getByText('The characters don’t match').waitFor();
  const signIn = server.requests.find(({ path }) => path === '/signin')?.body;
  // Collects the distinct picture ids requested so far. Paths without "?id=" split into one part,
  // give undefined and are filtered out. It's a function so that polling sees later requests.
  const pictures = () => new Set(server.requests.map(({ path }) => path.split('?id=')[1]).filter(Boolean));
  // The answer has to be sent with the id of the picture the user saw, which is the first one
  // requested.
  expect(signIn).toMatchObject({ captcha: 'k7Wd', captchaId: [...pictures()][0] });
  // A second id means that a new picture was loaded. The old characters no longer fit it, so the
  // field must be empty.
  await expect.poll(() => pictures().size).toBe(2);
  expect(await page.getByLabel('Characters in the picture').inputValue()).toBe('');
});

test('sign-up shows a captcha when the server requires one', async () => {
  server.responses['/signup'] = [400, { errorCode: 'captcha_required' }];
  // With isCnSite false the terms needn't be accepted, which leaves the captcha as the only
  // obstacle.
  const { page } = await openLogin(browser, { type: 'signup', site: { ...site(), isCnSite: false } });
  await fillIn(page, { ...account, Password: 'long enough' }, 'Create a free account');
  // The field appears only after the server's refusal. Filling it waits for that, so no separate
  // wait is needed.
  await fillIn(page, { 'Characters in the picture': 'k7Wd' }, 'Create a free account');
  const bodies = () => server.requests.map(({ body }) => body);
  await expect.poll(bodies).toContainEqual(expect.objectContaining({ captcha: 'k7Wd' }));
});

test('a captcha widget runs in a frame from the site, and each token is used only once', async () => {
  server.responses['/signin'] = [400, { errorCode: 'username_password_not_match' }];
  const { page } = await openLogin(browser, {
    site: site(),
    data: { captchaOpenType: { signupType: 2, signonType: 1 } },
    prepare: (page) =>
      page.route('**/sign/captcha/turnstile?lang=en', (route) =>
        route.fulfill({
          contentType: 'text/html',
          body: `<script>const say = (captchaToken) => parent.postMessage({ captchaToken }, '*'); say('')</script>
            <button onclick="say('human')">I am here</button>`,
        }),
      ),
  });
  const widget = page.frameLocator('iframe').getByRole('button');
  await widget.waitFor();
  // The frame has posted only an empty token so far, so the form must refuse to submit.
  await fillIn(page, account, 'Sign in');
  await page.getByText('Please finish the security check first').waitFor();
  await widget.click();
  // Receiving a token must clear the message without another attempt to submit.
  await page.getByText('Please finish the security check first').waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Sign in' }).click();
  await page.getByText('The account or the password isn’t right').waitFor();
  const signIns = server.requests.filter(({ path }) => path === '/signin');
  // Of the two clicks on "Sign in" so far, only the one with a token may have reached the server.
  expect(signIns.map(({ body }) => body)).toEqual([expect.objectContaining({ captchaToken: 'human' })]);
  // After the failed sign-in the widget has to be available again. The used token is gone, so the
  // next attempt is stopped until the check is repeated.
  await widget.waitFor();
  await page.getByRole('button', { name: 'Sign in' }).click();
  await page.getByText('Please finish the security check first').waitFor();
});

test('sign-up requires accepting the terms, and continues to the code screen', async () => {
  server.responses['/signup'] = [200, { isCodeSent: true }];
  const login = await openLogin(browser, { type: 'signup', site: site() });
  const { page } = login;
  await fillIn(page, { ...account, Password: 'long enough' }, 'Create a free account');
  await page.getByText('Please read and accept the terms first').waitFor();
  // The missing consent must be caught in the page, before anything is sent.
  expect(server.requests).toEqual([]);
  // Clicks near the left edge of the label, because the links in its text would otherwise take the
  // click and leave the page.
  await page.getByText('I accept the').click({ position: { x: 5, y: 5 } });
  expect(await page.getByText('Please read and accept the terms first').count()).toBe(0);
  await page.getByRole('button', { name: 'Create a free account' }).click();
  expect(await login.waitForNavigation()).toEqual({
    path: '/sign/checkSignup',
    query: { username: 'mei@lumari.example' },
  });
});

test('an SMS code lets the user set a new password', async () => {
  server.responses['/sign/resetPhonePassword'] = [200, {}];
  const { page } = await openLogin(browser, {
    type: 'resetPhonePassword',
    site: site(),
    data: { username: '13800002211' },
  });
  await fillIn(page, { 'Verification code': '123456', 'New password': 'long enough' }, 'Save the new password');
  // The number is masked on screen, keeping the first three and the last four digits: 13800002211
  // becomes 138****2211. The link still carries it in full, so that the sign-in form can be
  // prefilled.
  await page.getByText('The password of 138****2211 has been changed').waitFor();
  expect(await page.getByRole('link').getAttribute('href')).toBe('/signin?username=13800002211');
});

test('after a failed resend the code can be requested again immediately', async () => {
  server.responses['/sign/checkSignup/send'] = [500, {}];
  const { page } = await openLogin(browser, {
    type: 'checkSignup',
    site: site(),
    // The countdown lasts about a minute, so the page's clock is installed to skip it.
    prepare: (page) => page.clock.install(),
  });
  // The installed clock keeps running, so on a busy machine the countdown may be past 60 already.
  await page.getByText(/^Send again in \d+ s$/).waitFor();
  await page.clock.runFor(60_000);
  // The exact name excludes the label shown during the countdown, "Send again in … s", so this
  // button is found only once the countdown is over.
  const again = page.getByRole('button', { name: 'Send again', exact: true });
  await again.click();
  await page.getByText('That didn’t work').waitFor();
  // A trial click waits until the button is enabled and clickable but doesn't press it. If the
  // failed attempt had started a new countdown, the name wouldn't match and this would time out.
  await again.click({ trial: true });
});

test.each([
  ['a phone number', '13800002211', 200, '/sign/resetPhonePassword'],
  ['an unknown account', 'no@body.example', 400, '/sign/requestRestPassword/fail'],
])('a password reset for %s navigates to the next screen with the account', async (_, username, status, path) => {
  // Both rows use the same body, so the status decides whether errorCode counts: 200 leads a phone
  // number to the code screen, 400 leads to the failure screen.
  server.responses['/sign/requestRestPassword'] = [status, { errorCode: 'username_not_exist' }];
  const login = await openLogin(browser, { type: 'forgetPassword', site: site() });
  await fillIn(login.page, { 'Email or phone number': username }, 'Send');
  expect(await login.waitForNavigation()).toEqual({ path, query: { username } });
});
