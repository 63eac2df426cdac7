/*
 * Drives the repeat editor and the countdown list in a real browser. Most tests store one task
 * first, open its details in the page, change the rule through the select or the dialog, and then
 * read the schedule back from the same store. As the page saves asynchronously, stored values are
 * mostly polled until they match.
 */
import { expect, test } from 'vitest';
import type { TaskChanges } from '../../../shell/messages.ts';
import { expectAccessible, focusedName, openTask, useMainPage } from './openMain.ts';
import { date, dayText } from './openWorkspace.ts';
import { TestStore } from './TestStore.ts';

/**
 * Registers hooks that start and close the browser, so it has to be called at the top level. Its
 * hook also sets the time zone that `date` uses below.
 */
const openMain = useMainPage();

/** The task's date and rule as they are stored. */
const scheduleIn = (store: TestStore) => async () => {
  const [{ date, repeatRule }] = await store.call('getTasks', [1]);
  // A missing date or rule appears as the word "null", which the expectations rely on.
  return `${date && dayText(date.day)} ${repeatRule}`;
};

async function openWithTask(fields: TaskChanges) {
  const store = new TestStore();
  // The task has to be in the store before the page opens. As the first one of a new store it has
  // the id 1, which scheduleIn reads.
  await store.call('addTask', 1, { title: 'Task', ...fields });
  const { page } = await openMain({ store });
  const detail = await openTask(page, 'Task');
  const dialog = page.getByRole('dialog');
  const field = (name: string) => dialog.getByLabel(name, { exact: true });
  return {
    page,
    detail,
    dialog,
    field,
    select: detail.getByLabel('Repeat', { exact: true }),
    stored: scheduleIn(store),
  };
}

test('a common rule gives a task today’s date, and a lunar birthday moves it to the coming one', async () => {
  const { page, detail, dialog, field, select, stored } = await openWithTask({});
  await select.selectOption({ label: 'Every month' });
  await expect.poll(stored).toBe('2025-01-15 RRULE:FREQ=MONTHLY;INTERVAL=1;BYMONTHDAY=15');
  await detail.getByText('Next: Feb 15').waitFor();

  await page.setViewportSize({ width: 480, height: 560 });
  await select.selectOption({ label: 'Custom' });
  await expectAccessible(page);
  // The focused select has no label of its own to report, so focusedName returns its options'
  // texts run together.
  expect(await focusedName(page)).toMatch(/^DailyWeekly/);
  await field('Frequency').selectOption('Yearly');
  await field('Calendar').selectOption('Chinese lunar');
  await field('Month').selectOption('Month 8');
  await field('Day').selectOption('Day 15');
  // The 15th day of the 8th lunar month falls on another date each year, and the first one after
  // today becomes the task's new date.
  expect(await dialog.locator('time').allTextContents()).toEqual(['Oct 6, 2025', 'Sep 25, 2026', 'Sep 15, 2027']);
  await dialog.getByText('The task moves from Jan 15, 2025 to Oct 6, 2025').waitFor();
  await dialog.getByRole('button', { name: 'Save' }).click();
  await expect.poll(stored).toBe('2025-10-06 LUNAR:FREQ=YEARLY;INTERVAL=1;BYMONTH=8;BYMONTHDAY=15');
  await dialog.waitFor({ state: 'detached' });
  await detail.getByText('Every year on lunar 8/15').waitFor();
  await expectAccessible(page);
});

test('with large text, every control of the editor is in sight once it has the focus', async () => {
  const { page, dialog, select } = await openWithTask({});
  // A screen of 1366 × 768 at 300 %.
  await page.setViewportSize({ width: 455, height: 230 });
  await select.selectOption({ label: 'Custom' });
  const controls = dialog.locator('select, input, button');
  // The first control must have the focus as soon as the dialog opens, and each Tab must lead to
  // the next one in document order.
  for (let index = 0; index < (await controls.count()); index++) {
    const isInSight = await controls.nth(index).evaluate((control) => {
      const { x, y, width, height } = control.getBoundingClientRect();
      // Two points just inside the upper and lower edge are probed. elementFromPoint gives null
      // outside the window and another element where something covers the control, so a
      // half-hidden control fails.
      const edges = [y + 2, y + height - 2].map((edge) => document.elementFromPoint(x + width / 2, edge));
      return control === document.activeElement && edges.every((element) => element === control);
    });
    expect(isInSight, `control ${index}`).toBe(true);
    await page.keyboard.press('Tab');
  }
});

