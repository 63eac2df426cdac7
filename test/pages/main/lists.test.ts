/*
 * Checks the everyday work with lists and tasks on the main page: adding, editing, ordering,
 * completing and deleting, with the mouse, the keyboard and an input method. A test usually fills
 * a TestStore, opens the page on it, acts as a user would, and then compares the rows shown or the
 * tasks stored. Opening a second page on the same store stands for a restart. The store can also
 * hold back its answers or refuse to write, which gives a test control over the order of events.
 * Since the page saves and redraws on its own time, results are mostly polled for.
 */
import { expect, test } from 'vitest';
import { addTask, expectAccessible, focusedName, openTask, rowTitles, useMainPage } from './openMain.ts';
import { date } from './openWorkspace.ts';
import { addEvents, any, ruleOf } from './smartRule.ts';
import { TestStore } from './TestStore.ts';

const openMain = useMainPage();

test('a list is added, renamed, kept for the next start, and deleted after a question that counts its tasks', async () => {
  const { page, store } = await openMain();
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Add list' }).click();
  // The button must put the focus into the name field, as the text goes to whatever has the focus.
  // The line break is typed as Enter and confirms the name.
  await page.keyboard.type('Hom\n');
  await page.getByRole('button', { name: 'Rename list' }).click();
  await page.keyboard.type('<b>Home</b>\n');
  // The tags belong to the name and have to be shown as text. A heading that parsed them would be
  // called just "Home".
  await page.getByRole('heading', { name: '<b>Home</b>' }).waitFor();
  await addTask(page, 'Water the plants');
  await addTask(page, 'Fix the tap');

  const again = (await openMain({ store })).page;
  // The new page opens with the list that was shown last, not with the inbox.
  await expect.poll(() => rowTitles(again)).toEqual(['Water the plants', 'Fix the tap']);
  await again.getByRole('button', { name: 'Delete list' }).click();
  expect(await again.getByRole('dialog').textContent()).toContain('Its 2 tasks will be deleted');
  await expectAccessible(again);
  await again.keyboard.press('Escape');
  await again.getByRole('dialog').waitFor({ state: 'detached' });
  // Escape deletes nothing and returns the focus to the button, so the Enter that follows asks the
  // question again.
  expect(await focusedName(again)).toBe('Delete list');
  await again.keyboard.press('Enter');
  // Without exact, the name would also match "Delete list".
  await again.getByRole('button', { name: 'Delete', exact: true }).click();
  await again.getByRole('heading', { name: 'Inbox' }).waitFor();
  expect(await store.call('getTasks', [1, 2])).toEqual([]);
});

test('tasks are ordered by date, and are completed, reopened and deleted with the keyboard', async () => {
  const store = new TestStore();
  // The priorities show that the date counts first: this task has 3 and no date, and still comes
  // after Soon, which has a date but no priority set.
  await store.call('addTask', 1, { title: 'Undated', priority: 3 });
  await store.call('addTask', 1, { title: 'Late', date: date('2025-01-02'), priority: 5, tags: ['home'] });
  await store.call('addTask', 1, { title: 'Soon', date: date('2025-01-15 18:00'), reminder: 'armed' });
  const { page } = await openMain({ store });
  await expect.poll(() => rowTitles(page)).toEqual(['Late', 'Soon', 'Undated']);

  await page.keyboard.press('Tab');
  await page.keyboard.press('Space');
  await expect.poll(() => rowTitles(page)).toEqual(['Soon', 'Undated', 'Late']);
  await expectAccessible(page);
  await page.keyboard.press('End');
  expect(await focusedName(page)).toBe('Late');
  await page.keyboard.press('Space');
  // Reopened, Late goes back to its place by date at the top, not to the end of the open tasks.
  await expect.poll(() => rowTitles(page)).toEqual(['Late', 'Soon', 'Undated']);
  await page.keyboard.press('ArrowDown');
  expect(await focusedName(page)).toBe('Undated');

  // Home and ↓ lead to Soon, two Tabs to its delete button, and Enter opens the question. Tab and
  // Enter then confirm it, and the focus goes to the row that followed.
  for (const key of ['Home', 'ArrowDown', 'Tab', 'Tab', 'Enter', 'Tab', 'Enter']) await page.keyboard.press(key);
  await expect.poll(() => rowTitles(page)).toEqual(['Late', 'Undated']);
  await expect.poll(() => focusedName(page)).toBe('Undated');
});

