// Where typed text goes. These tests use only real keys and clicks, since `fill` and `press` move the focus themselves.
import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { focusedName, openTask, pressByScreenReader, rowTitles, useMainPage } from './openMain.ts';
import { date } from './openWorkspace.ts';
import { TestStore } from './TestStore.ts';

/**
 * The tests act on the main page with keys and clicks, then compare what has the focus, what the
 * rows show and what the store holds. Most of them fill a `TestStore` first and open the page on
 * it, so the ids in the expectations follow the order of the `addTask` calls. Changes reach the
 * store some time after the key, hence the polling. A check without polling asserts something that
 * must already be true at that moment. `store.hold` keeps back calls of one method until the
 * function it returns is called, which makes a slow store repeatable.
 */
const openMain = useMainPage();

/** Empties a date or time field, starting in its first segment. */
const EMPTY_FIELD = ['Backspace', 'Tab', 'Backspace', 'Tab', 'Backspace'];

/** The returned function switches to another window and back. Playwright normally hides that from the page. */
async function openOtherWindow(page: Page) {
  // The wait for the popup has to be set up before the popup opens, or the event could be missed.
  // `void` keeps the window object from becoming the result of the evaluation.
  const [other] = await Promise.all([page.waitForEvent('popup'), page.evaluate('void open("about:blank")')]);
  const session = await page.context().newCDPSession(page);
  // The order matters: the last command must be the one that turns the emulation off. While it is
  // on, the page counts as focused even behind another window.
  for (const enabled of [true, false]) await session.send('Emulation.setFocusEmulationEnabled', { enabled });
  // The new window has opened in front, so the page has to come back before the test starts
  // typing.
  await page.bringToFront();
  return async () => {
    await other.bringToFront();
    // This proves that the page really lost the focus. Without it, a test could pass although no
    // switch had taken place.
    expect(await page.evaluate('document.hasFocus()')).toBe(false);
    await page.bringToFront();
  };
}

/** Clicks twice, the second time this far away. Chromium gets both clicks at once, however busy the computer is. */
async function doubleClick(target: Locator, slip: { x?: number; y?: number }) {
  // The place is measured once, before either click. If the first click moves or removes the
  // target, the second still goes to the old place and hits whatever lies there by then.
  const box = await target.boundingBox();
  if (!box) throw new Error('There is nothing to click.');
  const page = target.page();
  const session = await page.context().newCDPSession(page);
  // Both clicks have a `clickCount` of 1, so the page gets two single clicks and no `dblclick`
  // event. The messages are sent in order, but none waits for the answer to the one before.
  const clickAt = (x: number, y: number) =>
    (['mousePressed', 'mouseReleased'] as const).map((type) =>
      session.send('Input.dispatchMouseEvent', { type, x, y, button: 'left', clickCount: 1 }),
    );
  // The first click hits the centre, and the slip is added for the second. With { x: -8, y: 5 }
  // that one lands 8 pixels further left and 5 further down.
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
  await Promise.all([...clickAt(x, y), ...clickAt(x + (slip.x ?? 0), y + (slip.y ?? 0))]);
}

// No step ends with Enter except the last, so the click on the next field has to complete the tag
// by itself and still put the focus where it landed.
test('after a click out of the tag field or an incomplete time, text goes where the user clicked', async () => {
  const store = new TestStore();
  await store.call('addTask', 1, { title: 'Report' });
  const { page } = await openMain({ store });
  await openTask(page, 'Report');
  for (const [label, text] of [
    ['Tags', 'work'],
    ['Text', 'By Friday'],
    ['Time', '09'],
    ['Add a task', 'Call Mei\n'],
  ]) {
    // A point close to the left edge hits the first segment of the time field, so "09" becomes the
    // hour and the minutes stay empty.
    await page.getByLabel(label, { exact: true }).click({ position: { x: 16, y: 12 } });
    await page.keyboard.type(text);
  }
  // `date: null` shows that an hour alone schedules nothing. "Call Mei" as the second task shows
  // that the unfinished time didn't hold back the click after it.
  await expect
    .poll(() => store.call('getTasks', [1, 2]))
    .toMatchObject([{ tags: ['work'], content: 'By Friday', date: null }, { title: 'Call Mei' }]);
});

