import { arrayOf, isBoolean, isInteger, isString, nullable, recordOf, type Validated } from '../utils/validators.ts';
import type { Database } from './Database.ts';
import { change, query } from './operations.ts';

/** A subscribed calendar. */
export interface Feed {
  id: number;
  /** May contain secrets: never show or log it. */
  url: string;
  /** The name that the feed gives itself; may be empty. */
  name: string;
  /** Identifies the text that the stored events were parsed from. */
  digest: string;
  /** The computer's zone when the text was parsed. Floating times (those without a zone) were read in it. */
  parsedInZone: string;
}

const isEvent = recordOf({
  title: isString,
  content: isString,
  location: isString,
  /** Epoch milliseconds, of the first occurrence if it repeats. An all-day event has midnights in UTC. */
  start: isInteger,
  /** Exclusive. */
  end: isInteger,
  /** The zone in which the repeats keep their local time of day; null for an all-day event. */
  timeZone: nullable(isString),
  repeatRule: nullable(isString),
  /** The EXDATE days, in days since 1970-01-01, each with its time zone. */
  exceptions: arrayOf(recordOf({ day: isInteger, timeZone: isString })),
});

const isCopy = recordOf({ name: isString, digest: isString, parsedInZone: isString, events: arrayOf(isEvent) });

export type FeedEvent = Validated<typeof isEvent>;
export type StoredEvent = FeedEvent & { id: number; feedId: number };
/** What is kept of one download. Storing events instead of the text avoids parsing it at every start. */
export type FeedCopy = Validated<typeof isCopy>;

function replaceCopy(database: Database, id: number, { name, digest, parsedInZone, events }: FeedCopy): void {
  const update = 'UPDATE feed SET NAME = ?, DIGEST = ?, PARSED_IN_ZONE = ? WHERE _id = ?';
  // The feed may have been removed while it was being downloaded.
  if (database.run(update, name, digest, parsedInZone, id).changes === 0) return;
  database.run('DELETE FROM event WHERE FEED_ID = ?', id);
  for (const { start, end, timeZone, repeatRule, exceptions, title, location, content } of events) {
    database.run(
      `INSERT INTO event (FEED_ID, START_TIME, END_TIME, TIME_ZONE, REPEAT_RULE, EXCEPTIONS, TITLE, LOCATION, CONTENT)
       VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)`,
      ...[id, start, end, timeZone, repeatRule, JSON.stringify(exceptions), title, location, content],
    );
  }
}

const EVENT_COLUMNS = '_id, FEED_ID, START_TIME, END_TIME, TIME_ZONE, REPEAT_RULE, EXCEPTIONS, TITLE, LOCATION';

export const feedOperations = {
  /** In the order in which they were added. */
  getFeeds: query([], (database) =>
    database.all<Feed>(
      'SELECT _id AS id, URL AS url, NAME AS name, DIGEST AS digest, PARSED_IN_ZONE AS parsedInZone FROM feed ORDER BY _id',
    ),
  ),

  /**
   * The single events that overlap the range between two instants, and every series that starts by its end. Descriptions
   * can be long, so `content` is empty unless the last argument asks for it.
   */
  getEvents: query([isInteger, isInteger, isBoolean], (database, begin, end, withContent): StoredEvent[] => {
    const select = `SELECT ${EVENT_COLUMNS}, ${withContent ? 'CONTENT' : "'' AS CONTENT"} FROM event`;
    const json = database.value<string>(
      `SELECT json_group_array(json_object(
         'id', _id, 'feedId', FEED_ID, 'start', START_TIME, 'end', END_TIME, 'timeZone', TIME_ZONE,
         'repeatRule', REPEAT_RULE, 'exceptions', json(EXCEPTIONS), 'title', TITLE, 'location', LOCATION,
         'content', CONTENT
       )) FROM (
         ${select} WHERE REPEAT_RULE IS NULL AND END_TIME >= ? AND START_TIME <= ?
         UNION ALL ${select} WHERE REPEAT_RULE IS NOT NULL AND START_TIME <= ?
       )`,
      ...[begin, end, end],
    );
    return JSON.parse(json);
  }),

  addFeed: change([isString, isCopy], (database, url, copy) => {
    replaceCopy(database, database.run('INSERT INTO feed (URL) VALUES (?)', url).id, copy);
  }),

  replaceFeedCopy: change([isInteger, isCopy], replaceCopy),

  /** Deletes its events too. */
  deleteFeed: change([isInteger], (database, id) => {
    database.run('DELETE FROM feed WHERE _id = ?', id);
  }),
};
