/**
 * The schema, one script per version; `PRAGMA user_version` counts those that have run. Append only: never edit a script
 * that has been released.
 *
 * The library's smart-list conditions name columns of `list`, `task` and `item`, so those keep their spelling, even the
 * ones that are always NULL here (ASSIGNEE, TEAM_ID, …). The conditions also quote their numbers, which only typed
 * columns convert back.
 *
 * A date is stored twice: START_DATE is the instant that queries compare, and DAY, MINUTES and TIME_ZONE are the wall
 * clock that the user chose. The wall clock survives a change of the computer's zone or a skipped hour.
 */
export const migrations: readonly string[] = [
  `CREATE TABLE list (
    _id INTEGER PRIMARY KEY AUTOINCREMENT,
    SID TEXT NOT NULL UNIQUE,
    NAME TEXT NOT NULL,
    DEFAULT_PROJECT INTEGER NOT NULL DEFAULT 0,
    CLOSED INTEGER NOT NULL DEFAULT 0,
    PROJECT_GROUP_SID TEXT,
    TEAM_ID TEXT
  ) STRICT;
  INSERT INTO list (SID, NAME, DEFAULT_PROJECT) VALUES ('inbox', '', 1);

  CREATE TABLE task (
    _id INTEGER PRIMARY KEY AUTOINCREMENT,
    PROJECT_ID INTEGER NOT NULL REFERENCES list ON DELETE CASCADE,
    KIND TEXT NOT NULL DEFAULT 'TEXT' CHECK (KIND IN ('TEXT', 'CHECKLIST', 'NOTE')),
    TASK_STATUS INTEGER NOT NULL DEFAULT 0,
    COMPLETED_TIME INTEGER,
    PRIORITY INTEGER NOT NULL DEFAULT 0 CHECK (PRIORITY IN (0, 1, 3, 5)),
    START_DATE INTEGER,
    DUE_DATE INTEGER,
    DAY INTEGER,
    MINUTES INTEGER,
    TIME_ZONE TEXT,
    REMINDER TEXT NOT NULL DEFAULT 'off' CHECK (REMINDER IN ('off', 'armed', 'fired')),
    repeatFlag TEXT,
    REPEAT_FROM TEXT NOT NULL DEFAULT '2',
    TAGS TEXT,
    ASSIGNEE INTEGER,
    PROGRESS INTEGER,
    _deleted INTEGER NOT NULL DEFAULT 0,
    TITLE TEXT NOT NULL DEFAULT '',
    CONTENT TEXT NOT NULL DEFAULT '',
    "DESC" TEXT
  ) STRICT;
  CREATE INDEX task_by_list ON task (PROJECT_ID, TASK_STATUS, START_DATE);
  CREATE INDEX task_completed ON task (PROJECT_ID, COMPLETED_TIME) WHERE COMPLETED_TIME IS NOT NULL;
  CREATE INDEX task_by_tags ON task (TAGS) WHERE TAGS IS NOT NULL;
  CREATE INDEX task_by_reminder ON task (START_DATE) WHERE REMINDER = 'armed' AND TASK_STATUS = 0;
  CREATE INDEX task_all_day ON task (DAY, TIME_ZONE) WHERE DAY IS NOT NULL AND MINUTES IS NULL;

  CREATE TABLE item (
    _id INTEGER PRIMARY KEY,
    TASK_ID INTEGER NOT NULL REFERENCES task ON DELETE CASCADE,
    POSITION INTEGER NOT NULL,
    CHECKED INTEGER NOT NULL,
    START_DATE INTEGER,
    DAY INTEGER,
    TIME_ZONE TEXT,
    TITLE TEXT NOT NULL,
    UNIQUE (TASK_ID, POSITION)
  ) STRICT;
  CREATE INDEX item_all_day ON item (DAY, TIME_ZONE) WHERE DAY IS NOT NULL;

  CREATE TABLE smart_list (
    _id INTEGER PRIMARY KEY AUTOINCREMENT,
    NAME TEXT NOT NULL,
    RULE TEXT NOT NULL
  ) STRICT;

  CREATE TABLE preference (
    NAME TEXT PRIMARY KEY,
    VALUE TEXT NOT NULL
  ) STRICT`,
];