// Task ids equal the numbers in the titles here. Number 198 is a note, which has no checkbox to
// tick.
test('the arrow keys work while the last rows load, and go on from checkbox to checkbox after a note', async () => {
  const store = new TestStore();
  for (let number = 1; number <= 200; number++) {
    await store.call('addTask', 1, { title: `Task ${number}`, isNote: number === 198 });
  }
  const { page } = await openMain({ store });
  await page.getByText('Task 1', { exact: true }).waitFor();
  // The hold starts only after the first row is visible. From then on, rows that are still to be
  // loaded stay away while the three keys are pressed.
  const release = store.hold('getTasks');
  for (const key of ['Tab', 'End', 'ArrowUp']) await page.keyboard.press(key);
  release();
  // End leads to Task 200 and ArrowUp to Task 199, though both keys came before the rows were
  // released.
  await expect.poll(() => focusedName(page)).toBe('Task 199');
  // The first ArrowUp goes to the note, 198, and the second to 197, where Space must find the
  // checkbox again.
  for (const key of ['ArrowUp', 'ArrowUp', 'Space']) await page.keyboard.press(key);
  await expect.poll(() => store.call('getTaskIdsInList', 1)).toMatchObject({ completed: [197] });
});

test('on a checkbox Enter opens the task, and each Space ticks another one, however slow the store is', async () => {
  const store = new TestStore();
  await store.call('addTask', 1, { title: 'Daily', date: date('2025-01-15'), repeatRule: 'RRULE:FREQ=DAILY' });
  for (const title of ['One', 'Two', 'Three']) await store.call('addTask', 1, { title, isNote: title === 'Two' });
  const { page } = await openMain({ store });
  await page.getByText('Three').waitFor();
  // No update gets through until the release, so the focus and the announcements below can't
  // depend on a finished save.
  const release = store.hold('updateTask');
  const spoken = [];
  for (const key of ['Tab', 'Enter', 'Space', 'Space', 'Space']) {
    await page.keyboard.press(key);
    // The status is read right after each key, without polling. An announcement that waited for
    // the store would be missing here.
    spoken.push(await page.locator('[role=status].visually-hidden').textContent());
  }
  // Enter opens the details but leaves the focus in the list, so the first Space still ticks
  // "Daily". The third Space skips "Two", which is a note, and ticks "Three".
  expect(spoken).toEqual(['', 'Details: Daily', 'Completed: Daily', 'Completed: One', 'Completed: Three']);
  expect(await page.getByRole('complementary').getByLabel('Title').inputValue()).toBe('Daily');
  release();
  // Completed tasks come last, the latest one first, so "Three" stands above "One". "Daily" stays
  // on top because ticking it only moves it to its next date.
  await expect.poll(() => rowTitles(page)).toEqual(['Daily', 'Two', 'Three', 'One']);

  // "Daily" is the only open task now. Its box gives the focus up, so that it isn't ticked twice.
  for (const key of ['Space', 'Space']) await page.keyboard.press(key);
  // With no box focused, the arrow key must still find its way back into the list.
  await page.keyboard.press('ArrowDown');
  expect(await focusedName(page)).toBe('Daily');

  // End goes to "One", the last row. The first Space opens it again, and the second does the same
  // for "Three", the only completed task left.
  for (const key of ['End', 'Space', 'Space']) await page.keyboard.press(key);
  await expect.poll(() => rowTitles(page)).toEqual(['Daily', 'One', 'Two', 'Three']);
  // The date counts the ticks: one before the release makes it the 16th, and one of the two Spaces
  // after it the 17th. A further tick would give the 18th.
  expect(await store.call('getTasks', [1])).toMatchObject([{ date: date('2025-01-17') }]);
});

