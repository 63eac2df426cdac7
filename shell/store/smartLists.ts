import { isBoolean, isInteger, isString } from '../utils/validators.ts';
import { change, query } from './operations.ts';
import { OPEN } from './tasks.ts';

export interface SmartList {
  id: number;
  name: string;
  /** The rule in the library's format. The store doesn't parse it. */
  rule: string;
}

/**
 * The tokens of the library's conditions, apart from parentheses: strings, columns, operators and numbers. IN must be
 * followed by a parenthesis, because SQLite reads anything else there, even a string, as the name of a table.
 */
const CONDITION_TOKENS =
  /'[^']*'|\b(?:T|J1|J2)\."\w+"|\b(?:AND|OR|NOT|IS|NULL|LIKE|ESCAPE|\d+)\b|\bIN(?=\s*\()|[\s,<>=]/g;

/**
 * Validates a WHERE condition, the only SQL that a page sends. Its parentheses must be balanced, and it can't contain a
 * subquery, a function call, a comment or a second statement.
 */
function isCondition(value: unknown): value is string {
  if (!isString(value)) return false;
  let depth = 0;
  for (const character of value.replace(CONDITION_TOKENS, '')) {
    if (character === '(') depth++;
    else if (character !== ')' || --depth < 0) return false;
  }
  return depth === 0;
}

/** The aliases are those that the library's conditions use. */
const selectTaskIds = (condition: string) =>
  `SELECT T._id AS value FROM task T JOIN list J1 ON J1._id = T.PROJECT_ID WHERE (${condition || 'TRUE'})`;

export const smartListOperations = {
  /** In the order of their creation. */
  getSmartLists: query([], (database) =>
    database.all<SmartList>('SELECT _id AS id, NAME AS name, RULE AS rule FROM smart_list ORDER BY _id'),
  ),

  /** Returns the new smart list's id. */
  addSmartList: change([isString, isString], (database, name, rule) => {
    return database.run('INSERT INTO smart_list (NAME, RULE) VALUES (?, ?)', name, rule).id;
  }),

  updateSmartList: change([isInteger, isString, isString], (database, id, name, rule) => {
    database.run('UPDATE smart_list SET NAME = ?, RULE = ? WHERE _id = ?', name, rule, id);
  }),

  deleteSmartList: change([isInteger], (database, id) => {
    database.run('DELETE FROM smart_list WHERE _id = ?', id);
  }),

  /** Ordered like the tasks of a list. An empty condition selects all tasks. */
  getTaskIdsWhere: query([isCondition, isBoolean], (database, condition, withCompleted) => {
    const select = (rest: string) => database.column<number>(`${selectTaskIds(condition)} AND ${rest}`);
    return {
      open: select(`T.TASK_STATUS = ${OPEN} ORDER BY T.START_DATE NULLS LAST, T._id`),
      completed: withCompleted ? select(`T.TASK_STATUS <> ${OPEN} ORDER BY T.COMPLETED_TIME DESC, T._id DESC`) : [],
    };
  }),

  taskMeetsCondition: query(
    [isInteger, isCondition],
    (database, id, condition) => database.column(`${selectTaskIds(condition)} AND T._id = ?`, id).length > 0,
  ),

  /** Unchecked items of open tasks, by date. An empty condition selects none. */
  getItemsWhere: query([isCondition], (database, condition) => {
    if (condition === '') return [];
    const pairs = database.column<string>(
      `SELECT T.TASK_ID || ' ' || T.POSITION AS value
       FROM item T JOIN task J1 ON J1._id = T.TASK_ID JOIN list J2 ON J2._id = J1.PROJECT_ID
       WHERE T.CHECKED = 0 AND J1.TASK_STATUS = ${OPEN} AND (${condition})
       ORDER BY T.START_DATE NULLS LAST, T.TASK_ID, T.POSITION`,
    );
    return pairs.map((pair) => pair.split(' ').map(Number) as [taskId: number, position: number]);
  }),
};
