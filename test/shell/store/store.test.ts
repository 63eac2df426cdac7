/*
 * Exercises the task store at two levels: through calls on TestStore that add, change and read
 * tasks, and directly on Database for SQL conditions, migrations and settings. Tests that need a
 * real file take a path from newFile, while filledFile and crashedAfter prepare a file in a chosen
 * state and return a copy of it. The tests of unusable files compare bytes or hashes before and
 * after opening, because a refusal must not alter the user's data. The last test starts the whole
 * program to inspect the files of two users.
 */
import { hash } from 'node:crypto';
import {
  copyFileSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
  truncateSync,
  writeFileSync,
} from 'node:fs';
import { dirname, join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { Database } from '../../../shell/store/Database.ts';
import { migrations } from '../../../shell/store/migrations.ts';
import type { TaskChanges } from '../../../shell/store/tasks.ts';
import { TestStore } from '../../pages/main/TestStore.ts';
import { dataFolder, settle, startProgram } from '../program.ts';

/**
 * The file name is the same each time, so callers that need two files, such as filledFile, rely on
 * dataFolder giving a different folder per call.
 */
const newFile = () => join(dataFolder(), 'tasks.sqlite');

test('every task field is read back as it was written', async () => {
  const { call } = new TestStore();
  // `Required` makes the compiler ask for each new field. Give it a value other than its column's default.
  const fields: Required<TaskChanges> = {
    listId: await call('addList', 'Home'),
    title: 'Shopping',
    content: 'On the way home',
    isNote: true,
    priority: 3,
    tags: ['home', 'errands'],
    date: { instant: 91_800_000, day: 1, minutes: 570, timeZone: 'Asia/Shanghai' },
    reminder: 'armed',
    repeatRule: 'RRULE:FREQ=DAILY',
    repeatFrom: '1',
    completedTime: 5,
    items: [
      { title: 'Milk', isChecked: true, date: { instant: 172_800_000, day: 2, minutes: null, timeZone: 'UTC' } },
      { title: 'Bread', isChecked: false, date: null },
    ],
  };
  // The task is created without any fields, so the values read back below must come from the
  // update.
  const { id } = await call('addTask', 1, {});
  await call('updateTask', id, fields);
  expect(await call('getTasks', [id])).toEqual([{ id, ...fields }]);
});

test('the columns hold what smart-list conditions expect', async () => {
  const { call, store } = new TestStore();
  const columns = () => store.database.all('SELECT KIND, TAGS, TASK_STATUS FROM task')[0];
  const items = [{ title: 'Milk', isChecked: false, date: null }];
  const { id } = await call('addTask', 1, { tags: ['home', 'a"b'], items });
  // Tags are stored as JSON text with a # before each name, and the quote inside a tag is escaped
  // as JSON requires.
  expect(columns()).toEqual({ KIND: 'CHECKLIST', TAGS: '["#home","#a\\"b"]', TASK_STATUS: 0 });
  await call('updateTask', id, { isNote: true, tags: [] });
  // A note stays a note even though it still has items, and an empty tag list is stored as NULL
  // rather than as "[]".
  expect(columns()).toEqual({ KIND: 'NOTE', TAGS: null, TASK_STATUS: 0 });
  // The items survived the time as a note, so the kind returns to CHECKLIST. A completion time
  // turns the status from 0 to 2.
  await call('updateTask', id, { isNote: false, completedTime: 5 });
  expect(columns()).toMatchObject({ KIND: 'CHECKLIST', TASK_STATUS: 2 });
  // Without items the kind becomes TEXT. The NUL character is dropped on writing; many SQLite text
  // functions would treat it as the end of the string.
  await call('updateTask', id, { items: [], content: 'before\0after' });
  expect(columns()).toMatchObject({ KIND: 'TEXT' });
  expect((await call('getTasks', [id]))[0].content).toBe('beforeafter');
});

test('completed tasks are listed most recently completed first, in a list and in a smart list', async () => {
  const { call } = new TestStore();
  // Ids follow the order of insertion: task 1 completes at 20, task 2 at 30 and task 3 at 10,
  // hence 2, 1, 3.
  for (const completedTime of [20, 30, 10]) await call('addTask', 1, { completedTime });
  expect((await call('getTaskIdsInList', 1)).completed).toEqual([2, 1, 3]);
  expect((await call('getTaskIdsWhere', '', true)).completed).toEqual([2, 1, 3]);
});

// Only a power cut would show the difference: a killed process loses nothing even without syncing.
test('every commit is synced to the disk', () => {
  const FULL = 2;
  expect(Database.open(newFile()).value('PRAGMA synchronous')).toBe(FULL);
});

test('changes that have arrived together share one commit, and one that fails spoils no other', async () => {
  const { call, store } = new TestStore(newFile());
  const { id } = await call('addTask', 1, {});
  // The spy is installed after the task is added, so that earlier commit isn't counted.
  const transaction = vi.spyOn(store.database, 'transaction');
  // All four calls start before anything is awaited. Awaiting them one by one would no longer test
  // sharing.
  await Promise.all(['M', 'Mi', 'Mil', 'Milk'].map((title) => call('updateTask', id, { title })));
  expect(transaction).toHaveBeenCalledTimes(1);

  // List 99 doesn't exist, so the middle change is rejected while its neighbours are kept. The new
  // task gets the id after the first one, since the failed update uses up none.
  const outcomes = await Promise.allSettled([
    call('updateTask', id, { title: 'Tea' }),
    call('updateTask', id, { listId: 99 }),
    call('addTask', 1, { title: 'Rice' }),
  ]);
  expect(outcomes.map(({ status }) => status)).toEqual(['fulfilled', 'rejected', 'fulfilled']);
  expect(await call('getTasks', [id, id + 1])).toMatchObject([{ title: 'Tea', listId: 1 }, { title: 'Rice' }]);

  // Reading and closing don't miss a change that is still waiting.
  const edit = call('updateTask', id, { title: 'Bread' });
  // The edit hasn't been awaited, so this read returns "Bread" only if the waiting change is
  // applied first.
  expect(await call('getTasks', [id])).toMatchObject([{ title: 'Bread' }]);
  const last = call('updateTask', id, { title: 'Butter' });
  store.close();
  // If closing dropped the last change, this would reject or never finish.
  await Promise.all([edit, last]);
});

test('a change that fails halfway is rolled back, and invalid fields are refused', async () => {
  const { call, callByName } = new TestStore();
  await expect(call('addTask', 1, { listId: 99 })).rejects.toThrow('FOREIGN KEY');
  expect(await call('countTasksInList', 1)).toBe(0);
  await expect(call('updateTask', 7, { title: 'Gone' })).rejects.toThrow('no task 7');
  // An object inherits "constructor" from its prototype, so a lookup that doesn't insist on own
  // keys would accept it as a field. The last name would change the statement if it were pasted
  // into SQL.
  for (const fields of [
    { tags: ['Home'] },
    { tags: ['a,b'] },
    { priority: 2 },
    { constructor: 1 },
    { 'x = 1; --': 1 },
  ]) {
    await expect(callByName('addTask', 1, fields)).rejects.toThrow('Invalid arguments');
  }
});

// SQLite's own LIKE ignores case only for ASCII letters, so the Cyrillic, Greek and Turkish rows
// need a replacement. Σ at the end of a word lowercases to ς but must still match σ. An underscore
// stands for one code point, so two of them cover the emoji and the line break. In 'abab' LIKE
// 'a%ab%ab', the first a leaves "bab", which is too short for two separate "ab", so the result is
// 0.
test.each([
  ["'Купить Молоко' LIKE '%молоко%'", 1],
  ["'ΟΔΟΣ İZMİR' LIKE 'οδοσ izmir'", 1],
  ["'#i\u0307ş' LIKE '#iş'", 1],
  ["'a😀\nc' LIKE 'a__c'", 1],
  ["'abab' LIKE 'a%ab%ab'", 0],
  ["'ab' LIKE 'b%'", 0],
  ["'a' LIKE ''", 0],
  ["'' LIKE '%%'", 1],
  ["'5 (a.b)' LIKE '%(a.b)'", 1],
  ["'100%' LIKE '100\\%' ESCAPE '\\'", 1],
  ["'1000' LIKE '100\\%' ESCAPE '\\'", 0],
  ["NULL NOT LIKE '%a%'", null],
])('%j is %s', (condition, expected) => {
  expect(Database.open(':memory:').value(`SELECT ${condition}`)).toBe(expected);
});

// SQLite also accepts a table or a table-valued function after IN, and its name may be a quoted
// string, follow IN without a space or carry a schema prefix. The rows cover these spellings.
test.each([
  "('a','b') IN 'preference'",
  "'a' IN 'pragma_optimize'(65538)",
  `'a' NOT IN'pragma_optimize'`,
  `'a' IN T."preference"`,
])('a condition can’t name a table after IN: %s', async (condition) => {
  await expect(new TestStore().call('getItemsWhere', condition)).rejects.toThrow('Invalid arguments');
});

/** Creates a file with the first released schema and a row in each table that has a foreign key. */
function filledFile(): string {
  const [original, copy] = [newFile(), newFile()];
  // Only the first migration runs here, so opening the copy with the full list has to apply the
  // rest.
  const database = Database.open(original, migrations.slice(0, 1));
  // Parents are inserted before their children: the item refers to task 1 and the event to feed 1,
  // the ids that the first rows receive.
  database.run("INSERT INTO task (PROJECT_ID, TITLE) VALUES (1, 'Shopping')");
  database.run("INSERT INTO item (TASK_ID, POSITION, CHECKED, TITLE) VALUES (1, 0, 0, 'Milk')");
  database.run("INSERT INTO feed (URL) VALUES ('https://lumari.example/a.ics')");
  database.run("INSERT INTO event VALUES (1, 1, 0, 0, NULL, NULL, '[]', 'Holiday', '', '')");
  // Closing moves the write-ahead log into the main file, so copying that single file takes all
  // the rows along.
  database.close();
  // The original stays locked by this process.
  copyFileSync(original, copy);
  return copy;
}

const titles = (database: Database) =>
  ['task', 'item', 'event'].flatMap((table) => database.column(`SELECT TITLE AS value FROM ${table}`));

test('an upgrade keeps all rows, even if a script rebuilds a parent table and ends in a comment', () => {
  // While foreign keys are enforced, SQLite deletes a table's rows before dropping it, which can
  // affect the child rows or fail. The closing comment would swallow any SQL appended to the same
  // line.
  const rebuild = `CREATE TABLE new_task (_id INTEGER PRIMARY KEY, TITLE TEXT);
    INSERT INTO new_task SELECT _id, TITLE FROM task;
    DROP TABLE task;
    ALTER TABLE new_task RENAME TO task -- The last step.`;
  const database = Database.open(filledFile(), [...migrations, rebuild]);
  expect.soft(titles(database)).toEqual(['Shopping', 'Milk', 'Holiday']);
  // The version counts the applied scripts, so the extra one adds 1.
  expect(database.value('PRAGMA user_version')).toBe(migrations.length + 1);
});

test('a migration that breaks a foreign key is rolled back', () => {
  const file = filledFile();
  // Deleting the task would leave the "Milk" item without its parent. Reopening without the extra
  // script shows that the delete didn't persist.
  expect(() => Database.open(file, [...migrations, 'DELETE FROM task'])).toThrow('foreign key');
  expect(titles(Database.open(file))).toEqual(['Shopping', 'Milk', 'Holiday']);
});

/** The offset of `user_version` in a database's header. */
const USER_VERSION = 60;

// The last row overwrites bytes 20480 to 24575, the sixth page of 4096 bytes. The header stays
// intact, so reading the version alone can't reveal the damage.
test.each<[string, string, (bytes: Buffer) => void]>([
  ['from a newer version', 'newer', (bytes) => bytes.writeInt32BE(99, USER_VERSION)],
  ['of another program', 'damaged', (bytes) => bytes.writeInt32BE(0, USER_VERSION)],
  ['with a destroyed page', 'damaged', (bytes) => bytes.fill(0xff, 5 * 4096, 6 * 4096)],
])('a file %s is refused and left untouched, and opens once it is restored', async (_, reason, spoil) => {
  const [backup, file] = [newFile(), newFile()];
  Database.open(backup).close();
  const spoiled = readFileSync(backup);
  spoil(spoiled);
  writeFileSync(file, spoiled);

  const { call } = new TestStore(file);
  expect(await call('openStore')).toEqual({ reason, file });
  await expect(call('addList', 'Home')).rejects.toThrow();
  expect(readFileSync(file).equals(spoiled)).toBe(true);
  writeFileSync(file, readFileSync(backup));
  // The same store object tries the file again, and null reports success, so restoring the file
  // needs no new store.
  expect(await call('openStore')).toBeNull();
});

/** Returns a database as a crash leaves it: `change` is only in the write-ahead log. */
function crashedAfter(change: string): string {
  // The folder's name needs escaping in a URL.
  const [original, copy] = [newFile(), join(mkdtempSync(join(dataFolder(), 'a ?#%41')), 'tasks.sqlite')];
  const database = Database.open(original);
  database.run(change);
  // Copying happens while the connection is open, because closing would empty the log into the
  // main file. The -shm file is left out; SQLite can rebuild that index from the log.
  for (const suffix of ['', '-wal']) copyFileSync(original + suffix, copy + suffix);
  database.close();
  return copy;
}

const ADD_TASK = 'INSERT INTO task (PROJECT_ID) VALUES (1)';

// In the last two rows the changed version is only in the log, so the main file by itself doesn't
// give the reason away. In the first three, the main file is spoiled while the log still holds
// data.
test.each<[string, string, string, ((file: string) => void)?]>([
  ['an empty file', 'damaged', ADD_TASK, (file) => writeFileSync(file, '')],
  ['a one-byte file', 'damaged', ADD_TASK, (file) => writeFileSync(file, '\n')],
  ['a missing file', 'damaged', ADD_TASK, (file) => rmSync(file)],
  ['a file of another program', 'damaged', 'PRAGMA user_version = 0'],
  ['a file from a newer version', 'newer', 'PRAGMA user_version = 99'],
])('%s with a write-ahead log is refused, and nothing in the folder changes', async (_, reason, change, spoil) => {
  const file = crashedAfter(change);
  spoil?.(file);
  const folder = dirname(file);
  // Names and hashes together reveal a file that was added, removed or rewritten.
  const contents = () => readdirSync(folder).map((name) => [name, hash('sha256', readFileSync(join(folder, name)))]);
  const before = contents();
  expect(await new TestStore(file).call('openStore')).toEqual({ reason, file });
  expect(contents()).toEqual(before);
});

// A log has a 32-byte header, and each frame is 24 bytes plus a page. With 4096-byte pages the
// first frame ends at byte 4152, so a cut at 5000 falls inside the second. In the last row both
// files are empty, which counts as a new store, unlike an empty file beside a filled log.
test.each<[string, number, ((file: string) => void)?]>([
  ['after a write', 1],
  ['during the first migration', 0, (file) => truncateSync(`${file}-wal`, 5000)],
  ['before anything was written', 0, (file) => [file, `${file}-wal`].map((path) => truncateSync(path))],
])('the store opens after a crash %s', async (_, taskCount, undoWrites) => {
  const file = crashedAfter(ADD_TASK);
  undoWrites?.(file);
  expect(await new TestStore(file).call('countTasksInList', 1)).toBe(taskCount);
});

test('a write to a full database fails, and the database stays usable', async () => {
  const { call, store } = new TestStore(newFile());
  const { id } = await call('addTask', 1, { title: 'Kept' });
  // SQLite doesn't lower this limit below the current size, so asking for 1 stops the file from
  // growing. The 100,000 characters below need about 25 pages of 4096 bytes.
  store.database.value('PRAGMA max_page_count = 1');
  await expect(call('updateTask', id, { title: 'Lost', content: 'x'.repeat(100_000) })).rejects.toThrow('full');
  // The title was part of the failed update, so the old one shows that none of it was kept.
  expect((await call('getTasks', [id]))[0].title).toBe('Kept');
  store.close();
});

test('each user has a private file in the data folder, whatever their id is', async () => {
  const program = await startProgram();
  const local = await program.signIn();
  await local.page.call('addTask', 1, { title: 'Mine' });
  local.page.tell('sign-out');
  await settle();

  // Used directly in a path, this id would lead out of the data folder. The file name carries 32
  // hexadecimal digits instead.
  const account = await program.signIn({ mode: 'account', token: 't', user: { userId: '../../escape' } });
  expect(await account.page.call('countTasksInList', 1)).toBe(0);
  const folder = program.desktop.userDataFolder;
  const files = readdirSync(folder).filter((name) => name.startsWith('tasks'));
  expect(files.map((name) => name.replace(/[0-9a-f]{32}/, 'HASH')).sort()).toEqual([
    'tasks-HASH.sqlite',
    'tasks-HASH.sqlite-wal',
    'tasks.sqlite',
    'tasks.sqlite-wal',
  ]);
  // The mask strips the file type from the mode. 0o600 lets only the owner read and write, and the
  // logs need it too because they hold task data.
  expect(files.map((name) => statSync(join(folder, name)).mode & 0o777)).toEqual(Array(4).fill(0o600));
  program.desktop.quit();
});