test('text typed after a click on a checkbox or after a deletion by mouse changes nothing', async () => {
  const store = new TestStore();
  await store.call('addTask', 1, { title: 'Daily', date: date('2025-01-15'), repeatRule: 'RRULE:FREQ=DAILY' });
  const bins = await store.call('addTask', 1, {
    title: 'Bins',
    date: date('2025-01-20'),
    repeatRule: 'RRULE:FREQ=WEEKLY',
  });
  for (const title of ['One', 'Two', 'Three', 'Four', 'Five']) await store.call('addTask', 1, { title });
  const { page } = await openMain({ store });
  // "Daily" and "Bins" take ids 1 and 2, so "One" is 3. It has to remain the only completed id
  // through the whole test.
  const completed = async () => (await store.call('getTaskIdsInList', 1)).completed;
  // The first blank also stands for one that follows a long pause.
  const text = ' Buy a new lamp';
  await page.getByRole('checkbox', { name: 'One' }).click();
  await page.keyboard.type(text);
  await expect.poll(completed).toEqual([3]);
  // A double click ticks a repeating task once, from the 15th to the 16th. The tick in its details
  // further down makes it the 17th, and the blanks in the typed text must add nothing.
  await page.getByRole('checkbox', { name: 'Daily' }).dblclick();
  await page.keyboard.type(text);

  // A checkbox had the focus before the click that opens the task.
  for (let step = 0; step < 3; step++) await page.keyboard.press('ArrowDown');
  // This makes sure that a checkbox has the focus before the mouse is used again. Otherwise the
  // next step would not test a focus left over in the list.
  expect(await focusedName(page)).toBe('Two');
  const repeating = await openTask(page, 'Daily');
  await repeating.getByRole('checkbox', { name: 'Completed' }).click();
  await page.keyboard.type(text);
  const detail = await openTask(page, 'Three');
  for (const deleteButton of [
    detail.getByRole('button', { name: 'Delete' }),
    page.getByRole('button', { name: 'Delete “Four”' }),
  ]) {
    await deleteButton.click();
    // The hold comes before the confirming click, so the deletion is still under way while text,
    // Cancel and Escape arrive.
    const release = store.hold('deleteTask');
    await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click();
    await page.keyboard.type(text);
    // It's too late to cancel.
    await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click({ force: true });
    await page.keyboard.press('Escape');
    // The dialog has to stay open until the store answers, since closing it would look as if the
    // deletion had been cancelled.
    expect(await page.getByRole('dialog').count()).toBe(1);
    release();
    // The text is typed once more after the dialog is gone, because the focus has then moved to a
    // new place where a blank could press something.
    await page.getByRole('dialog').waitFor({ state: 'detached' });
    await page.keyboard.type(text);
  }
  expect(await completed()).toEqual([3]);
  expect(await store.call('getTasks', [1])).toMatchObject([{ date: date('2025-01-17') }]);
  await page.keyboard.press('ArrowDown');
  // "Three" and "Four" are deleted, so the row after them is next, and the list has kept its
  // place.
  expect(await focusedName(page)).toBe('Five');

  const scheduled = await openTask(page, 'Bins');
  await scheduled.getByLabel('Reminder').click();
  await scheduled.getByRole('button', { name: 'Unschedule' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Unschedule' }).click();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await page.keyboard.type(text);
  // The whole task is compared, so only the date and the rule may differ. A blank that ticked the
  // task or a letter that reached its title would show up here.
  expect(await store.call('getTasks', [bins.id])).toEqual([{ ...bins, date: null, repeatRule: null }]);
});

test('after a mouse click, a screen reader still goes on from row to row, and chooses by letter', async () => {
  const store = new TestStore();
  const tags = ['home', 'house'];
  for (const title of ['One', 'Two', 'Three', 'Four']) await store.call('addTask', 1, { title });
  await store.call('addTask', 1, { title: 'Five', tags });
  const { page } = await openMain({ store });
  await openTask(page, 'One');
  // It moves the focus by itself, and presses a control with a key or with a click that has no mouse behind it.
  const box = (title: string) => page.getByRole('main').getByRole('checkbox', { name: title });
  await box('One').focus();
  // The text cursor is put into the row, as it stands there when a screen reader has read up to
  // it.
  await box('One').evaluate((element) => getSelection()?.collapse(element.closest('li')));
  await page.keyboard.press('Space');
  // The focus moves on to "Two" although the list was last used with the mouse, in `openTask`.
  expect(await focusedName(page)).toBe('Two');
  await expect.poll(() => rowTitles(page)).toEqual(['Two', 'Three', 'Four', 'Five', 'One']);
  // It reads on from the text cursor.
  const rowAtCursor = () =>
    page.evaluate(() => {
      // The selection's anchor is either a text node or an element with the index of a child. In a
      // text node `childNodes` is empty, so the anchor itself is used, and its parent element
      // leads to the row.
      const { anchorNode, anchorOffset } = getSelection() as Selection;
      const node = anchorNode?.childNodes[anchorOffset] ?? anchorNode;
      return (node instanceof Element ? node : node?.parentElement)?.closest('li')?.textContent;
    });
  expect(await rowAtCursor()).toBe('Two');
  await openTask(page, 'Four');
  await box('Two').focus();
  // Here the checkbox gets a click without a mouse instead of a key. The focus has to move on in
  // the same way, from "Two" to "Three".
  await pressByScreenReader(box('Two'));
  expect(await focusedName(page)).toBe('Three');

  const detail = await openTask(page, 'Five');
  // The letter chooses a priority, stored as 5, although the task was opened with the mouse just
  // before.
  await detail.getByLabel('Priority').press('h');
  // The second cross comes to lie beside the place of the first one.
  for (const tag of tags) await pressByScreenReader(detail.getByRole('button', { name: `Remove tag ${tag}` }));
  await expect.poll(() => store.call('getTasks', [5])).toMatchObject([{ priority: 5, tags: [] }]);
  // After this deletion the focus goes to the next row, "Four", so the Enter that follows opens
  // that task and `detail` then shows it.
  await page.getByRole('button', { name: 'Delete “Three”' }).press('Enter');
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).press('Enter');
  await expect.poll(() => focusedName(page)).toBe('Four');
  await page.keyboard.press('Enter');
  await detail.getByRole('button', { name: 'Delete' }).press('Enter');
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).press('Enter');
  await expect.poll(() => rowTitles(page)).toEqual(['Five', 'Two', 'One']);
  // After a deletion in the details, the text cursor already stands at "Five". ArrowDown must go
  // to that row and not past it.
  expect(await rowAtCursor()).toBe('Five');
  await page.keyboard.press('ArrowDown');
  expect(await focusedName(page)).toBe('Five');
});