test('every field of the detail pane saves by itself, also what is still being typed', async () => {
  const store = new TestStore();
  await store.call('addList', 'Work');
  const { page } = await openMain({ store });
  await addTask(page, 'Report');
  const detail = await openTask(page, 'Report');
  const field = (label: string) => detail.getByLabel(label, { exact: true });
  await field('Title').fill('Annual report');
  await field('Text').fill('Two\nlines');
  await field('Reminder').check();
  // The digits are typed as month, day and year, so this is February 3.
  await field('Date').pressSequentially('02032025');
  await field('Time').fill('14:30');
  await field('Priority').selectOption('High');
  await field('List').selectOption('Work');
  await field('Add an item').click();
  // Enter adds "Numbers" and leaves the focus in place for the next item. "Charts" isn't followed
  // by Enter and must be saved all the same.
  await page.keyboard.type('Numbers\nCharts');
  await field('Numbers').check();
  await field('Due day of item 2').fill('2025-02-01');
  // A comma and a space both end a tag, the number sign is dropped and capitals become small
  // letters. The last tag is saved though nothing ends it.
  await field('Tags').pressSequentially('Office,#Q1 #unfinished');
  await expectAccessible(page);

  await expect
    .poll(async () => (await store.call('getTasks', [1]))[0])
    .toMatchObject({
      title: 'Annual report',
      content: 'Two\nlines',
      date: date('2025-02-03 14:30'),
      reminder: 'armed',
      priority: 5,
      listId: 2,
      tags: ['office', 'q1', 'unfinished'],
      items: [
        { title: 'Numbers', isChecked: true, date: null },
        { title: 'Charts', isChecked: false, date: date('2025-02-01') },
      ],
    });
});

test('Enter during an input-method composition adds nothing, and the unsent text is there after a restart', async () => {
  const { page, store } = await openMain();
  const box = page.getByRole('textbox', { name: 'Add a task' });
  await box.fill('买菜');
  // During a composition Enter belongs to the input method, which uses it to accept its text, so
  // the page mustn't take it as the command to add the task.
  await box.dispatchEvent('keydown', { key: 'Enter', isComposing: true });
  const again = (await openMain({ store })).page;
  // The draft comes from the store, the one thing that the two pages share.
  expect(await again.getByRole('textbox', { name: 'Add a task' }).inputValue()).toBe('买菜');
  expect(await store.call('countTasksInList', 1)).toBe(0);
});

test('an input method’s candidates aren’t covered by the tags on offer, which are in pinyin order', async () => {
  const store = new TestStore();
  await store.call('addTask', 1, { title: '买菜' });
  await store.call('addTask', 1, { title: '周报', tags: ['家', '工作', '办公'] });
  const { page } = await openMain({ store, info: { locale: 'zh_CN', dateLocale: 'zh-CN' } });
  await page.getByText('买菜').click();
  const box = page.getByLabel('标签', { exact: true });
  await box.click();
  // The tags on offer are the options of the list attached to the field. A field without one
  // counts as offering nothing.
  const offered = () => box.evaluate((input: HTMLInputElement) => [...(input.list?.options ?? [])].map((o) => o.value));
  // In pinyin these are bangong, gongzuo and jia, while the task holds them in a different order.
  expect(await offered()).toEqual(['办公', '工作', '家']);
  const keyboard = await page.context().newCDPSession(page);
  // Playwright's keyboard can't start a composition, so the browser is told directly. The caret
  // stands after the three letters.
  await keyboard.send('Input.imeSetComposition', { text: 'gou', selectionStart: 3, selectionEnd: 3 });
  await expect.poll(offered).toEqual([]);
  // The comma that confirms a candidate comes with it.
  await keyboard.send('Input.insertText', { text: '购物，' });
  await expect.poll(offered).toEqual(['办公', '工作', '家']);
  // The full-width comma ends the tag like a plain one, so the field is empty again. The offers
  // have returned without the tag that was just added.
  expect(await box.inputValue()).toBe('');
  await expect.poll(() => store.call('getTasks', [1])).toMatchObject([{ tags: ['购物'] }]);
});

