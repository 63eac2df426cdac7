/*
 * Drives the calendar view in a browser page on top of a `TestStore`. `openCalendar` opens the
 * page and switches to the calendar, then the tests act through keyboard, mouse and the page's
 * clock, and read the outcome from accessible names, row titles or the store. A test that passes
 * its own store can fill it beforehand or open a second page on it. Feeds arrive over HTTP from
 * `serveFeed` or go into the store through `addEvents`. Results that appear only after a store
 * call or a download are polled.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { calendarText, serveFeed } from './FeedServer.ts';
import { expectAccessible, focusedName, rowTitles, useMainPage } from './openMain.ts';
import { date } from './openWorkspace.ts';
import { addEvents } from './smartRule.ts';
import { TestStore } from './TestStore.ts';

const openMain = useMainPage();

async function openCalendar(store = new TestStore(), now?: string) {
  const { page } = await openMain({ store, now });
  await page.getByRole('navigation').getByRole('button', { name: 'Calendar' }).click();
  return page;
}

/**
 * Names are matched as substrings, so the comma is needed: without it "February 2" would also find
 * February 20 to 28.
 */
const cell = (page: Page, monthAndDay: string) => page.getByRole('gridcell', { name: `${monthAndDay},` });
const monthTitle = (page: Page) => page.getByRole('heading', { level: 1 }).textContent();

test('the keyboard and the buttons move through the months, and the second calendar is kept', async () => {
  const store = new TestStore();
  const page = await openCalendar(store);
  await page.getByLabel('Second calendar').selectOption('Chinese lunar');
  await page.getByRole('gridcell', { selected: true }).focus();
  // From January 15, three weeks down lead to February 5 and one day left to February 4, so the
  // title has to follow the focus into the next month.
  for (const key of ['ArrowDown', 'ArrowDown', 'ArrowDown', 'ArrowLeft']) await page.keyboard.press(key);
  expect([await monthTitle(page), await page.locator('td:focus > :first-child').textContent()]).toEqual([
    'February 2025',
    'Tuesday, February 4, 2025 正月初七',
  ]);
  await page.getByRole('button', { name: 'Next month' }).click();
  expect(await monthTitle(page)).toBe('March 2025');
  await page.getByRole('button', { name: 'Today' }).click();
  // The selected cell is also the one marked as the current date, so the button moves the
  // selection and not just the month.
  expect(await page.getByRole('gridcell', { selected: true }).getAttribute('aria-current')).toBe('date');

  // A second page on the same store acts as a restart. The festival's name can appear only if the
  // choice of the lunar calendar was stored.
  const restarted = await openMain({ store });
  expect(await cell(restarted.page, 'January 29').locator('.day-label').textContent()).toBe('春节');
});

test('at midnight today’s list and the focus move on, unless a dialog is open or another day is chosen', async () => {
  const store = new TestStore();
  // Each task is titled with its own date, so the row titles tell which day is listed.
  for (const day of ['2025-01-31', '2025-02-01', '2025-02-02', '2025-02-03']) {
    await store.call('addTask', 1, { title: day, date: date(day) });
  }
  const page = await openCalendar(store, '2025-01-31T23:50+08:00');
  await page.locator('.row-title').click();
  // 23:50 plus 15 minutes is 00:05 on February 1. Today was selected, so the list moves on, and
  // the month with it.
  await page.clock.fastForward('00:15:00');
  await expect.poll(() => rowTitles(page)).toEqual(['2025-02-01']);
  expect(await monthTitle(page)).toBe('February 2025');

  // This selects February 2 while today is still February 1. When the next midnight makes it
  // today, the list must stay there and not advance to February 3.
  await page.keyboard.press('ArrowRight');
  await expect.poll(() => rowTitles(page)).toEqual(['2025-02-02']);
  await page.clock.fastForward('24:00:00');
  // Waiting for the mark of the current day ensures that the page has noticed midnight. Otherwise
  // the unchanged list below would prove nothing.
  await cell(page, 'February 2').and(page.locator('[aria-current]')).waitFor();
  expect(await rowTitles(page)).toEqual(['2025-02-02']);

  await page.getByRole('button', { name: 'Delete “2025-02-02”' }).click();
  await page.clock.fastForward('24:00:00');
  // The mark moves to the new day behind the open dialog. The list is checked after Cancel, when
  // it has to catch up.
  await cell(page, 'February 3').and(page.locator('[aria-current]')).waitFor();
  await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click();
  await expect.poll(() => rowTitles(page)).toEqual(['2025-02-03']);

  // A text that is being typed in the detail pane keeps the focus.
  await page.locator('.row-title').click();
  await page.getByLabel('Text', { exact: true }).click();
  await page.keyboard.type('Half a ');
  await page.clock.fastForward('24:00:00');
  // Midnight has to be handled between the two halves of the typing. If the focus moved then, the
  // second half would not reach the text.
  await cell(page, 'February 4').and(page.locator('[aria-selected=true]')).waitFor();
  await page.keyboard.type('sentence');
  // Task 4 is the one for February 3, the fourth that was added.
  await expect.poll(() => store.call('getTasks', [4])).toMatchObject([{ content: 'Half a sentence' }]);
});