test('a typed text doesn’t press what was clicked before it, or choose another option there', async () => {
  const store = new TestStore();
  const items = ['Eggs', 'Milk', 'Tea', 'Rice'].map((title) => ({ title, isChecked: false, date: null }));
  // `as const` keeps the type of `reminder` at the literal 'armed'. Otherwise it would widen to
  // `string`.
  const schedule = { date: date('2025-01-20 08:00'), repeatRule: 'RRULE:FREQ=WEEKLY', reminder: 'armed' } as const;
  const task = await store.call('addTask', 1, { title: 'Shop', items, ...schedule });
  const { page } = await openMain({ store });
  const detail = await openTask(page, 'Shop');
  const stored = async () => (await store.call('getTasks', [1]))[0];
  // The text holds each kind of dangerous key: an "N" that could choose an option, blanks that
  // could press a control, and an Enter at the end.
  const text = 'New lamp for Jo\n';
  // Once "Eggs" is gone, "Milk" is item 1. A blank that pressed its bin would remove a second
  // item.
  await detail.getByRole('button', { name: 'Remove item 1' }).click();
  await page.keyboard.type(text);
  await detail.getByLabel('Reminder').click();
  await page.keyboard.type(text);
  await detail.getByLabel('Date', { exact: true }).click({ position: { x: 16, y: 12 } });
  await page.keyboard.type(text);
  const repeat = detail.getByLabel('Repeat');
  await repeat.click();
  await page.keyboard.press('Escape');
  await page.keyboard.type(text);
  // Just the two clicks count: one item fewer, and the reminder switched off. The date and the
  // rule are the same as before the typing.
  expect(await stored()).toEqual({ ...task, items: items.slice(1), reminder: 'off' });

  // The keyboard still chooses there, and a key that is pressed on purpose still works.
  for (const key of ['Shift+Tab', 'Tab', 'n']) await page.keyboard.press(key);
  await expect.poll(stored).toMatchObject({ repeatRule: null });
  // Shift+Tab goes from the select back to the reminder button, where a single Space has to work
  // again.
  for (const key of ['Shift+Tab', 'Space']) await page.keyboard.press(key);
  await expect.poll(stored).toMatchObject({ reminder: 'armed' });

  // So do letters in a select that has got the focus from a dialog, which a click has opened.
  await repeat.click();
  await page.keyboard.press('Escape');
  await repeat.selectOption('Custom');
  await page.keyboard.type('m');
  await page.getByRole('dialog').getByText('Every month').waitFor();
});

