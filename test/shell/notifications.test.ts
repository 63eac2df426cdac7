/*
 * Sends show-notification from the main page and plays the desktop's part by clicking, closing or
 * answering the notification that the in-memory desktop recorded. The tag links the three sides:
 * the page closes a notification by its tag and learns the result under it. Each tell needs a
 * settle before the notification can be picked from the list.
 */
import { expect, test, vi } from 'vitest';
import { settle, startProgram } from './program.ts';

const milk = { body: 'Buy milk', tag: 'task-1' };

test('the main page shows a notification, and a click on it brings the window back', async () => {
  const program = await startProgram();
  const window = await program.signIn();
  window.page.tell('show-notification', milk);
  await settle();
  const [notification] = program.desktop.notifications;
  // The message has no title, and the expected one is a date and time to the minute.
  expect(notification.options).toMatchObject({
    title: expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:\d\d$/),
    body: 'Buy milk',
    clickLabel: 'Open Lumarilist',
    actions: undefined,
  });
  // Without this the window would already be 'normal' and the click would prove nothing.
  window.hide();
  notification.click();
  expect(window.state).toBe('normal');
});

test('when two notifications share a tag, closing by tag closes the later one', async () => {
  const program = await startProgram();
  const { page } = await program.signIn();
  page.tell('show-notification', milk);
  page.tell('show-notification', milk);
  await settle();
  const [first, second] = program.desktop.notifications;
  // The desktop dismisses the first one. That must not unregister the tag, which now belongs to the second.
  first.close();
  page.tell('close-notification', milk.tag);
  await settle();
  expect(second.open).toBe(false);
});

test('on macOS "Complete" reaches the main page and brings its window back', async () => {
  const program = await startProgram({ os: 'darwin', locale: 'fr' });
  const window = await program.signIn();
  const completed = vi.fn();
  window.page.on('notify-complete', completed);
  window.page.tell('show-notification', milk);
  await settle();
  window.state = 'minimized';
  const [notification] = program.desktop.notifications;
  expect(notification.options.actions).toEqual(['Terminé']);
  // The index refers to the actions array, whose only entry is the translated "Complete".
  notification.chooseAction(0);
  expect(completed).toHaveBeenCalledOnce();
  expect(window.state).toBe('normal');
});

test('the page learns whether the desktop has taken a notification, and a failure isn’t logged', async () => {
  const program = await startProgram();
  const { page } = await program.signIn();
  const onResult = vi.fn();
  page.on('notification-result', onResult);
  // Taken after sign-in, so the final check sees only entries written by the two notifications.
  const logLength = program.log().length;
  for (const isShown of [false, true]) {
    page.tell('show-notification', milk);
    await settle();
    // Notifications accumulate in the list, so the last one belongs to the current round. Nothing
    // is reported to the page until the desktop answers.
    program.desktop.notifications.at(-1)?.answer(isShown);
    await settle();
  }
  expect(onResult.mock.calls).toEqual([
    [milk.tag, false],
    [milk.tag, true],
  ]);
  // Two notifications leave one entry: the refused one adds none.
  expect(program.log().slice(logLength)).toEqual(['notification show']);
});

test('showing a notification is a no-op on a desktop without notifications', async () => {
  const program = await startProgram({ notifications: false });
  (await program.signIn()).page.tell('show-notification', milk);
  await settle();
  expect(program.log().at(-1)).not.toMatch(/notification/);
});
