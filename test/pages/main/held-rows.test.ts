// Quick clicks down a list. The hand is already on its way to the next row, so each click lands where that row was
// before the first one.
import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { focusedName, openTask, pressByScreenReader, rowTitles, useMainPage } from './openMain.ts';
import { date } from './openWorkspace.ts';
import { any, ruleOf } from './smartRule.ts';
import { TestStore } from './TestStore.ts';

const openMain = useMainPage();

/** A double click is over by then, and a list that wouldn't wait has moved its rows. */
const PAUSE_MS = 600;

/**
 * Measures all targets before the first click and then clicks at those coordinates, whatever is
 * there by then. A locator's own click would find its element again and follow a row that has
 * moved, which would hide the very mistake these tests look for. The targets must be on one page
 * and already in view, since nothing here scrolls to them.
 */
async function clickInPlace(...targets: Locator[]): Promise<void> {
  const boxes = await Promise.all(targets.map((target) => target.boundingBox()));
  for (const box of boxes) {
    // The box is null for an element that isn't visible.
    if (!box) throw new Error('There is nothing to click.');
    await targets[0].page().mouse.click(box.x + box.width / 2, box.y + box.height / 2);
    // This waits in real time, so it also works while the page's clock is paused.
    await targets[0].page().waitForTimeout(PAUSE_MS);
  }
}

/**
 * The search is limited to the main pane because the details have checkboxes too. It is exact
 * because "Task 1" would otherwise match "Task 10" as well.
 */
const checkbox = (page: Page, title: string) =>
  page.getByRole('main').getByRole('checkbox', { name: title, exact: true });

const scrollTop = (page: Page) => page.locator('.virtual-list').evaluate((list) => list.scrollTop);

/**
 * Each task is added before the next one is begun, so the list's order follows the numbers.
 */
async function openLongList(count: number) {
  const store = new TestStore();
  for (let number = 1; number <= count; number++) await store.call('addTask', 1, { title: `Task ${number}` });
  return openMain({ store });
}

/** Stops the timer that would also end the wait for the mouse. */
const pauseClock = (page: Page) => page.clock.pauseAt('2025-01-15T10:10+08:00');

test.each([
  ['a list', 'Inbox', [...'DEFCBA']],
  ['a smart list', 'Today', [...'DEF']],
  ['a day of the calendar', 'Calendar', [...'DEFABC']],
])('in %s, each click ticks its own task, and the rows move when the mouse leaves', async (_, view, settled) => {
  // A, B and C end up completed. The list shows them below the open tasks in reverse order, the
  // smart list drops them, and the calendar's day keeps them in their old order.
  const store = new TestStore();
  for (const title of 'ABCDEF') await store.call('addTask', 1, { title, date: date('2025-01-15') });
  await store.call('addSmartList', 'Today', ruleOf(any('date', 'today')));
  const { page } = await openMain({ store });
  await page.getByRole('button', { name: view, exact: true }).click();
  await pauseClock(page);
  await checkbox(page, 'F').waitFor();
  // "E" is ticked by mistake.
  await clickInPlace(...[...'ABECE'].map((title) => checkbox(page, title)));
  // Shift alone does nothing in a list, so it mustn't release the rows as Tab or an arrow key
  // would.
  await page.keyboard.press('Shift');
  expect(await rowTitles(page)).toEqual([...'ABCDEF']);
  // This point in the window's corner is outside the list, so the mouse has left it.
  await page.mouse.move(5, 5);
  await expect.poll(() => rowTitles(page)).toEqual(settled);
});