test('a double click acts once if the hand slips, but quick clicks on neighbours all count', async () => {
  const store = new TestStore();
  const items = ['Eggs', 'Milk', 'Tea'].map((title) => ({ title, isChecked: false, date: null }));
  const schedule = { date: date('2025-01-15'), repeatRule: 'RRULE:FREQ=DAILY' };
  await store.call('addTask', 1, { title: 'Shop', items, content: 'Buy milk', ...schedule });
  const { page } = await openMain({ store });
  const detail = await openTask(page, 'Shop');
  // The result must be the 16th. If both clicks counted, the daily task would move on to the 17th.
  await doubleClick(page.getByRole('checkbox', { name: 'Shop' }), { x: 4 });
  // "Milk" moves up when "Eggs" is removed, so the second click can hit the bin of "Milk". It must
  // not count there.
  await doubleClick(detail.getByRole('button', { name: 'Remove item 1' }), { x: -8, y: 5 });
  // 32 pixels further down is the checkbox of "Tea". Two clicks on different boxes are both meant,
  // so both items end up checked.
  await doubleClick(detail.getByRole('checkbox', { name: 'Milk' }), { y: 32 });

  // The first click has put the focus into a field, where the second one must leave it.
  for (const [target, first, second] of [
    [detail.locator('label', { hasText: 'Tags' }), 'food', ',home'],
    [page.locator('.add-task .icon'), 'Call Mei\n', 'Call Jo\n'],
  ] as const) {
    await doubleClick(target, { x: 3 });
    await page.keyboard.type(first);
    // The field already has the focus now, and the typing has to go on in it. The comma then
    // separates "food" from "home".
    await target.dblclick();
    await page.keyboard.type(second);
  }
  // In a text, a double click must keep its usual effect and select a word. "Buy" is selected and
  // replaced, which gives "Sell milk".
  await detail.getByLabel('Text', { exact: true }).dblclick({ position: { x: 16, y: 16 } });
  await page.keyboard.type('Sell');
  await expect
    .poll(() => store.call('getTasks', [1, 2, 3]))
    .toMatchObject([
      {
        date: date('2025-01-16'),
        items: [
          { title: 'Milk', isChecked: true },
          { title: 'Tea', isChecked: true },
        ],
        tags: ['food', 'home'],
        content: 'Sell milk',
      },
      { title: 'Call Mei' },
      { title: 'Call Jo' },
    ]);
});

