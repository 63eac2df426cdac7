import { randomBytes } from 'node:crypto';
import { isInteger, isString } from '../utils/validators.ts';
import { change, query } from './operations.ts';

export interface List {
  id: number;
  /** The identifier that smart-list rules use. */
  sid: string;
  /** Empty for the inbox, whose name depends on the language. */
  name: string;
  isInbox: boolean;
}

export const listOperations = {
  /** The inbox first, then the others in the order of their creation. */
  getLists: query([], (database): List[] =>
    database
      .all<Omit<List, 'isInbox'> & { isInbox: number }>(
        'SELECT _id AS id, SID AS sid, NAME AS name, DEFAULT_PROJECT AS isInbox FROM list ORDER BY _id',
      )
      .map((list) => ({ ...list, isInbox: list.isInbox === 1 })),
  ),

  /** Returns the new list's id. */
  addList: change([isString], (database, name) => {
    return database.run('INSERT INTO list (SID, NAME) VALUES (?, ?)', randomBytes(12).toString('hex'), name).id;
  }),

  renameList: change([isInteger, isString], (database, id, name) => {
    database.run('UPDATE list SET NAME = ? WHERE _id = ? AND DEFAULT_PROJECT = 0', name, id);
  }),

  /** Deletes its tasks too. The inbox can't be deleted. */
  deleteList: change([isInteger], (database, id) => {
    database.run('DELETE FROM list WHERE _id = ? AND DEFAULT_PROJECT = 0', id);
  }),

  /** Counts both open and completed tasks. */
  countTasksInList: query([isInteger], (database, id) =>
    database.value<number>('SELECT count(*) FROM task WHERE PROJECT_ID = ?', id),
  ),
};
