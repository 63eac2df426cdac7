// An all-day date is midnight in the computer's zone. When that zone changes, the page computes the new midnights.
import { arrayOf, isInteger, isString, recordOf } from '../utils/validators.ts';
import { change, query } from './operations.ts';

const ALL_DAY_ROWS = { task: 'DAY IS NOT NULL AND MINUTES IS NULL', item: 'DAY IS NOT NULL' };

export const allDayOperations = {
  /** Returns the day numbers of the all-day dates that were stored in a zone other than `timeZone`. */
  getDaysOutsideZone: query([isString], (database, timeZone) => {
    const selects = Object.entries(ALL_DAY_ROWS).map(
      ([table, isAllDay]) => `SELECT DAY AS value FROM ${table} WHERE ${isAllDay} AND TIME_ZONE <> ?`,
    );
    return database.column<number>(selects.join(' UNION '), timeZone, timeZone);
  }),

  moveDaysToZone: change(
    [isString, arrayOf(recordOf({ day: isInteger, midnight: isInteger }))],
    (database, timeZone, days) => {
      for (const [table, isAllDay] of Object.entries(ALL_DAY_ROWS)) {
        const sql = `UPDATE ${table} SET START_DATE = ?, TIME_ZONE = ? WHERE ${isAllDay} AND DAY = ?`;
        for (const { day, midnight } of days) database.run(sql, midnight, timeZone, day);
      }
    },
  ),
};