test('in a narrow window, a double click that closes the details doesn’t turn the month below them', async () => {
  const store = new TestStore();
  await store.call('setPreference', 'view', 'calendar');
  await store.call('addTask', 1, { title: 'Rent', date: date('2025-01-15') });
  const { page } = await openMain({ store, context: { viewport: { width: 480, height: 600 } } });
  await page.locator('.row-title').click();
  // The details close on the first click, so the second one reaches the calendar that was covered
  // by them.
  await page.getByRole('button', { name: 'Close details' }).dblclick();
  await page.getByRole('heading', { name: 'January 2025' }).waitFor();
});

test('Escape leads from a long dialog to the details, and in a narrow window from there to the row', async () => {
  const store = new TestStore();
  const schedule = { date: date('2025-01-15'), repeatRule: 'RRULE:FREQ=MONTHLY;BYMONTHDAY=15' };
  for (const title of ['Run', 'Swim']) await store.call('addTask', 1, { title, ...schedule });
  const { page } = await openMain({ store, context: { viewport: { width: 480, height: 600 } } });
  await page.getByText('Swim').waitFor();
  for (const key of ['Tab', 'ArrowDown', 'Enter']) await page.keyboard.press(key);
  await page.getByRole('button', { name: 'Edit rule' }).press('Enter');
  // With this many Tabs the focus goes far through the dialog, and Escape must still close the
  // dialog from wherever it has ended up.
  for (let control = 0; control < 30; control++) await page.keyboard.press('Tab');
  await page.keyboard.press('Escape');
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  // The first Escape closes the dialog alone and gives the focus back to the button that opened
  // it. Only the second one leaves the details.
  expect(await focusedName(page)).toBe('Edit rule');
  await page.keyboard.press('Escape');
  expect(await focusedName(page)).toBe('Swim');
});

test('Ctrl+Z undoes typing only in the field that has the focus', async () => {
  const store = new TestStore();
  for (const title of ['Report', 'Call']) await store.call('addTask', 1, { title });
  const { page } = await openMain({ store });
  const text = (await openTask(page, 'Report')).getByLabel('Text', { exact: true });
  await text.click();
  await page.keyboard.type('A paragraph');
  await page.getByRole('checkbox', { name: 'Call' }).click();
  // The last of these keys is an undo. If they reached the text field, its content would end up
  // empty.
  for (const keys of ['Control+z', 'Control+Shift+z', 'Control+z']) await page.keyboard.press(keys);
  await page.getByLabel('Tags', { exact: true }).click();
  await page.keyboard.type('x');
  // The first Ctrl+Z removes the "x". The second finds nothing more to undo in the tag field and
  // must not go on to the paragraph.
  for (const keys of ['Control+z', 'Control+z']) await page.keyboard.press(keys);
  await expect.poll(() => store.call('getTasks', [1])).toMatchObject([{ content: 'A paragraph', tags: [] }]);

  await text.click();
  // The history of the text has survived the visit to the other field, and one undo takes back the
  // whole paragraph.
  await page.keyboard.press('Control+z');
  await expect.poll(() => store.call('getTasks', [1])).toMatchObject([{ content: '' }]);
  await page.keyboard.press('Control+Shift+z');
  await expect.poll(() => store.call('getTasks', [1])).toMatchObject([{ content: 'A paragraph' }]);
});

