import {
  arrayOf,
  isBoolean,
  isInteger,
  isString,
  nullable,
  oneOf,
  partialOf,
  recordOf,
  type Validated,
} from '../utils/validators.ts';
import type { Database, SqlValue } from './Database.ts';
import { change, query } from './operations.ts';

/** The values of TASK_STATUS. */
export const OPEN = 0;
const COMPLETED = 2;

const isTaskDate = recordOf({
  /** Epoch milliseconds; midnight for an all-day date. */
  instant: isInteger,
  /** The date in `timeZone`, in days since 1970-01-01. */
  day: isInteger,
  /** The chosen time of day in minutes, even if it falls in a DST gap on this day. Null for an all-day date. */
  minutes: nullable(isInteger),
  timeZone: isString,
});

const isItem = recordOf({ title: isString, isChecked: isBoolean, date: nullable(isTaskDate) });

const isTag = (value: unknown): value is string =>
  isString(value) && /^[^,]+$/.test(value) && value === value.toLowerCase();

const fields = {
  listId: isInteger,
  title: isString,
  content: isString,
  isNote: isBoolean,
  priority: oneOf(0, 1, 3, 5),
  tags: arrayOf(isTag),
  date: nullable(isTaskDate),
  /** "fired": switched on, but already shown or too late for the current date. */
  reminder: oneOf('off', 'armed', 'fired'),
  repeatRule: nullable(isString),
  /** "0" from the due date, "1" from the completion, "2" from the due date but never before today. */
  repeatFrom: oneOf('0', '1', '2'),
  /** Epoch milliseconds; null while the task is open. */
  completedTime: nullable(isInteger),
  /** Checklist items. Their dates are all-day. */
  items: arrayOf(isItem),
};

const isTaskChanges = partialOf(fields);

export type TaskDate = Validated<typeof isTaskDate>;
export type Item = Validated<typeof isItem>;
export type TaskChanges = Validated<typeof isTaskChanges>;
export type Task = Required<TaskChanges> & { id: number };

type Columns = Record<string, SqlValue>;

/** The columns that each field is written to. */
const columnsOf: { [field in keyof Required<TaskChanges>]: (value: Task[field]) => Columns } = {
  listId: (PROJECT_ID) => ({ PROJECT_ID }),
  title: (TITLE) => ({ TITLE }),
  content: (CONTENT) => ({ CONTENT }),
  isNote: (isNote) => ({ KIND: isNote ? 'NOTE' : 'TEXT' }),
  priority: (PRIORITY) => ({ PRIORITY }),
  tags: (tags) => ({ TAGS: tags.length > 0 ? JSON.stringify(tags.map((tag) => `#${tag}`)) : null }),
  date: (date) => ({
    START_DATE: date?.instant ?? null,
    DAY: date?.day ?? null,
    MINUTES: date?.minutes ?? null,
    TIME_ZONE: date?.timeZone ?? null,
  }),
  reminder: (REMINDER) => ({ REMINDER }),
  repeatRule: (repeatFlag) => ({ repeatFlag }),
  repeatFrom: (REPEAT_FROM) => ({ REPEAT_FROM }),
  completedTime: (time) => ({ COMPLETED_TIME: time, TASK_STATUS: time === null ? OPEN : COMPLETED }),
  items: () => ({}),
};

function update(database: Database, id: number, changes: TaskChanges): void {
  if (!database.value('SELECT 1 FROM task WHERE _id = ?', id)) throw new Error(`There is no task ${id}.`);
  const columns: Columns = {};
  for (const [field, value] of Object.entries(changes)) {
    Object.assign(columns, columnsOf[field as keyof TaskChanges](value as never));
  }
  const assignments = Object.keys(columns).map((name) => `${name} = ?`);
  if (assignments.length > 0) {
    database.run(`UPDATE task SET ${assignments.join(', ')} WHERE _id = ?`, ...Object.values(columns), id);
  }
  if (changes.items) replaceItems(database, id, changes.items);
  if (changes.items || changes.isNote === false) {
    database.run(
      `UPDATE task SET KIND = iif(EXISTS (SELECT 1 FROM item WHERE TASK_ID = task._id), 'CHECKLIST', 'TEXT')
       WHERE _id = ? AND KIND <> 'NOTE'`,
      id,
    );
  }
}

function replaceItems(database: Database, taskId: number, items: Item[]): void {
  database.run('DELETE FROM item WHERE TASK_ID = ?', taskId);
  for (const [position, { title, isChecked, date }] of items.entries()) {
    database.run(
      'INSERT INTO item (TASK_ID, POSITION, TITLE, CHECKED, START_DATE, DAY, TIME_ZONE) VALUES (?, ?, ?, ?, ?, ?, ?)',
      ...[taskId, position, title, Number(isChecked), date?.instant ?? null, date?.day ?? null, date?.timeZone ?? null],
    );
  }
}