test('when writes fail, the page says so, keeps the typed text and saves it later', async () => {
  const { page, store } = await openMain();
  await addTask(page, 'Old');
  store.setWritable(false);
  const box = page.getByRole('textbox', { name: 'Add a task' });
  await box.fill('New');
  // The alert appears before Enter is pressed, since the draft is saved while it is being typed
  // and that write fails already.
  await page.getByRole('alert').waitFor();
  await box.press('Enter');
  expect(await page.getByRole('alert').textContent()).toContain('Not saved');
  // The field may be emptied only after the task has been stored, or the text would be lost here.
  expect(await box.inputValue()).toBe('New');

  await (await openTask(page, 'Old')).getByLabel('Title').fill('Edited');
  await page.getByText('keeps trying').waitFor();
  await expectAccessible(page);
  store.setWritable(true);
  // The page retries by a timer of its own, and running its clock for 15 seconds lets that timer
  // fire.
  await page.clock.runFor(15_000);
  await page.getByRole('alert').waitFor({ state: 'detached' });
  expect((await store.call('getTasks', [1]))[0].title).toBe('Edited');
  // The text was never added as a task, so it is the draft that is saved now.
  await expect.poll(() => store.call('getPreferences')).toMatchObject({ draftTitle: 'New' });
});

test('a long list renders only the rows in view, and scrolls to a new task', async () => {
  const store = new TestStore();
  for (let number = 1; number <= 2000; number++) await store.call('addTask', 1, { title: `Task ${number}` });
  const { page } = await openMain({ store });
  await addTask(page, 'Last');
  expect((await rowTitles(page)).length).toBeLessThan(100);
  // The new task is at the end of about 2000 rows, so being this high in the window means that the
  // list has scrolled to it.
  expect((await page.getByText('Last').boundingBox())?.y).toBeLessThan(760);
  // Rows are 40 pixels high, so skipping 1000 of them brings Task 1001 to the top and Task 1005
  // into view.
  await page.locator('.virtual-list').evaluate((list) => list.scrollTo(0, 1000 * 40));
  await page.getByText('Task 1005').waitFor();
});

test('a double click completes one task and removes one item, but turns the month twice', async () => {
  const store = new TestStore();
  const items = ['Eggs', 'Milk'].map((title) => ({ title, isChecked: false, date: null }));
  await store.call('addTask', 1, { title: 'Daily', date: date('2025-01-15'), repeatRule: 'RRULE:FREQ=DAILY', items });
  const { page } = await openMain({ store });
  await page.getByRole('checkbox', { name: 'Daily' }).dblclick();
  await (await openTask(page, 'Daily')).getByRole('button', { name: 'Remove item 1' }).dblclick();
  await page.getByRole('button', { name: 'Calendar' }).click();
  await page.getByRole('button', { name: 'Next month' }).dblclick();
  await page.getByRole('heading', { name: 'March 2025' }).waitFor();
  // A second tick would have moved the daily task on to the 17th, and a second removal would have
  // taken Milk, which had moved up to the first place. The month button did take both clicks, from
  // January to March.
  expect(await store.call('getTasks', [1])).toMatchObject([{ date: date('2025-01-16'), items: [{ title: 'Milk' }] }]);
});

