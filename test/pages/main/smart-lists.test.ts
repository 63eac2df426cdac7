/*
 * Drives the main page with Playwright and checks the smart-list editor, the rows it leads to and
 * what reaches the store. A test fills a TestStore through its calls, opens the page on it, acts
 * through roles and labels, and reads the rows back. The store outlives the page, so a second page
 * on the same store stands for a restart.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { addTask, expectAccessible, focusedName, openTask, rowTitles, useMainPage } from './openMain.ts';
import { date } from './openWorkspace.ts';
import { addEvents, any, ruleOf } from './smartRule.ts';
import { TestStore } from './TestStore.ts';

const openMain = useMainPage();

/**
 * The exact name matters: otherwise Playwright matches parts of names, so "Add" would also find
 * "Add condition" and the click would fail on several matches.
 */
const click = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();
const condition = (page: Page, number: number) => page.getByRole('group', { name: `Condition ${number}` });

async function choose(page: Page, number: number, kind: string, ...values: string[]): Promise<void> {
  await condition(page, number).getByLabel('Property').selectOption(kind);
  for (const name of values) await condition(page, number).getByRole('button', { name }).click();
}

test('a smart list is made, used, opened again after a restart, changed and deleted', async () => {
  const store = new TestStore();
  // The 3 days count today, 15 January, so they end with the 17th: the items match though their
  // trip is in March, and "Later" on the 18th just misses.
  const items = ['Pack', 'Pay', 'Park'].map((title) => ({ title, isChecked: false, date: date('2025-01-17') }));
  await store.call('addTask', 1, { title: 'Trip', date: date('2025-03-01'), tags: ['home'], items });
  await store.call('addTask', 1, { title: 'Urgent', priority: 5, tags: ['home'] });
  await store.call('addTask', 1, { title: 'Later', date: date('2025-01-18'), tags: ['home'] });
  const first = (await openMain({ store })).page;
  await click(first, 'Add smart list');
  await first.keyboard.type('Soon');
  await choose(first, 1, 'Date', 'Next 7 days');
  await first.getByLabel('Number of days').fill('3');
  await first.getByLabel('How condition 2 is joined').selectOption('or');
  await choose(first, 2, 'Priority', 'High');
  // The new condition keeps the join it is created with. That has to be "and", since with "or" the
  // tag alone would bring in "Trip" and "Later".
  await click(first, 'Add condition');
  expect(await focusedName(first)).toBe('Property');
  await choose(first, 3, 'Tags', '#home');
  await expectAccessible(first);
  const editor = await first.getByRole('group', { name: 'Show everything where' }).ariaSnapshot();
  expect(editor).toContain('These two together');
  await click(first, 'Add');
  await expect.poll(() => rowTitles(first)).toEqual(['Urgent', 'Pack', 'Pay', 'Park']);

  const { page } = await openMain({ store });
  await addTask(page, 'New');
  // Ids follow the order of adding, so the new task is 4. Its day is the first of the 3, and its
  // tag comes from the third condition.
  expect((await store.call('getTasks', [4]))[0]).toMatchObject({ date: date('2025-01-15'), tags: ['home'] });
  await expectAccessible(page);
  await openTask(page, 'Trip');
  await page.getByRole('main').getByRole('checkbox', { name: 'Pack' }).click();
  await page.mouse.move(0, 0);
  await expect.poll(() => rowTitles(page)).toEqual(['New', 'Urgent', 'Pay', 'Park']);
  // The two presses of Space check off "Pay" and "Park", so the keyboard position has to move on
  // by itself when a row leaves.
  for (const key of ['ArrowDown', 'Space', 'Space']) await page.keyboard.press(key);
  await expect.poll(() => rowTitles(page)).toEqual(['New', 'Urgent']);

  await click(page, 'Edit smart list');
  expect(await page.getByRole('group', { name: 'Show everything where' }).ariaSnapshot()).toBe(editor);
  await click(page, 'Next 3 days');
  expect(await focusedName(page)).toBe('Next 3 days');
  await click(page, 'Remove condition 1');
  // Conditions are renumbered after a removal, so this removes what was condition 2. The tag is
  // left, which selects the four tasks by date, with the undated "Urgent" last.
  await click(page, 'Remove condition 1');
  expect(await focusedName(page)).toBe('Property');
  await click(page, 'Save');
  await expect.poll(() => rowTitles(page)).toEqual(['New', 'Later', 'Trip', 'Urgent']);

  await click(page, 'Delete smart list');
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click();
  await page.getByRole('heading', { name: 'Inbox' }).waitFor();
  expect([await store.call('getSmartLists'), await store.call('countTasksInList', 1)]).toEqual([[], 4]);
});

test('a smart list whose list was deleted says so and can be repaired, also after a failed write', async () => {
  const store = new TestStore();
  await store.call('addTask', 1, { title: 'Call Mei' });
  await store.call('addSmartList', 'Old', ruleOf(any('list', 'gone')));
  const { page } = await openMain({ store });
  await click(page, 'Old');
  await page.getByText('has been deleted').waitFor();
  await expectAccessible(page);
  await click(page, 'Edit conditions');
  await click(page, 'Deleted list');
  expect(await focusedName(page)).toBe('Deleted list');
  await condition(page, 1).getByRole('button', { name: 'Inbox' }).click();
  store.setWritable(false);
  await click(page, 'Save');
  expect(await page.getByRole('alert').textContent()).toContain('Not saved');
  store.setWritable(true);
  // The failed save must leave the editor open with its choices, since Inbox isn't chosen again.
  await click(page, 'Save');
  await expect.poll(() => rowTitles(page)).toEqual(['Call Mei']);
});

test('tasks, items and events come in this order, and all follow the clock past midnight', async () => {
  const store = new TestStore();
  const items = [{ title: 'Item', isChecked: false, date: date('2025-01-16') }];
  await store.call('addTask', 1, { title: 'Task', date: date('2025-01-16'), items });
  await addEvents(store, [
    { title: 'Event', start: date('2025-01-16 09:00').instant, end: date('2025-01-16 10:00').instant },
  ]);
  await store.call('addSmartList', 'Today', ruleOf(any('date', 'today')));
  const { page } = await openMain({ store, now: '2025-01-15T23:58+08:00' });
  await click(page, 'Today');
  await page.getByText('Nothing matches').waitFor();
  // The string means minutes and seconds: three minutes after 23:58 it is 00:01 on the 16th, the
  // day of the task, the item and the event.
  await page.clock.fastForward('03:00');
  await expect.poll(() => rowTitles(page)).toEqual(['Task', 'Item', 'Event']);
  await expectAccessible(page);
});
