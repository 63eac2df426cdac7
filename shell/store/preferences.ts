/*
 * Keeps named strings, one row each, and reads them back as one object.
 */
import { isString, oneOf, type Validated } from '../utils/validators.ts';
import { change, query } from './operations.ts';

/**
 * Also supplies the keys of `Preferences`, so both change together.
 */
const isName = oneOf('view', 'secondCalendar', 'draftTitle');

export type Preferences = { [name in Validated<typeof isName>]?: string };

export const preferenceOperations = {
  getPreferences: query(
    [],
    (database): Preferences => JSON.parse(database.value('SELECT json_group_object(NAME, VALUE) FROM preference')),
  ),

  setPreference: change([isName, isString], (database, name, value) => {
    // NAME is the primary key, so a second value replaces the first.
    database.run('INSERT OR REPLACE INTO preference (NAME, VALUE) VALUES (?, ?)', name, value);
  }),
};