test('a new list takes its first task at once, and Enter in the middle of a checklist starts a new item', async () => {
  const { page, store } = await openMain();
  // A double click must add one list only, so the task's `listId` below is 2.
  await page.getByRole('button', { name: 'Add list' }).dblclick();
  await page.keyboard.type('Work\n');
  await page.getByRole('heading', { name: 'Work' }).waitFor();
  // No click comes before this text: creating the list has to move the focus to the field for a
  // new task.
  await page.keyboard.type('Send invoice\n');
  await expect.poll(() => rowTitles(page)).toEqual(['Send invoice']);

  const detail = await openTask(page, 'Send invoice');
  await detail.getByLabel('Add an item').click();
  // Each Enter after a title goes on to another item. The last one comes on an empty field and
  // must not add an item without a title.
  await page.keyboard.type('Hours\nSlides\n\n');
  await detail.getByLabel('Item 1', { exact: true }).click();
  // Enter on "Hours" opens a new item right below it, so "Totals" comes before "Slides" and not at
  // the end.
  await page.keyboard.type('\nTotals');
  await expect
    .poll(() => store.call('getTasks', [1]))
    .toMatchObject([{ listId: 2, items: [{ title: 'Hours' }, { title: 'Totals' }, { title: 'Slides' }] }]);
});

test('Tab and Shift+Tab lead through a checklist, also to the dates of items that have none yet', async () => {
  const store = new TestStore();
  const items = ['Eggs', 'Tea'].map((title) => ({ title, isChecked: title === 'Tea', date: null }));
  await store.call('addTask', 1, { title: 'Shop', items });
  const { page } = await openMain({ store });
  await (await openTask(page, 'Shop')).getByLabel('Item 1', { exact: true }).click();
  await page.keyboard.press('Tab');
  // The digits fill month, day and year in turn, so this is 3 February 2025. The focus then rests
  // on the year.
  await page.keyboard.type('02032025');
  // The picker, the bin, the next item's checkbox and text, its date's three segments, its picker and its bin.
  for (let step = 0; step < 9; step++) await page.keyboard.press('Tab');
  expect(await focusedName(page)).toBe('Remove item 2');
  // From the bin, four steps back lead past the picker, the year and the day to the month, where
  // the next date has to start.
  for (let step = 0; step < 4; step++) await page.keyboard.press('Shift+Tab');
  await page.keyboard.type('02042025');
  await expect
    .poll(() => store.call('getTasks', [1]))
    .toMatchObject([{ items: [{ date: date('2025-02-03') }, { date: date('2025-02-04') }] }]);
});

test('removing a repeating task’s date asks first, and the picker stays in place', async () => {
  const store = new TestStore();
  const schedule = { date: date('2025-01-20 08:00'), repeatRule: 'RRULE:FREQ=WEEKLY', reminder: 'armed' } as const;
  const task = await store.call('addTask', 1, { title: 'Bins', ...schedule });
  await store.call('addTask', 1, { title: 'Other' });
  const { page } = await openMain({ store });
  const detail = await openTask(page, 'Bins');
  const [field, dialog] = [detail.getByLabel('Date', { exact: true }), page.getByRole('dialog')];
  // The place is measured while the task has a date, to be compared at the end when it has none.
  const box = await field.boundingBox();

  // The click that leaves the field still opens the other task.
  await field.click({ position: { x: 16, y: 16 } });
  for (const key of EMPTY_FIELD) await page.keyboard.press(key);
  // The delay leaves 100 ms between press and release. The press takes the focus from the emptied
  // field, and the question that this brings up must not swallow the click.
  await page.getByRole('button', { name: 'Other', exact: true }).click({ delay: 100 });
  await dialog.getByText('Unschedule “Bins”?').waitFor();
  await page.keyboard.press('Escape');
  expect(await detail.getByLabel('Title').inputValue()).toBe('Other');
  await openTask(page, 'Bins');

  // "Clear" in the browser's picker sends the same event.
  await field.fill('');
  await dialog.getByRole('button', { name: 'Cancel' }).click();
  // Cancelling restores both sides: the field shows the old date again, and the stored task is
  // unchanged in every property.
  expect([await field.inputValue(), await store.call('getTasks', [1])]).toEqual(['2025-01-20', [task]]);

  await detail.getByRole('button', { name: 'Unschedule' }).click();
  await dialog.getByText('no longer repeat').waitFor();
  // Nothing may be stored while the question is still open.
  expect(await store.call('getTasks', [1])).toEqual([task]);
  await dialog.getByRole('button', { name: 'Unschedule' }).click();
  await expect.poll(() => store.call('getTasks', [1])).toMatchObject([{ date: null, repeatRule: null }]);
  expect(await field.boundingBox()).toEqual(box);
});