test('stepping through other dates, or emptying the date to retype it, keeps the rule, time and reminder', async () => {
  const store = new TestStore();
  const tasks = [];
  for (const repeatRule of ['RRULE:FREQ=MONTHLY;BYMONTHDAY=31', null]) {
    const schedule = { date: date('2025-02-28 08:00'), repeatRule, reminder: 'armed' } as const;
    // The returned task is kept as the state that must be restored in full at the end.
    tasks.push(await store.call('addTask', 1, { title: repeatRule ? 'Rent' : 'Call', ...schedule }));
  }
  const { page } = await openMain({ store });
  for (const [index, detour, changes] of [
    [0, '2025-02-27', { repeatRule: expect.stringContaining('BYMONTHDAY=27') }],
    [1, '', { date: null, reminder: 'off' }],
  ] as const) {
    // On the way, moving Rent to the 27th rewrites its rule to that day, and emptying the date of
    // Call turns its reminder off. Both are really saved, so the page itself has to remember what
    // was there before.
    const { id, title } = tasks[index];
    const field = (await openTask(page, title)).getByLabel('Date', { exact: true });
    await field.fill(detour);
    await expect.poll(() => store.call('getTasks', [id])).toMatchObject([changes]);
    await field.fill('2025-02-28');
    // Back on February 28 the rule must say 31 again. Deriving it anew from the date would give
    // 28, and the rent would then fall on the 28th of longer months too. Call gets back its time
    // of 08:00 and its reminder.
    await expect.poll(() => store.call('getTasks', [id])).toEqual([tasks[index]]);
  }
});

test('Backspace in an empty checklist item removes it and goes on at the end of the item above', async () => {
  const { page, store } = await openMain();
  await addTask(page, 'Shop');
  const detail = await openTask(page, 'Shop');
  await detail.getByLabel('Add an item').click();
  await page.keyboard.type('Eggs\nx\nMilk');
  await detail.getByLabel('Item 2', { exact: true }).click();
  // The first press deletes the "x", the second removes the empty item, and the third deletes the
  // "s" at the end of "Eggs".
  for (let count = 0; count < 3; count++) await page.keyboard.press('Backspace');
  await expect
    .poll(() => store.call('getTasks', [1]))
    .toMatchObject([{ items: [{ title: 'Egg' }, { title: 'Milk' }] }]);
});

test('the inbox stands in for a stored view whose list is gone', async () => {
  const store = new TestStore();
  await store.call('setPreference', 'view', 'list:99');
  const { page } = await openMain({ store });
  // Comparing the whole array also shows that no second entry is marked as current.
  expect(await page.locator('[aria-current]').allTextContents()).toEqual(['Inbox']);
});

test('a date that doesn’t exist and a time without AM or PM change nothing, and the page says so', async () => {
  const store = new TestStore();
  const task = await store.call('addTask', 1, { title: 'Rent', date: date('2025-01-20') });
  const { page } = await openMain({ store });
  const detail = await openTask(page, 'Rent');
  await page.clock.pauseAt('2025-01-15T10:10+08:00');
  // April has no 31st, and the time lacks its last part. Such input gives the field an empty
  // value, which mustn't be mistaken for a date or time that the user has cleared.
  for (const [label, keys] of [
    ['Date', '04312025'],
    ['Time', '0930'],
  ]) {
    await detail.getByLabel(label, { exact: true }).pressSequentially(keys);
    // Leaving the field is what ends the entry and brings up the message.
    await detail.getByLabel('Title').click();
    const message = page.getByText(`That ${label} is incomplete`);
    await message.waitFor();
    // Each message stays for four seconds, so the second one outlives the timer of the first.
    await page.clock.runFor(2500);
    // In the second round five seconds have passed since the first message, whose four seconds are
    // over, but only 2.5 since this one.
    expect(await message.count()).toBe(1);
    await expect.poll(() => store.call('getTasks', [1])).toEqual([task]);
  }
  // The field drops the impossible entry and shows the stored date again.
  expect(await detail.getByLabel('Date', { exact: true }).inputValue()).toBe('2025-01-20');
});