test('arrow keys pass through all options without opening the editor or losing the rule', async () => {
  const repeatRule = 'RRULE:FREQ=WEEKLY;INTERVAL=2;BYDAY=SA';
  const { page, dialog, field, select, stored } = await openWithTask({ date: date('2025-01-18'), repeatRule });
  // January 18 is a Saturday, so the option for working days moves the task to Monday, the 20th.
  await select.press('ArrowUp');
  await expect.poll(stored).toBe('2025-01-20 RRULE:FREQ=DAILY;INTERVAL=1;OV_SKIP=HOLIDAY,WEEKEND');
  // Leaving that option brings back the original date, not the one it had moved to.
  await select.press('Home');
  await expect.poll(stored).toBe('2025-01-18 null');
  // Passing over the last option must restore the original rule too, since a key press alone has
  // not chosen anything yet.
  for (let step = 0; step < 9; step++) await select.press('ArrowDown');
  await page.getByText('Press Enter to set up the rule.').waitFor();
  await expect.poll(stored).toBe(`2025-01-18 ${repeatRule}`);
  expect(await dialog.count()).toBe(0);

  await select.press('Enter');
  expect(await field('Interval').inputValue()).toBe('2');
  await page.keyboard.press('Escape');
  await dialog.waitFor({ state: 'detached' });
  expect(await focusedName(page)).toContain('Every 2 weeks on Saturday');
  expect(await select.inputValue()).toBe('own');
});

test('a rule without days says why it cannot be saved, and a typed date counts without "Add"', async () => {
  const { page, dialog, field, select, stored } = await openWithTask({ date: date('2025-01-15') });
  await select.selectOption({ label: 'Custom' });
  await field('Wed').uncheck();
  await dialog.getByText('Choose at least one day.').waitFor();
  // Enter in a field is an attempt to save, which must leave the task without a rule.
  await field('Interval').press('Enter');
  expect(await stored()).toBe('2025-01-15 null');

  await field('Frequency').selectOption('Chosen dates');
  // The date input takes its digits as month, day and year, and Enter adds the date to the list.
  await field('Dates').pressSequentially('03122025\n04012025\n');
  await dialog.getByRole('button', { name: 'Remove Jan 15, 2025' }).click();
  // Neither date is added by hand. Saving takes the value that is left in the field, February 2,
  // and nothing of February 1.
  await field('Dates').fill('2025-02-01');
  await field('Dates').fill('2025-02-02');
  await expectAccessible(page);
  await dialog.getByRole('button', { name: 'Save' }).click();
  await expect.poll(stored).toBe('2025-02-02 ERULE:NAME=CUSTOM;BYDATE=20250202,20250312,20250401');
});

test('a repeat from completion says what its next date depends on, and that leap months count', async () => {
  const { detail, dialog } = await openWithTask({
    date: date('2025-01-20'),
    repeatRule: 'LUNAR:FREQ=YEARLY',
    repeatFrom: '1',
  });
  // The rule names no month or day, so they come from the task's date: January 20, 2025 and
  // February 8, 2026 are the same lunar day.
  await detail.getByText('Next: Feb 8, 2026, if completed on its day').waitFor();
  await detail.getByRole('button', { name: 'Edit rule' }).click();
  await dialog.getByText('Also due in a leap month').waitFor();
});

test('a countdown is added as one task, also by a double click', async () => {
  const { page, store } = await openMain();
  await page.getByRole('navigation').getByRole('button', { name: 'Countdowns' }).click();
  const first = page.getByRole('main').getByRole('listitem').first();
  // The texts of the cells join without spaces: "2025" and "7 days" become "20257 days".
  expect(await first.textContent()).toContain('Little New Year (north)Wed, Jan 22, 20257 days');
  await expectAccessible(page);
  await first.getByRole('button', { name: 'Add as task' }).dblclick();
  await page.getByText('was added to the inbox').waitFor();
  expect(await scheduleIn(store)()).toBe('2025-01-22 LUNAR:FREQ=YEARLY;INTERVAL=1;BYMONTH=12;BYMONTHDAY=23');
  // A second task from the second click would have the id 2.
  expect(await store.call('getTasks', [2])).toEqual([]);
});
