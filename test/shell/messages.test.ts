/*
 * Checks the messages that pages send to the main process: sign-in, sign-out, device data, logs,
 * and the refusal of senders or contents that don't fit. A page uses tell for one-way messages,
 * whose effects are visible after settle, and ask for questions, whose answer is returned at once.
 * Tests about persistence start the program twice on the same user data folder, so the second
 * start sees only what the first one stored there.
 */
import { statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import type { SignInResult } from '../../shell/messages.ts';
import { dataFolder, settle, startProgram } from './program.ts';

/**
 * The fields of "more" are spread last and so override the defaults. The token is a distinctive
 * string, which lets a test search the log for it.
 */
const account = (more: object = {}): SignInResult => ({
  mode: 'account',
  token: 's3cret',
  user: { username: 'ann', userId: '7' },
  ...more,
});

test.each([
  ['without an account', { mode: 'local' } as const, { mode: 'local', user: { username: '', teamUser: false } }],
  ['with an account', account(), { mode: 'account', user: { username: 'ann', userId: '7' } }],
])('signing in %s opens the main window, now and at the next start', async (_, result, info) => {
  const userDataFolder = dataFolder();
  const program = await startProgram({ userDataFolder });
  const main = await program.signIn(result);
  expect(program.pages).toEqual(['main/index.html']);
  expect(main.state).toBe('normal');
  expect(main.page.ask('get-main-info')).toMatchObject(info);
  // The mask strips the file type bits, so a regular file's 0o100600 becomes 0o600: only the owner
  // may read or write the stored sign-in.
  expect(statSync(join(userDataFolder, 'storage.json')).mode & 0o777).toBe(0o600);

  const next = await startProgram({ userDataFolder });
  expect(next.pages).toEqual(['main/index.html']);
  expect(next.window('main').page.ask('get-main-info')).toMatchObject(info);
  expect(JSON.stringify(next.log())).not.toContain('s3cret');
});

test('an expired session leads to the sign-in page, which gets the username', async () => {
  const userDataFolder = dataFolder();
  await (await startProgram({ userDataFolder })).signIn(account({ expires: Date.now() + 60_000 }));
  // The session expires 60,000 ms after sign-in and the clock is set at least 60,001 ms after it,
  // so it has just run out. Only Date is faked, because the program and settle still need real
  // timers.
  vi.useFakeTimers({ now: Date.now() + 60_001, toFake: ['Date'] });
  // Registered as a hook so that the real clock returns even if an expectation below fails.
  onTestFinished(() => void vi.useRealTimers());
  const next = await startProgram({ userDataFolder });
  expect(next.window('login').page.ask('prepare-login-info')).toMatchObject({
    SiteStatus: { hasServer: false, user: { username: 'ann' } },
  });
});

// The first content is cut off and can't be parsed. The second is valid JSON but an array, not an
// object, so catching parse errors alone would not be enough.
test.each(['{"session": {"mode"', '[]'])('a storage file that holds %s is replaced', async (contents) => {
  const userDataFolder = dataFolder();
  writeFileSync(join(userDataFolder, 'storage.json'), contents);
  await (await startProgram({ userDataFolder })).signIn();
  // Reaching the main page at the second start shows that the sign-in was really written over the
  // bad contents.
  expect((await startProgram({ userDataFolder })).pages).toEqual(['main/index.html']);
});

test('signing out leads back to the sign-in page, now and at the next start', async () => {
  const program = await startProgram();
  program.desktop.cookies.set('https://lumari.example session', 's3cret');
  (await program.signIn(account())).page.tell('sign-out');
  await settle();
  expect(program.desktop.cookies.size).toBe(0);
  expect(program.pages).toEqual(['login/userSignBuild.html']);
  // Signing out closes the main window, which must not be taken for the end of the program.
  expect(program.desktop.exitCode).toBeUndefined();
  const { userDataFolder } = program.desktop;
  expect((await startProgram({ userDataFolder })).pages).toEqual(['login/userSignBuild.html']);
});

test('a sign-in that needs verification stays on the page and notifies it', async () => {
  const program = await startProgram();
  const { page } = program.window('login');
  // Two listeners show that one message reaches each of them, and reaches it once.
  const listeners = [vi.fn(), vi.fn()];
  for (const listener of listeners) page.on('redirect_to_verification_view', listener);
  page.tell('login-with-token', { mode: 'verify', safetyInfo: { authId: 'a1' } });
  await settle();
  for (const listener of listeners) expect(listener).toHaveBeenCalledExactlyOnceWith({ authId: 'a1' });
  expect(program.pages).toEqual(['login/userSignBuild.html']);
});

// The first three rows pair an acceptable result with a wrong sender, the last three a right
// sender with a malformed result. Even a page of the site itself may not sign in, only the
// program's own page.
test.each([
  ['a frame in the page', { topFrame: false }, { mode: 'local' }],
  ['a foreign page in the window', { url: 'https://evil.example/' }, { mode: 'local' }],
  ['a page of the site in the window', { url: 'https://lumari.example/signin' }, { mode: 'local' }],
  ['the page, without a token', {}, { mode: 'account', user: {} }],
  ['the page, with a username that is not a string', {}, { mode: 'account', token: 't', user: { username: {} } }],
  ['the page, without a result', {}, undefined],
])('a sign-in from %s is refused', async (_, from, result) => {
  const program = await startProgram();
  program.window('login').tellFrom(from, 'login-with-token', result);
  await settle();
  expect(program.pages).toEqual(['login/userSignBuild.html']);
  expect(program.log().at(-1)).toMatch(/^"login-with-token" (is refused from|came in an unknown form)/);
});

test('a message from the wrong kind of window is refused', async () => {
  const program = await startProgram();
  const { page } = await program.signIn();
  // The main page sends messages that belong to the matrix, ticket and sign-in windows. Their
  // contents are not the point: each must be refused because of the window it comes from.
  page.tell('set-matrix-rule', 'priority:high');
  page.tell('upload-logs', '42', null);
  page.tell('login-with-token', account());
  await settle();
  expect(program.log().slice(-3)).toEqual([
    expect.stringMatching(/^"set-matrix-rule" is refused from file:/),
    expect.stringMatching(/^"upload-logs" is refused/),
    expect.stringMatching(/^"login-with-token" is refused/),
  ]);
});

test('the device id survives a restart, and the sign-in page gets the whole record', async () => {
  const userDataFolder = dataFolder();
  // Each call starts the program anew on the same folder, so the second call acts as a restart.
  const ask = async () => (await startProgram({ userDataFolder })).window('login').page.ask('get-device-info');
  const device = await ask();
  // toEqual compares the whole record, so a field added to the device info must be added here too.
  expect(device).toEqual({
    platform: 'desktop',
    os: 'linux',
    device: expect.stringMatching(/^\S+ \S+$/),
    name: expect.any(String),
    version: '8010',
    id: expect.stringMatching(/^[\da-f]{24}$/),
    channel: 'website',
    campaign: '',
    websocket: '',
  });
  expect(await ask()).toEqual(device);
});

test('the main page\'s log messages go to the "web" log', async () => {
  const program = await startProgram();
  (await program.signIn()).page.tell('write-log', 'warn', 'The calendar is late');
  await settle();
  // The log name picks the file, and the entry holds the message without its level.
  expect(program.log('web/web.log')).toEqual(['The calendar is late']);
});