test('a look at another window interrupts no date, tag or list name', async () => {
  const store = new TestStore();
  const schedule = { date: date('2025-01-20 08:00'), repeatRule: 'RRULE:FREQ=DAILY', reminder: 'armed' } as const;
  const task = await store.call('addTask', 1, { title: 'Bins', ...schedule });
  const { page } = await openMain({ store });
  const lookAway = await openOtherWindow(page);
  const field = (await openTask(page, 'Bins')).getByLabel('Date', { exact: true });
  await field.click({ position: { x: 16, y: 16 } });
  // The field is empty when the window changes. Leaving it in this state would otherwise ask
  // whether to unschedule the repeating task.
  for (const key of EMPTY_FIELD) await page.keyboard.press(key);
  await lookAway();
  // Emptying ends in the third segment, so two steps back lead to the month. The window then
  // changes between the day and the year.
  for (const key of ['Shift+Tab', 'Shift+Tab', ...'0203']) await page.keyboard.press(key);
  await lookAway();
  await page.keyboard.type('2025');
  // The year went into its own segment, so the field continued where it was. The time of day, the
  // rule and the reminder are kept as well.
  await expect.poll(() => store.call('getTasks', [1])).toEqual([{ ...task, date: date('2025-02-03 08:00') }]);

  await page.getByLabel('Tags', { exact: true }).click();
  await page.keyboard.type('ho');
  await lookAway();
  await page.keyboard.type('me');
  // A tag completed on the way out would give "ho" and "me" instead of one tag.
  await expect.poll(() => store.call('getTasks', [1])).toMatchObject([{ tags: ['home'] }]);

  await page.getByRole('button', { name: 'Add list' }).click();
  await page.keyboard.type('Wor');
  await lookAway();
  await page.keyboard.type('k\n');
  await page.getByRole('heading', { name: 'Work' }).waitFor();
});

test('retyping the time keeps the task’s zone, and the pane says when the reminder’s time has passed', async () => {
  const store = new TestStore();
  const zone = 'America/New_York';
  await store.call('addTask', 1, { title: 'Call', date: date('2025-01-15 08:00', zone), reminder: 'armed' });
  const { page } = await openMain({ store });
  const detail = await openTask(page, 'Call');
  await detail.getByLabel('Time', { exact: true }).click({ position: { x: 16, y: 16 } });
  for (const key of EMPTY_FIELD) await page.keyboard.press(key);
  // An emptied time leaves the date in place and only sets `minutes` to null.
  await expect.poll(() => store.call('getTasks', [1])).toMatchObject([{ date: { minutes: null } }]);
  // Two steps back lead from the last segment to the hour. The digits then make 09:30, and the "A"
  // chooses the morning.
  for (const key of ['Shift+Tab', 'Shift+Tab', ...'0930A']) await page.keyboard.press(key);
  await expect
    .poll(() => store.call('getTasks', [1]))
    .toMatchObject([{ date: date('2025-01-15 09:30', zone), reminder: 'armed' }]);
  // The letter doesn't count as typed text that would make Enter do nothing.
  for (const key of ['Escape', 'Enter']) await page.keyboard.press(key);
  await detail.getByLabel('Time', { exact: true }).waitFor();

  const hint = detail.getByText('This time has passed');
  // The hint has to be absent first, or its later appearance would prove nothing.
  expect(await hint.count()).toBe(0);
  // In January, 09:30 in New York is 14:30 UTC. The hint must come up through the passing of time
  // alone, as no key or click follows the jump.
  await page.clock.fastForward('12:31:00');
  await hint.waitFor();
});
