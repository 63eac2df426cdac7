import sqlite from '@sqlite.org/sqlite-wasm';
import { FilterData } from '#task/filter/filterInterface/data/FilterData.ts';
import { QueryFilterDataHelper } from '#task/filter/filterInterface/QueryFilterDataHelper.ts';
import { SqlUtils } from '#task/filter/query/SqlUtils.ts';
import { SubtaskFilterQuery } from '#task/filter/query/SubtaskFilterQuery.ts';
import { TaskFilterQuery } from '#task/filter/query/TaskFilterQuery.ts';

const SCHEMA = `
  CREATE TABLE list (_id INTEGER PRIMARY KEY, SID TEXT, PROJECT_GROUP_SID TEXT, TEAM_ID TEXT,
    DEFAULT_PROJECT INTEGER NOT NULL);
  CREATE TABLE task (_id INTEGER PRIMARY KEY, PROJECT_ID INTEGER, KIND TEXT NOT NULL, TITLE TEXT, CONTENT TEXT,
    START_DATE INTEGER, DUE_DATE INTEGER, repeatFlag TEXT, PRIORITY INTEGER, ASSIGNEE INTEGER, TAGS TEXT,
    TASK_STATUS INTEGER, PROGRESS INTEGER, "DESC" TEXT);
  CREATE TABLE item (_id INTEGER PRIMARY KEY, TASK_ID INTEGER, TITLE TEXT, START_DATE INTEGER)`;

export interface List {
  sid: string;
  group?: string;
  team?: string;
}

export interface Task {
  title: string;
  list: List;
  kind?: 'TEXT' | 'CHECKLIST' | 'NOTE';
  /** A checklist item, in a task of its own that has the rest. */
  isItem?: boolean;
  content?: string;
  start?: number;
  end?: number;
  repeat?: string;
  tags?: string[];
  assignee?: number;
  priority?: number;
  status?: number;
  progress?: number;
}

const { oo1 } = await sqlite();

/** The same tasks in the host's database and in its memory. Answers are the titles found. */
export class TaskDatabase {
  private readonly db = new oo1.DB(':memory:');

  constructor(private readonly tasks: readonly Task[]) {
    this.db.exec(SCHEMA);
    const lists = [...new Set(tasks.map(({ list }) => list))];
    lists.forEach(({ sid, group, team }, _id) => {
      const isInbox = Number(sid.startsWith('inbox'));
      this.insert('list', { _id, SID: sid, PROJECT_GROUP_SID: group, TEAM_ID: team, DEFAULT_PROJECT: isInbox });
    });
    tasks.forEach((task, _id) => {
      const { title, isItem, start } = task;
      if (isItem) this.insert('item', { _id, TASK_ID: _id, TITLE: title, START_DATE: start });
      this.insert('task', {
        _id,
        PROJECT_ID: lists.indexOf(task.list),
        KIND: task.kind ?? 'TEXT',
        TITLE: title,
        CONTENT: task.content,
        START_DATE: isItem ? null : start,
        DUE_DATE: task.end,
        repeatFlag: task.repeat,
        PRIORITY: task.priority,
        ASSIGNEE: task.assignee,
        TAGS: task.tags?.length ? JSON.stringify(task.tags.map((tag) => `#${tag}`)) : null,
        TASK_STATUS: task.status ?? 0,
        PROGRESS: task.progress,
      });
    });
  }

  /** What the task query selects. */
  selectTasks(rule: string): string[] {
    return this.select('task T JOIN list J1 ON J1._id = T.PROJECT_ID', new TaskFilterQuery(rule).generateSql());
  }

  /** What the query for checklist items selects; an empty text stands for no items. */
  selectItems(rule: string, userSid: string): string[] {
    const conditions = new SubtaskFilterQuery(rule, userSid).getSubtasks();
    const tables = 'item T JOIN task J1 ON J1._id = T.TASK_ID JOIN list J2 ON J2._id = J1.PROJECT_ID';
    return conditions ? this.select(tables, conditions) : [];
  }

  filterInMemory(rule: string): string[] {
    const [found = []] = QueryFilterDataHelper.filterData(this.tasks.map(toFilterData), [rule]);
    return found.map(({ title }) => title ?? '');
  }

  private select(tables: string, conditions: string): string[] {
    const sql = `SELECT T.TITLE FROM ${tables} WHERE ${conditions || 'TRUE'} ORDER BY T._id`;
    return this.db.selectValues(sql) as string[];
  }

  private insert(table: string, record: Record<string, string | number | null | undefined>): void {
    const bind = Object.values(record).map((value) => value ?? null);
    this.db.exec(SqlUtils.createSqlInsert('INSERT INTO ', table, Object.keys(record)), { bind });
  }
}

function toFilterData({ list, kind, isItem, start, end, repeat, tags, assignee, priority, title, content }: Task) {
  const type = isItem ? FilterData.TYPE_CHECKLIST : kind === 'NOTE' ? FilterData.TYPE_NOTE : FilterData.TYPE_TASK;
  const place = [title, list.sid, list.group, list.team] as const;
  return FilterData.create(type, ...place, start, end, repeat, tags, assignee?.toString(), priority, title, content);
}
