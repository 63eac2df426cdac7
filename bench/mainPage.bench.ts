// The real program with 50,000 tasks. Times in the page run from the event to the frame that shows its result.
import { execFileSync } from 'node:child_process';
import { copyFileSync, mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { RecurrenceGenerator } from '#recurrence/index.ts';
import { TaskFilterQuery } from '#task/filter/query/index.ts';
import { OVCalendar } from '#task/index.ts';
import { addMonths, gridOf, monthOf } from '../pages/main/calendar/grid.ts';
import { midnightOf, taskDate, today } from '../pages/main/dates/days.ts';
import { installHost } from '../pages/main/host/index.ts';
import { storeOperations } from '../shell/store/index.ts';
import { Store } from '../shell/store/Store.ts';
import { startNotificationService } from '../test/notificationService.ts';
import { any, ruleOf } from '../test/pages/main/smartRule.ts';
import { RunningProgram } from '../test/RunningProgram.ts';
import { SimulatedUser } from '../test/shell/platform/SimulatedUser.ts';
import { time } from './measure.ts';

const ZONE = 'Asia/Shanghai';
const RUNS = 11;
const RULES = ['FREQ=DAILY', 'FREQ=WEEKLY', 'FREQ=WEEKLY;BYDAY=MO,TH', 'FREQ=MONTHLY', 'FREQ=YEARLY'];

// Builds the program before any is started; a failing build throws and ends the benchmark.
execFileSync(process.execPath, ['scripts/build.mjs'], { stdio: 'inherit' });
installHost({ timeZone: ZONE, locale: 'en-US' });
const smartRule = ruleOf(any('tag', 'tag1', 'tag2'), 'or', any('priority', '5'));
const user = await SimulatedUser.start();
process.once('exit', () => user.stop());

/**
 * A data folder with all tasks in the inbox: two thirds have a date within two years, a tenth are completed, and one in
 * fifty repeats. The feed has two events for five tasks, and one in a hundred of them repeats.
 */
function createHome(taskCount: number) {
  const home = mkdtempSync(join(tmpdir(), 'lumari-bench-'));
  const store = new Store(join(home, 'seed.sqlite'), console);
  store.database.run('PRAGMA synchronous = OFF');
  // 7919 and 1460 share no factor, so 1,460 successive numbers hit each day from 730 days ago to
  // 729 days ahead once. Number 1 gives 619 - 730, which is 111 days ago.
  const dayOfNumber = (number: number) => today() - 730 + ((number * 7919) % 1460);
  for (let number = 0; number < taskCount; number++) {
    // Numbers 1, 51, 101 and so on repeat and go through `RULES` in turn: 51 gets the second and
    // 251 the first again.
    const repeatRule = number % 50 === 1 ? `RRULE:${RULES[Math.floor(number / 50) % RULES.length]}` : null;
    const day = repeatRule ? today() - (number % 7) : dayOfNumber(number);
    storeOperations.addTask.handle(store, 1, {
      title: `Task number ${number}`,
      content: 'A line or two of text, as many tasks have.',
      date: repeatRule || number % 3 > 0 ? taskDate(day, number % 2 ? 540 : null) : null,
      priority: ([0, 1, 3, 5] as const)[number % 4],
      tags: [`tag${number % 20}`],
      completedTime: number % 10 === 0 ? number : null,
      repeatRule,
    });
  }
  const events = Array.from({ length: taskCount * 0.4 }, (_, number) => {
    const start = taskDate(dayOfNumber(number), 600).instant;
    const repeatRule = number % 100 === 0 ? 'RRULE:FREQ=WEEKLY' : null;
    const texts = { title: `Event ${number}`, content: '', location: '' };
    return { ...texts, start, end: start + 3_600_000, timeZone: ZONE, repeatRule, exceptions: [] };
  });
  storeOperations.addFeed.handle(store, 'http://127.0.0.1:1/', {
    name: 'Feed',
    digest: '',
    parsedInZone: ZONE,
    events,
  });
  storeOperations.addSmartList.handle(store, 'Smart', smartRule);
  storeOperations.addList.handle(store, 'Empty');

  mkdirSync(join(home, 'lumari'));
  installSeed(home, store);
  writeFileSync(join(home, 'lumari/storage.json'), JSON.stringify({ session: { mode: 'local' } }));
  return { home, store };
}

/** This process keeps its own file locked, so the program gets a copy. */
function installSeed(home: string, store: Store): void {
  // Only the main file is copied, so pending changes are committed and then moved out of the
  // write-ahead log into it. Without these two steps the copy could lack the newest rows.
  store.database.commitChanges();
  store.database.value('PRAGMA wal_checkpoint(TRUNCATE)');
  copyFileSync(join(home, 'seed.sqlite'), join(home, 'lumari/tasks.sqlite'));
}

async function median(measure: (run: number) => Promise<number>, runs = RUNS): Promise<number> {
  const times: number[] = [];
  for (let run = 0; run < runs; run++) times.push(await measure(run));
  // With 11 runs this is index 5, the sixth of the sorted times; an odd number of runs has a true
  // middle.
  return times.sort((a, b) => a - b)[runs >> 1];
}

/** Runs the script `action` in the page, and returns the time until a frame is drawn in which `condition` holds. */
async function timeUntilPainted(page: Page, action: string, condition: string): Promise<number> {
  // A user's pause between two clicks, in which the page finishes its background work.
  await page.waitForTimeout(250);
  // `action` and `condition` are pasted into one async function, so an action can use `await`, and
  // a `const` that it declares is visible to the condition. The clock starts just after a frame,
  // and at least one more frame passes before the condition is tested. The `setTimeout` after the
  // loop lets that frame be drawn before the time is read.
  return page.evaluate(`(async () => {
    const $ = (selector) => document.querySelector(selector);
    const link = (name) => [...document.querySelectorAll('.view-link')].find((link) => link.textContent === name);
    await new Promise((done) => requestAnimationFrame(() => setTimeout(done)));
    const start = performance.now();
    ${action};
    do {
      await new Promise(requestAnimationFrame);
      if (performance.now() - start > 5000) throw new Error(${JSON.stringify(`Timed out waiting for ${condition}`)});
    } while (!(${condition}));
    await new Promise((done) => setTimeout(done));
    return performance.now() - start;
  })()`);
}

/** Playwright's own waiting polls too rarely for a measurement. */
async function waitUntilPresent(page: Page, selector: string): Promise<void> {
  const deadline = Date.now() + 60_000;
  while ((await page.locator(selector).count()) === 0) {
    if (Date.now() > deadline) throw new Error(`Timed out waiting for ${selector}`);
    await page.waitForTimeout(5);
  }
}

async function measure(taskCount: number) {
  const { home, store } = createHome(taskCount);
  const open = async () => {
    const program = await RunningProgram.start(user, home, { TZ: ZONE });
    const page = await program.page('main');
    await waitUntilPresent(page, '.row-title');
    return { program, page };
  };
  // Every run starts a new program on the same data folder. The time is taken before `end`, so
  // shutting down isn't counted.
  const start = await median(async () => {
    const begin = performance.now();
    const { program } = await open();
    const elapsed = performance.now() - begin;
    await program.end();
    return elapsed;
  }, 5);

  // One program serves all the measurements that follow. Each starts from the page that the one
  // before it left, so their order matters.
  const { program, page } = await open();
  const timed = (action: string, condition: string) => median(() => timeUntilPainted(page, action, condition));
  const opening = (name: string) =>
    median(async () => {
      // The page goes to the empty list first. Otherwise rows of the list shown before would
      // satisfy the condition at once.
      await timeUntilPainted(page, "link('Empty').click()", "$('main .empty-state')");
      return timeUntilPainted(page, `link('${name}').click()`, "$('.row-title')");
    });
  const smartList = await opening('Smart');
  const list = await opening('Inbox');
  // Each run completes the first task shown. Task titles differ by their number, so a new first
  // title proves that the row has gone.
  const completing = await timed(
    "const title = $('.row-title').textContent; $('.row .checkbox').click()",
    "$('.row-title').textContent !== title",
  );
  await timeUntilPainted(page, "$('.row-main').click()", "$('.detail-title')");
  const typing = await timed(
    "$('.detail-title').focus(); document.execCommand('insertText', false, 'x')",
    "$('.row-title').textContent === $('.detail-title').value",
  );
  // Each step brings a new screen of rows. With 50 tasks there are only two.
  const scrolling = await median((run) => {
    // Run 0 goes to row 15 and run 1 to row 35; with 50 tasks the runs alternate between rows 0
    // and 20. The row 15 places further on proves that the new screen is filled.
    const index = taskCount > 1000 ? 15 + run * 20 : (run % 2) * 20;
    const action = `$('.virtual-list').scrollTop = ${index * 40}`;
    return timeUntilPainted(page, action, `$('[data-index="${index + 15}"] .row-title')`);
  });
  await timeUntilPainted(page, "link('Calendar').click()", "$('.chip')");
  await timeUntilPainted(page, "$('.chosen-day button.row-main').click()", "$('.checklist')");
  // Each key waits for its write, so that whatever the write sets off delays the next key.
  const checklist = await timed(
    `$('.checklist textarea').focus();
     for (const key of 'ten keys..') {
       document.execCommand('insertText', false, key);
       await desktopApi.call('getLists');
       await new Promise(requestAnimationFrame);
     }`,
    'true',
  );
  await timeUntilPainted(page, `$('[aria-label="Close details"]').click()`, "!$('.checklist')");
  // The chosen day's list is filled only once the new month's data is there.
  const month = await median(() =>
    timeUntilPainted(
      page,
      `const title = $('h1').textContent; $('[aria-label="Next month"]').click()`,
      `$('h1').textContent !== title && $('.chosen-day :is(.row, p)')`,
    ),
  );
  await program.end();
  return { home, store, times: { start, typing, checklist, completing, scrolling, list, smartList, month } };
}

/** The time from the start until a task that is added at once shows. */
async function timeUntilFirstTask({ home, store }: ReturnType<typeof createHome>, missedCount: number) {
  const notifications = await startNotificationService();
  // Arms the reminders of open tasks from before today. With a count of 0 the `LIMIT` picks no
  // row, and nothing changes.
  store.database.run(
    `UPDATE task SET REMINDER = 'armed'
     WHERE _id IN (SELECT _id FROM task WHERE TASK_STATUS = 0 AND START_DATE < ? LIMIT ?)`,
    ...[midnightOf(today()), missedCount],
  );
  const runs = 5;
  const elapsed = await median(async () => {
    // A fresh copy for every run, so that it doesn't find the task that the run before added, or
    // reminders already dealt with.
    installSeed(home, store);
    const begin = performance.now();
    const program = await RunningProgram.start(user, home, {
      TZ: ZONE,
      DBUS_SESSION_BUS_ADDRESS: notifications.busAddress,
    });
    const page = await program.page('main');
    await waitUntilPresent(page, '.add-task input:focus');
    await page.keyboard.type('New\n');
    await waitUntilPresent(page, '[aria-label="New"]');
    const end = performance.now();
    await program.end();
    return end - begin;
  }, runs);
  // One notification per run is expected, however many reminders were missed: five runs leave five
  // showing.
  if (missedCount > 0 && notifications.showing().length !== runs) throw new Error('The reminders were not shown.');
  await notifications.stop();
  return elapsed;
}

/** The calls that the next month needs, without anything around them. */
function calculatorTime(store: Store): number {
  const { firstDay, lastDay } = gridOf(addMonths(monthOf(today()), 1));
  // The window ends one millisecond before the midnight that follows the last day, so that day is
  // included whole.
  const [begin, end] = [midnightOf(firstDay), midnightOf(lastDay + 1) - 1];
  const events = storeOperations.getEvents.handle(store, begin, end, false).filter(({ repeatRule }) => repeatRule);
  // Both kinds are brought to one shape: a task gets its start from its date, and an event gets a
  // fixed `repeatFrom`. This happens before the clock starts, so the queries aren't timed.
  const series = [
    ...storeOperations.getTaskSeries.handle(store, end).map((task) => ({ ...task, start: task.date.instant })),
    ...events.map((event) => ({ ...event, repeatFrom: '0' })),
  ];
  const generator = RecurrenceGenerator.getInstance();
  const window = [new OVCalendar(begin), new OVCalendar(end)] as const;
  return time(() => {
    for (const { repeatRule, start, repeatFrom } of series) {
      generator.occurrenceDatesOfRRule(repeatRule, new OVCalendar(start), repeatFrom, [], ...window, ZONE);
    }
  });
}

const [small, large] = [await measure(50), await measure(50_000)];
const printRatio = (what: string, own: number, yardstick: string, other: number) =>
  console.log(
    `${what}: ${own.toFixed(0)} ms; ${yardstick}: ${other.toFixed(0)} ms; ratio ${(own / other).toFixed(2)} (goal 1.5)`,
  );
for (const what of ['start', 'typing', 'completing', 'scrolling'] as const) {
  printRatio(what, large.times[what], 'with 50 tasks', small.times[what]);
}
printRatio(
  'ten keys in a checklist beside the calendar',
  large.times.checklist,
  'with 50 tasks',
  small.times.checklist,
);
/**
 * The run without missed reminders has to come first. Both use the same store, and the reminders
 * armed by the second call stay in it.
 */
const [withoutMissed, withMissed] = [await timeUntilFirstTask(large, 0), await timeUntilFirstTask(large, 1000)];
printRatio('start and first task with 1,000 missed reminders', withMissed, 'with none', withoutMissed);
const queryTime = (condition: string) =>
  time(() =>
    large.store.database.all(
      `SELECT T._id FROM task T JOIN list J1 ON J1._id = T.PROJECT_ID WHERE T.TASK_STATUS = 0 AND (${condition})
       ORDER BY T.START_DATE NULLS LAST, T._id`,
    ),
  );
for (const [what, own, yardstick, other] of [
  ['opening a list', large.times.list, 'the bare query', queryTime('T.PROJECT_ID = 1')],
  [
    'opening a smart list',
    large.times.smartList,
    'the bare query',
    queryTime(new TaskFilterQuery(smartRule).generateSql()),
  ],
  ['turning the month', large.times.month, 'the calculator’s calls', calculatorTime(large.store)],
] as const) {
  // The goal is 50 ms plus twice the yardstick, so a yardstick of 10 ms allows 70 ms. It's
  // printed, not enforced.
  console.log(
    `${what}: ${own.toFixed(0)} ms; ${yardstick}: ${other.toFixed(0)} ms (goal ${(50 + 2 * other).toFixed(0)} ms)`,
  );
}
for (const { home } of [small, large]) rmSync(home, { recursive: true, force: true });
// Ends the process even if something still keeps it open, and runs the exit handler that stops the
// simulated user.
process.exit();