test('a key or a screen reader’s press moves the ticked rows first, and then acts on the new order', async () => {
  const store = new TestStore();
  for (const title of 'ABCDEFG') await store.call('addTask', 1, { title });
  const { page } = await openMain({ store });
  await pauseClock(page);
  await clickInPlace(checkbox(page, 'A'), checkbox(page, 'C'));
  await page.keyboard.press('ArrowDown');
  const focusAndRows = async () => [await focusedName(page), (await rowTitles(page)).join('')];
  // C was ticked last, so ↓ goes to D, the next open task below it. Had the key acted on the old
  // place by number, the third row of the new order, E, would have the focus.
  await expect.poll(focusAndRows).toEqual(['D', 'BDEFGCA']);
  await clickInPlace(checkbox(page, 'D'));
  await page.keyboard.press('Tab');
  await expect.poll(focusAndRows).toEqual(['E', 'BEFGDCA']);
  // No open task is left below this one.
  await clickInPlace(checkbox(page, 'G'));
  await page.keyboard.press('Tab');
  // The focus goes up to F instead. The letters read as before because G now heads the completed
  // tasks, right where it stood as the last open one.
  await expect.poll(focusAndRows).toEqual(['F', 'BEFGDCA']);
  await clickInPlace(checkbox(page, 'B'));
  // Otherwise both would be completed at the same time.
  await page.clock.runFor(1000);
  await checkbox(page, 'E').focus();
  await pressByScreenReader(checkbox(page, 'E'));
  // While the clock stands still, completed tasks share one time and are listed in reverse order
  // of adding: G, D, C, B, A. E was completed a second later and comes before them.
  await expect.poll(focusAndRows).toEqual(['F', 'FEGDCBA']);
});

test('the keys go on from the next row also if ticked ones move late, or if another is deleted', async () => {
  const store = new TestStore();
  for (const title of 'ABCDE') await store.call('addTask', 1, { title });
  const { page } = await openMain({ store });
  // The updates stay unanswered until release is called, so the mouse has left the list before the
  // rows can move.
  const release = store.hold('updateTask');
  await clickInPlace(checkbox(page, 'C'), checkbox(page, 'D'));
  await page.mouse.move(5, 5);
  release();
  await expect.poll(() => rowTitles(page)).toEqual([...'ABEDC']);
  await page.keyboard.press('ArrowDown');
  // D was ticked last and has moved below E, yet E is the row that followed it.
  expect(await focusedName(page)).toBe('E');

  await clickInPlace(checkbox(page, 'A'), page.getByRole('button', { name: 'Delete “B”' }));
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click();
  // "Completed" has a row, too. That of "B" is empty at first.
  await expect.poll(() => page.getByRole('main').getByRole('listitem').count()).toBe(5);
  // Four of those five rows are the tasks E, A, D and C. The dialog must be gone before Tab is
  // pressed, or the key would still belong to it.
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await page.keyboard.press('Tab');
  expect(await focusedName(page)).toBe('E');

  // "D" was completed before, so opening it doesn't lead on.
  await clickInPlace(checkbox(page, 'E'), page.getByText('D', { exact: true }));
  await page.keyboard.press('ArrowUp');
  // E becomes the first of the completed tasks, so the order of the letters stays the same. Going
  // up from the opened D leads to A.
  await expect.poll(() => rowTitles(page)).toEqual([...'EADC']);
  expect(await focusedName(page)).toBe('A');
});

test('Escape leads back to a task whose neighbours have been completed meanwhile', async () => {
  const store = new TestStore();
  for (const title of 'ABCDE') await store.call('addTask', 1, { title });
  const { page } = await openMain({ store });
  const detail = await openTask(page, 'D');
  await detail.getByLabel('Title').click();
  // The focus is in the details meanwhile, so these presses change the list around D without the
  // mouse or the keys being in it.
  for (const title of 'EC') await pressByScreenReader(checkbox(page, title));
  await expect.poll(() => rowTitles(page)).toEqual([...'ABDCE']);
  await page.keyboard.press('Escape');
  expect(await focusedName(page)).toBe('D');
});

test('when the last task has been completed in its details, ↓ leads to the one above', async () => {
  const { page } = await openLongList(3);
  const detail = await openTask(page, 'Task 3');
  await detail.getByRole('checkbox', { name: 'Completed' }).click();
  await page.getByRole('heading', { name: 'Completed' }).waitFor();
  for (const key of ['Escape', 'ArrowDown']) await page.keyboard.press(key);
  // Below Task 3 there was no other open task, so its neighbour above is the one to go on from.
  expect(await focusedName(page)).toBe('Task 2');
});