test('a full day counts what doesn’t fit, at any height, and lists everything when chosen', async () => {
  const store = new TestStore();
  const titles = [...'ABCDEFGH'];
  for (const title of titles) await store.call('addTask', 1, { title, date: date('2025-03-20') });
  const page = await openCalendar(store);
  // A month of six weeks.
  for (let month = 2; month <= 3; month++) await page.getByRole('button', { name: 'Next month' }).click();
  // The text joins the visible titles and the count of the rest. "AB+6" means that two of the
  // eight tasks fit and six are counted, so both parts must add up to eight at each size.
  const shown = () => cell(page, 'March 20').locator('.day-entries').textContent();
  await expect.poll(shown).toBe('AB+6');
  await page.setViewportSize({ width: 1200, height: 1200 });
  await expect.poll(shown).toBe('ABCD+4');
  // What a panel and a title bar leave of a laptop's screen.
  await page.setViewportSize({ width: 1366, height: 700 });
  await expect.poll(shown).toBe('AB+6');
  await page.setViewportSize({ width: 480, height: 480 });
  await expect.poll(shown).toBe('A+7');
  await cell(page, 'March 20').click();
  // The list beside the month isn't shortened, even at the size where the cell has room for one
  // title only.
  await expect.poll(() => rowTitles(page)).toEqual(titles);
  await expectAccessible(page);
});

test('a repeat opens its task, but can be completed only when its turn has come', async () => {
  const store = new TestStore();
  await store.call('addTask', 1, { title: 'Water', date: date('2025-01-15'), repeatRule: 'RRULE:FREQ=WEEKLY' });
  const page = await openCalendar(store);
  const checkboxes = page.getByRole('main').getByRole('checkbox');
  // The task itself is dated January 15, so January 22 holds its first repeat.
  await cell(page, 'January 22').click();
  await page.getByRole('button', { name: 'Water' }).click();
  expect(await checkboxes.count()).toBe(0);
  // It lasts all day.
  expect(await page.locator('.row-date').count()).toBe(0);
  await expectAccessible(page);

  // The detail pane belongs to the task and completes the occurrence of January 15. That makes
  // January 22 the task's own date, so its row gets a checkbox and the chip on January 15
  // disappears.
  await page.getByRole('complementary').getByRole('checkbox', { name: 'Completed' }).click();
  await checkboxes.waitFor();
  expect(await cell(page, 'January 15').locator('.chip').count()).toBe(0);
});

