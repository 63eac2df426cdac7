// What the calendar needs to place tasks on its days. It fetches the records of only those that it shows.
import { isInteger } from '../utils/validators.ts';
import { query } from './operations.ts';
import { dateJson, OPEN, type Task, type TaskDate } from './tasks.ts';

export type TaskSeries = Pick<Task, 'id' | 'repeatFrom'> & { date: TaskDate; repeatRule: string };

export const calendarOperations = {
  /** The tasks whose date lies between two instants, both included, ordered by date. */
  getTaskDates: query([isInteger, isInteger], (database, begin, end): [id: number, instant: number, isOpen: 0 | 1][] =>
    JSON.parse(
      database.value(
        `SELECT json_group_array(json_array(_id, START_DATE, TASK_STATUS = ${OPEN}))
         FROM (SELECT _id, START_DATE, TASK_STATUS FROM task WHERE START_DATE BETWEEN ? AND ? ORDER BY START_DATE)`,
        begin,
        end,
      ),
    ),
  ),

  /** The open repeating tasks whose date isn't after the instant. */
  getTaskSeries: query([isInteger], (database, end): TaskSeries[] =>
    JSON.parse(
      database.value(
        `SELECT json_group_array(
           json_object('id', _id, 'date', ${dateJson('MINUTES')}, 'repeatRule', repeatFlag, 'repeatFrom', REPEAT_FROM)
         ) FROM task WHERE repeatFlag IS NOT NULL AND TASK_STATUS = ${OPEN} AND START_DATE <= ?`,
        end,
      ),
    ),
  ),
};