test('in Hebrew a date reads from right to left, and the button that clears it isn’t on its digits', async () => {
  const store = new TestStore();
  const start = date('2025-04-02 09:30');
  await store.call('addTask', 1, { title: 'Call Jo', date: start });
  await addEvents(store, [{ start: start.instant, end: start.instant + 3_600_000 }]);
  await store.call('addSmartList', 'Soon', ruleOf(any('date', '90days')));
  const { page } = await openMain({ store, info: { dateLocale: 'he-IL' } });
  await page.getByRole('button', { name: 'Soon', exact: true }).click();
  const dates = page.getByRole('main').locator('.row-date');
  // One row is the task and the other is the calendar event, and both must write the date the same
  // way.
  await expect.poll(() => dates.count()).toBe(2);
  const parts = await dates.evaluateAll((elements) =>
    elements.map((element) => {
      const text = element.firstChild as Text;
      // The text's own order doesn't tell how it is drawn, so the place of each part is measured
      // on the screen.
      const leftOf = (part: string) => {
        const range = new Range();
        range.setStart(text, text.data.indexOf(part));
        range.setEnd(text, text.data.indexOf(part) + part.length);
        return range.getBoundingClientRect().left;
      };
      return ['2', 'אפר', '9:30'].sort((a, b) => leftOf(a) - leftOf(b));
    }),
  );
  // From left to right these are the time, the month and the day, so a reader who starts at the
  // right meets the day first.
  expect(parts).toEqual(Array(2).fill(['9:30', 'אפר', '2']));

  const detail = await openTask(page, 'Call Jo');
  const [dateInput, timeInput] = [
    detail.getByLabel('Date', { exact: true }),
    detail.getByLabel('Time', { exact: true }),
  ];

  // The time is cleared first, because without a date there would be no time left to clear.
  for (const [input, name] of [
    [timeInput, 'Make all-day'],
    [dateInput, 'Unschedule'],
  ] as const) {
    const button = detail.getByRole('button', { name });
    const [field, cross] = [await input.boundingBox(), await button.boundingBox()];
    // The digits are in the right half.
    expect(cross?.x).toBeGreaterThan(field?.x ?? Infinity);
    // The button's right edge must be left of the field's middle. For a field that starts at 100
    // and is 200 wide, a button of 20 may start anywhere between 100 and 180. The fallbacks make
    // the checks fail if a box is missing.
    expect(cross?.x).toBeLessThan((field?.x ?? 0) + (field?.width ?? 0) / 2 - (cross?.width ?? 0));
    await button.click();
    await expect.poll(() => input.inputValue()).toBe('');
  }
});

test('the arrow keys go on from a focused row that has moved', async () => {
  const store = new TestStore();
  await store.call('addTask', 1, { title: 'Run', date: date('2025-01-15') });
  await store.call('addTask', 1, { title: 'Swim', date: date('2025-01-16') });
  await store.call('addTask', 1, { title: 'Rest' });
  const { page } = await openMain({ store });
  const detail = await openTask(page, 'Run');
  // The new order is held back, so the click below still finds Run in its old place and the row
  // moves while it has the focus.
  const release = store.hold('getTaskIdsInList');
  await detail.getByLabel('Date', { exact: true }).fill('2025-01-17');
  // Elsewhere on the row than before, since this follows too soon not to count as a double click.
  await page
    .getByRole('main')
    .getByText('Run')
    .click({ position: { x: 1, y: 9 } });
  release();
  await expect.poll(() => rowTitles(page)).toEqual(['Swim', 'Run', 'Rest']);
  await page.keyboard.press('ArrowDown');
  // Run now stands second, between Swim and Rest. Going on from its former first place would lead
  // to Swim or Run instead.
  expect(await focusedName(page)).toBe('Rest');
});