test('the list doesn’t scroll away with a ticked task that has been opened or nearly deleted', async () => {
  const { page } = await openLongList(25);
  // The first click ticks the row and the second opens it in the same place, as the row mustn't
  // move between them.
  await clickInPlace(checkbox(page, 'Task 3'), page.getByText('Task 3', { exact: true }));
  // Moving onto the details pane counts as leaving the list.
  await page.getByRole('complementary').hover();
  await expect.poll(async () => (await rowTitles(page))[2]).toBe('Task 4');
  // A list that kept the opened row in view would have followed Task 3 down to the completed ones.
  expect(await scrollTop(page)).toBe(0);
  await page.keyboard.press('ArrowDown');
  expect(await focusedName(page)).toBe('Task 4');

  await clickInPlace(checkbox(page, 'Task 4'), page.getByText('Task 4', { exact: true }));
  // The mouse is still over the list here, so it is the key that lets Task 4 move, and the focus
  // must go to the row after its old place.
  await page.keyboard.press('ArrowDown');
  expect(await focusedName(page)).toBe('Task 5');

  await clickInPlace(checkbox(page, 'Task 5'), page.getByRole('button', { name: 'Delete “Task 5”' }));
  await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await page.keyboard.press('ArrowDown');
  // Cancelling leaves Task 5 completed but not deleted, so the keys go on from where it was.
  expect(await focusedName(page)).toBe('Task 6');
  expect(await scrollTop(page)).toBe(0);
});

test.each([
  [27, 'at once'],
  [60, 'at once'],
  [27, 'only after Escape'],
])(
  'with %i tasks, ↓ leads to the next one after a task that was completed in its details has moved %s',
  async (count, when) => {
    const { page, store } = await openLongList(count);
    const detail = await openTask(page, 'Task 3');
    const release = store.hold('updateTask');
    // Released before the tick, the update is answered without delay. In the third case it stays
    // pending until Escape has closed the details.
    if (when === 'at once') release();
    await detail.getByRole('checkbox', { name: 'Completed' }).click();
    // The third row shows Task 4 as soon as Task 3 has left its place between Tasks 2 and 4.
    const hasMoved = () => expect.poll(async () => (await rowTitles(page))[2]).toBe('Task 4');
    if (when === 'at once') await hasMoved();
    await page.keyboard.press('Escape');
    release();
    await hasMoved();
    // The row that Escape returns to has moved far down, but the list must stay at its top.
    expect(await scrollTop(page)).toBe(0);
    await page.keyboard.press('ArrowDown');
    expect(await focusedName(page)).toBe('Task 4');

    await openTask(page, 'Task 10');
    await detail.getByLabel('Date', { exact: true }).fill('2025-01-20');
    // Dated tasks come before undated ones, so the date lifts Task 10 from the middle of the list
    // to the first row.
    await expect.poll(async () => (await rowTitles(page))[0]).toBe('Task 10');
    for (const key of ['Escape', 'ArrowDown']) await page.keyboard.press(key);
    // The next task is the one that followed Task 10 at its old place, not Task 1, which follows
    // it now.
    expect(await focusedName(page)).toBe('Task 11');
  },
);

test('by keyboard, ↓ also leads from a completed task to the next, even if a repeat has moved past that', async () => {
  const store = new TestStore();
  await store.call('addTask', 1, { title: 'Run', date: date('2025-01-15'), repeatRule: 'RRULE:FREQ=DAILY' });
  for (const title of ['Swim', 'Read']) await store.call('addTask', 1, { title, date: date('2025-01-15') });
  for (const title of ['Cook', 'Rest']) await store.call('addTask', 1, { title });
  const { page } = await openMain({ store });
  await checkbox(page, 'Run').press('Space');
  // Completing a daily repeat moves its date on to January 16, so Run stays open and goes below
  // the two tasks of the 15th.
  await expect.poll(() => rowTitles(page)).toEqual(['Swim', 'Read', 'Run', 'Cook', 'Rest']);
  await page.keyboard.press('Enter');
  await page.getByRole('checkbox', { name: 'Completed' }).press('Space');
  // Enter had opened Swim, the task after Run's old place, so Swim is the one completed in the
  // details.
  await expect.poll(() => rowTitles(page)).toEqual(['Read', 'Run', 'Cook', 'Rest', 'Swim']);
  for (const key of ['Escape', 'ArrowDown']) await page.keyboard.press(key);
  // Read came directly after Swim before Swim was completed. Run, which had stood above both, is
  // no longer in between.
  expect(await focusedName(page)).toBe('Read');

  // "Read" and "Cook" move only after the focus has left the list, and so does "Read" when it is reopened.
  for (const [keys, order, next] of [
    [['Space', 'ArrowDown', 'Space'], /^Run Rest/, 'Rest'],
    [['End', 'ArrowUp', 'Space'], /^Read Run/, 'Swim'],
  ] as const) {
    // The first round completes Read and Cook, and Tab returns to Rest, the task after Cook. The
    // second reopens Read, which stood just above Swim among the completed tasks, so Tab returns
    // to Swim.
    const release = store.hold('updateTask');
    // Shift+Tab takes the focus out of the list while the updates are still held, so the list must
    // remember where to go on.
    for (const key of [...keys, 'Shift+Tab']) await page.keyboard.press(key);
    release();
    await expect.poll(async () => (await rowTitles(page)).join(' ')).toMatch(order);
    await page.keyboard.press('Tab');
    expect(await focusedName(page)).toBe(next);
  }
});