export const dateJson = (minutes: string) =>
  `iif(DAY IS NULL, NULL, json_object('instant', START_DATE, 'day', DAY, 'minutes', ${minutes}, 'timeZone', TIME_ZONE))`;
const booleanJson = (condition: string) => `json(iif(${condition}, 'true', 'false'))`;

/** A row of `task` as a JSON `Task`. Without `json`, newer versions of SQLite return a subquery's JSON as a string. */
const TASK_JSON = `json_object(
  'id', task._id, 'listId', PROJECT_ID, 'title', TITLE, 'content', CONTENT, 'isNote', ${booleanJson("KIND = 'NOTE'")},
  'priority', PRIORITY, 'date', ${dateJson('MINUTES')}, 'reminder', REMINDER, 'repeatRule', repeatFlag,
  'repeatFrom', REPEAT_FROM, 'completedTime', COMPLETED_TIME,
  'tags', json((SELECT json_group_array(substr(value, 2)) FROM json_each(TAGS))),
  'items', json((
    SELECT json_group_array(
      json_object('title', TITLE, 'isChecked', ${booleanJson('CHECKED')}, 'date', ${dateJson('NULL')}) ORDER BY POSITION
    ) FROM item WHERE TASK_ID = task._id
  )))`;

/** `clauses` follow "FROM task" and must be constants, since the statement is cached. */
export function selectTasks(database: Database, clauses: string, ...values: SqlValue[]): Task[] {
  return database
    .all<{ json: string }>(`SELECT ${TASK_JSON} AS json FROM task ${clauses}`, ...values)
    .map(({ json }) => JSON.parse(json));
}

/** Its parameter is a JSON array. */
const WITH_IDS = 'WHERE _id IN (SELECT value FROM json_each(?))';

export const taskOperations = {
  /** Open tasks by date, those without one last. Completed tasks, the most recently completed first. */
  getTaskIdsInList: query([isInteger], (database, listId) => ({
    open: database.column<number>(
      `SELECT _id AS value FROM task WHERE PROJECT_ID = ? AND TASK_STATUS = ${OPEN} ORDER BY START_DATE NULLS LAST, _id`,
      listId,
    ),
    completed: database.column<number>(
      `SELECT _id AS value FROM task WHERE PROJECT_ID = ? AND COMPLETED_TIME IS NOT NULL
       ORDER BY COMPLETED_TIME DESC, _id DESC`,
      listId,
    ),
  })),

  /** Unordered. Ids that don't exist are ignored. */
  getTasks: query([arrayOf(isInteger)], (database, ids) => selectTasks(database, WITH_IDS, JSON.stringify(ids))),

  /** Every tag that is in use, sorted. */
  getTags: query([], (database) =>
    database.column<string>(
      `SELECT DISTINCT substr(tag.value, 2) AS value
       FROM (SELECT DISTINCT TAGS FROM task WHERE TAGS IS NOT NULL), json_each(TAGS) AS tag ORDER BY 1`,
    ),
  ),

  /** Open tasks with an armed reminder whose date isn't after the instant, the earliest first. */
  getTasksToRemind: query([isInteger], (database, instant) =>
    selectTasks(
      database,
      `WHERE REMINDER = 'armed' AND TASK_STATUS = ${OPEN} AND START_DATE <= ? ORDER BY START_DATE`,
      instant,
    ),
  ),

  /** Open tasks with a fired reminder whose date is after the instant. */
  getRemindedTasks: query([isInteger], (database, instant) =>
    selectTasks(database, `WHERE REMINDER = 'fired' AND TASK_STATUS = ${OPEN} AND START_DATE > ?`, instant),
  ),

  /** One commit for all, since a long absence can leave thousands. Returns the changed tasks. */
  setReminders: change([arrayOf(isInteger), oneOf('armed', 'fired')], (database, ids, state) => {
    database.run(`UPDATE task SET REMINDER = ? ${WITH_IDS}`, state, JSON.stringify(ids));
    return selectTasks(database, WITH_IDS, JSON.stringify(ids));
  }),

  addTask: change([isInteger, isTaskChanges], (database, listId, initial) => {
    const { id } = database.run('INSERT INTO task (PROJECT_ID) VALUES (?)', listId);
    update(database, id, initial);
    return selectTasks(database, 'WHERE _id = ?', id)[0];
  }),

  updateTask: change([isInteger, isTaskChanges], update),

  deleteTask: change([isInteger], (database, id) => {
    database.run('DELETE FROM task WHERE _id = ?', id);
  }),
};