test('pasting lines into a title keeps the caret, and removing a tag keeps the focus in the tag field', async () => {
  const store = new TestStore();
  await store.call('addTask', 1, { title: 'milk', tags: ['home'] });
  const { page } = await openMain({ store });
  const detail = await openTask(page, 'milk');
  await detail.getByLabel('Title').press('Home');
  // The line break becomes a space, as a title has one line. The space typed next shows where the
  // caret is: had it jumped to the end, the title would be "Buy freshmilk".
  await page.keyboard.insertText('Buy\nfresh');
  await page.keyboard.type(' ');
  await detail.getByLabel('Remove tag home').press('Enter');
  // Nothing is clicked before typing, so the text arrives only if the focus went from the removed
  // button to the tag field.
  await page.keyboard.type('shop');
  await expect.poll(() => store.call('getTasks', [1])).toMatchObject([{ title: 'Buy fresh milk', tags: ['shop'] }]);
});

test('a view runs one query at a time, and drops an answer that a later change has made stale', async () => {
  const store = new TestStore();
  await store.call('addTask', 1, { title: 'Old' });
  const { page } = await openMain({ store });
  await page.getByText('Old').waitFor();
  const countCalls = (name: string) => store.calls.filter((call) => call === name).length;
  const queriesBefore = countCalls('getTaskIdsInList');
  // The next query for the list's rows stays unanswered, and the changes that follow make its
  // answer out of date.
  const releaseStale = store.hold('getTaskIdsInList');
  await page.keyboard.type('A\nB\nC\n');
  // That makes the old task and the three new ones, all stored while the query is still waiting.
  await expect.poll(() => store.call('countTasksInList', 1)).toBe(4);
  // An edit's answer comes after those of the calls before it.
  await (await openTask(page, 'Old')).getByLabel('Tags').pressSequentially('x');
  await expect.poll(() => countCalls('getTags')).toBe(2);
  // Four changes have led to a single query so far. The others wait for its answer instead of each
  // sending their own.
  expect(countCalls('getTaskIdsInList')).toBe(queriesBefore + 1);

  // This has to be set up before the stale answer is released, because that answer sets off the
  // next query at once.
  const releaseLatest = store.hold('getTaskIdsInList');
  releaseStale();
  await expect.poll(() => countCalls('getTaskIdsInList')).toBe(queriesBefore + 2);
  // The stale answer has arrived by now, since the second query has begun, but it mustn't be
  // shown.
  expect(await rowTitles(page)).toEqual(['Old']);
  releaseLatest();
  await expect.poll(() => rowTitles(page)).toEqual(['Old', 'A', 'B', 'C']);
});

test('in a narrow column tags give way to the title, each as a whole', async () => {
  const store = new TestStore();
  await store.call('addTask', 1, {
    title: 'Take pills',
    tags: ['health', 'morning', 'home'],
    date: date('2025-01-16 08:00'),
    reminder: 'armed',
    repeatRule: 'RRULE:FREQ=DAILY',
  });
  const { page } = await openMain({ store });
  // A part whose content is wider than its box is reported as "cut", so a shortened title or tag
  // can't pass for a whole one.
  const wholeTexts = () =>
    page
      .locator('.row :is(.row-title, .tag, .row-note):visible')
      .evaluateAll((parts) => parts.map((part) => (part.scrollWidth > part.clientWidth ? 'cut' : part.textContent)));
  // At 1300 pixels two of the three tags fit and "+1" stands for the third. In the narrower
  // windows "+3" stands for all of them, and the title is still whole.
  for (const [width, expected] of [
    [1300, ['Take pills', 'health', 'morning', '+1']],
    [1000, ['Take pills', '+3']],
    [320, ['Take pills', '+3']],
  ] as const) {
    await page.setViewportSize({ width, height: 600 });
    await expect.poll(wholeTexts).toEqual(expected);
  }
});