test.each([
  ['has left the calendar’s day', 'calendar', ['Run'], []],
  ['has left a smart list with its items', 'smart:1', ['Run', 'Water'], []],
  ['belongs further down the list', 'list:1', ['Rest', 'Run'], ['Rest', 'Run']],
])('a completed repeat that %s opens but can’t be ticked before it moves', async (_, view, clicked, settled) => {
  // Run has the id 2, as it is added after Rest. The tick moves it a week on, from January 15 to
  // 22, which takes it out of both views of today and puts it below Rest in the list.
  const store = new TestStore();
  const items = [{ title: 'Water', isChecked: false, date: date('2025-01-15') }];
  await store.call('addTask', 1, { title: 'Rest', date: date('2025-01-16'), repeatRule: 'RRULE:FREQ=DAILY' });
  await store.call('addTask', 1, { title: 'Run', date: date('2025-01-15'), repeatRule: 'RRULE:FREQ=WEEKLY', items });
  await store.call('addSmartList', 'Today', ruleOf(any('date', 'today')));
  await store.call('setPreference', 'view', view);
  const { page } = await openMain({ store });
  await pauseClock(page);
  await clickInPlace(checkbox(page, 'Run'));
  // The mark shows that the new order is known and that the row is only waiting to move. Clicks
  // before that would test something else.
  await page.locator('.is-leaving').first().waitFor();
  await clickInPlace(...clicked.map((title) => checkbox(page, title)));
  // Another accepted tick would have moved the date on to January 29, and one on Water would have
  // checked the item.
  expect(await store.call('getTasks', [2])).toMatchObject([
    { date: date('2025-01-22'), items: [{ isChecked: false }] },
  ]);
  const title = page.locator('.row-title', { hasText: 'Run' });
  await title.click();
  await expect.poll(() => page.getByRole('complementary').getByLabel('Title').inputValue()).toBe('Run');
  // Eight seconds pass in two steps of four, and the row stays because each small move of the
  // mouse starts the wait again. The two values of x differ so that the mouse does move.
  for (const x of [1, 2]) {
    await page.clock.runFor(4000);
    expect((await rowTitles(page))[0]).toBe('Run');
    await title.hover({ position: { x, y: 9 } });
  }
  // Five seconds without a move are enough, though the mouse is still on the row.
  await page.clock.runFor(5000);
  await expect.poll(() => rowTitles(page)).toEqual(settled);
});

test('after two repeats have changed places, the keys go on from the row below both', async () => {
  const store = new TestStore();
  await store.call('addTask', 1, { title: 'Run', date: date('2025-01-15'), repeatRule: 'RRULE:FREQ=WEEKLY' });
  await store.call('addTask', 1, { title: 'Rest', date: date('2025-01-16'), repeatRule: 'RRULE:FREQ=DAILY' });
  await store.call('addTask', 1, { title: 'Swim', date: date('2025-01-23') });
  const { page } = await openMain({ store });
  await clickInPlace(checkbox(page, 'Rest'), checkbox(page, 'Run'));
  await page.keyboard.press('ArrowDown');
  // Rest goes from the 16th to the 17th and Run from the 15th to the 22nd, so Rest is now above
  // Run. It was the row after Run before, but going on there would lead backwards.
  expect(await focusedName(page)).toBe('Swim');
  expect(await rowTitles(page)).toEqual(['Rest', 'Run', 'Swim']);
});