test('a feed is added by URL, keeps its events when the daily download fails, and is removed after a question', async () => {
  // The first answer is a web page in place of a calendar. The dialog must stay open with the URL
  // in it, because the second attempt only presses Enter again.
  const server = await serveFeed('<html>Sign in</html>');
  const page = await openCalendar();
  await page.getByRole('button', { name: 'Add calendar' }).click();
  await page.getByLabel('URL').fill(server.url);
  await page.keyboard.press('Enter');
  expect(await page.getByRole('alert').textContent()).toContain('isn’t a calendar');
  await expectAccessible(page);

  // The event lasts from January 14 to January 16, which gives one chip on each of three days. Its
  // end at 09:00 UTC is 5:00 PM for the user. The tags in the title have to show up as text.
  server.answer = calendarText(['SUMMARY:<b>Fair</b> | DTSTART:20250114T010000Z | DTEND:20250116T090000Z']);
  await page.keyboard.press('Enter');
  await expect.poll(() => page.locator('.chip').allTextContents()).toEqual(Array(3).fill('<b>Fair</b>'));
  await expect.poll(() => focusedName(page)).toBe('Add calendar');
  await cell(page, 'January 16').click();
  // `\s` also accepts the narrow no-break space that date formatting may put before "PM".
  expect(await page.locator('.row-date').textContent()).toMatch(/^Until 5:00\sPM$/);

  server.stop();
  // One day and five seconds later the daily download is due, and nothing listens at the address
  // any more.
  await page.clock.fastForward('24:00:05');
  const feeds = page.getByRole('list', { name: 'Subscribed calendars' });
  // `textContent` puts no space between the feed's name and the message.
  await expect.poll(() => feeds.textContent()).toContain('TeamNot updated. The server can’t be reached.');
  expect(await rowTitles(page)).toEqual(['<b>Fair</b>']);
  await expectAccessible(page);

  await page.getByRole('button', { name: 'Remove “Team”' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Remove' }).click();
  await expect.poll(() => page.locator('.chip').count()).toBe(0);
});

test('a feed with too many repeats says so and can be removed, and other feeds keep theirs', async () => {
  const store = new TestStore();
  const start = date('2025-01-15 09:00').instant;
  const event = { start, end: start, title: 'Flood', repeatRule: 'RRULE:FREQ=SECONDLY' };
  // Ten thousand series that repeat every second are far more than can be expanded. The weekly
  // series in the other feed must still reach January 22, so one feed's excess may not use up what
  // another needs.
  await addEvents(store, Array(10_000).fill(event), 'Hostile');
  await addEvents(store, [{ ...event, title: 'Yoga', repeatRule: 'RRULE:FREQ=WEEKLY' }]);
  const page = await openCalendar(store);
  await cell(page, 'January 22').getByText('Yoga').waitFor();
  const cutFeeds = page.getByRole('listitem').filter({ hasText: 'Its repeating events aren’t shown' });
  expect(await cutFeeds.locator('.feed-name').allTextContents()).toEqual(['Hostile']);
  await page.getByRole('button', { name: 'Remove “Hostile”' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Remove' }).click();
  await expect.poll(() => rowTitles(page)).toEqual(['Yoga']);
});

test('a feed whose dialog is closed during the download isn’t added', async () => {
  let finish: (() => void) | undefined;
  // The handler doesn't answer but stores a function that does, so the test decides when the
  // download ends.
  const server = await serveFeed((_, response) => (finish = () => response.end(calendarText([]))));
  const page = await openCalendar();
  const add = async () => {
    // Clearing the function first makes the poll below wait for this attempt's own request, not
    // find the one left by the previous attempt.
    finish = undefined;
    await page.getByRole('button', { name: 'Add calendar' }).click();
    await page.getByLabel('URL').fill(server.url);
    await page.keyboard.press('Enter');
    await expect.poll(() => finish).toBeDefined();
  };
  await add();
  await page.keyboard.press('Escape');
  // The dialog has to be gone before the answer is sent. Otherwise the download could end while it
  // is still open, and the feed would rightly be added.
  await page.locator('dialog').waitFor({ state: 'detached' });
  finish?.();
  // Had the first attempt added the feed, this one would be refused and the dialog would stay.
  await add();
  finish?.();
  await page.locator('dialog').waitFor({ state: 'detached' });
});