test('rows that were ticked before the user scrolled on don’t shift the visible ones when they move', async () => {
  const { page, store } = await openLongList(60);
  // An old completion time puts this task at the very end, below the two that are about to be
  // completed.
  await store.call('addTask', 1, { title: 'Last', completedTime: 1 });
  await clickInPlace(checkbox(page, 'Task 1'), checkbox(page, 'Task 2'));
  await expect.poll(() => page.locator('.is-leaving').count()).toBe(2);
  await page.mouse.wheel(0, 400);
  const top = async () => (await checkbox(page, 'Task 20').boundingBox())?.y;
  // The wheel's effect comes later than the call, so the position is taken only after the row has
  // come up.
  await expect.poll(top).toBeLessThan(600);
  const before = await top();
  await page.mouse.move(5, 5);
  await expect.poll(async () => (await rowTitles(page))[0]).toBe('Task 3');
  // Two rows have gone from above the visible part, so the list must reduce its scroll position by
  // their height to keep Task 20 in place.
  expect(await top()).toBe(before);
  // Its row has yet to be loaded.
  await page.keyboard.press('End');
  // The focus can arrive only after the row has been loaded, hence the polling.
  await expect.poll(() => focusedName(page)).toBe('Last');
});

test('the list doesn’t scroll when all tasks of a section have been ticked', async () => {
  const store = new TestStore();
  // These times lie far before those of A, B and C, so the twenty tasks stay below them and give
  // the list enough height to scroll.
  for (let number = 1; number <= 20; number++) await store.call('addTask', 1, { completedTime: number });
  for (const title of 'ABC') await store.call('addTask', 1, { title });
  const { page } = await openMain({ store });
  await checkbox(page, 'A').click();
  await page.mouse.wheel(0, 40);
  await expect.poll(() => scrollTop(page)).toBe(40);
  await clickInPlace(checkbox(page, 'B'), checkbox(page, 'C'));
  // The new order has arrived: "A" and "B" will move below "C".
  await expect.poll(() => page.locator('.is-leaving').count()).toBe(2);
  await page.mouse.move(5, 5);
  await expect.poll(async () => (await rowTitles(page))[0]).toBe('C');
  // The section of open tasks has vanished with its last row, and the position must stay at the 40
  // pixels that the wheel had set.
  expect(await scrollTop(page)).toBe(40);
});

test('each click removes its own tag or checklist item, and the gaps close when the mouse leaves the pane', async () => {
  const store = new TestStore();
  // The long title wraps over several lines. With rows of unequal height, a gap that closed too
  // early would put the next click on another item.
  const titles = ['Eggs', 'Milk '.repeat(30), 'Tea', 'Rice', 'Salt', 'Figs'];
  const items = titles.map((title) => ({ title, isChecked: false, date: null }));
  const tags = ['a', 'bb', 'ccc', 'tags of a second line'];
  await store.call('addTask', 1, { title: 'Shop', items, tags });
  const { page } = await openMain({ store });
  const detail = await openTask(page, 'Shop');
  await pauseClock(page);
  // The name matches in part, so a title's beginning would do. An item that isn't visible counts
  // as 0.
  const top = async (title: string) => (await detail.getByRole('checkbox', { name: title }).boundingBox())?.y ?? 0;
  const [first, last] = [await top('Eggs'), await top('Figs')];
  await clickInPlace(
    ...['a', 'bb', tags[3]].map((tag) => detail.getByRole('button', { name: `Remove tag ${tag}` })),
    ...[2, 3, 5, 1].map((line) => detail.getByRole('button', { name: `Remove item ${line}` })),
  );
  expect(await store.call('getTasks', [1])).toMatchObject([
    { tags: ['ccc'], items: [{ title: 'Rice' }, { title: 'Figs' }] },
  ]);
  // Neither the removed tags nor the four removed items have pulled up the last item.
  expect(await top('Figs')).toBe(last);
  await page.mouse.move(5, 5);
  // Rice is the first item now, and it stands even higher than Eggs did, because the second line
  // of tags above the items has closed too.
  await expect.poll(() => top('Rice')).toBeLessThan(first);
});
