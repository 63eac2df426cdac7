/*
 * Provides a test fixture that stores one set of tasks in a SQLite database and can also filter
 * the same tasks in memory, so both ways of applying a rule can be compared. The constructor
 * writes the lists first and then the tasks, using array positions as ids, so joins and result
 * order follow the input. The select methods turn a rule into SQL conditions and run them against
 * fixed joins, while the in-memory method converts each task to FilterData first.
 */
import { FilterData } from '#task/filter/filterInterface/data/FilterData.ts';
import { QueryFilterDataHelper } from '#task/filter/filterInterface/QueryFilterDataHelper.ts';
import { SqlUtils } from '#task/filter/query/SqlUtils.ts';
import { SubtaskFilterQuery } from '#task/filter/query/SubtaskFilterQuery.ts';
import { TaskFilterQuery } from '#task/filter/query/TaskFilterQuery.ts';
import { Database } from '../../../shell/store/Database.ts';
import { smartListOperations } from '../../../shell/store/smartLists.ts';

export interface List {
  sid: string;
  group?: string;
  team?: string;
}

export interface Task {
  title: string;
  list: List;
  kind?: 'TEXT' | 'CHECKLIST' | 'NOTE';
  /** If true, this is a checklist item, and its other fields are stored on a parent task created for it. */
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

/** Holds the same tasks in SQLite and in memory. The query methods return the titles of the matches. */
export class TaskDatabase {
  private readonly db = Database.open(':memory:');

  constructor(private readonly tasks: readonly Task[]) {
    // The ids assigned below start at 0, so rows already in the table could clash with them or
    // join to the wrong tasks.
    this.db.run('DELETE FROM list');
    // Lists are compared by reference: tasks that should share a list must share the same object.
    const lists = [...new Set(tasks.map(({ list }) => list))];
    lists.forEach(({ sid, group, team }, _id) => {
      const isInbox = Number(sid.startsWith('inbox'));
      this.insert('list', {
        _id,
        SID: sid,
        NAME: sid,
        PROJECT_GROUP_SID: group,
        TEAM_ID: team,
        DEFAULT_PROJECT: isInbox,
      });
    });
    tasks.forEach((task, _id) => {
      const { title, isItem, start } = task;
      // PROJECT_ID is the position of the list, which is also its _id above. For a checklist item
      // the start date is left null here and stored on the item row instead, so a date match can
      // only come from the item itself.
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
      if (isItem) this.insert('item', { _id, TASK_ID: _id, POSITION: 0, CHECKED: 0, TITLE: title, START_DATE: start });
    });
  }

  /** Runs the task query. */
  selectTasks(rule: string): string[] {
    // The aliases T and J1 must be the ones that the generated conditions use, or the statement
    // will not run.
    return this.select('task T JOIN list J1 ON J1._id = T.PROJECT_ID', new TaskFilterQuery(rule).generateSql());
  }

  /** Runs the checklist item query. Empty SQL means that no items are shown. */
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
    if (!smartListOperations.getItemsWhere.validate([conditions])) throw new Error(`The store refuses ${conditions}`);
    // Empty conditions become TRUE and select every row. Sorting by _id returns the titles in
    // input order.
    const sql = `SELECT T.TITLE AS value FROM ${tables} WHERE ${conditions || 'TRUE'} ORDER BY T._id`;
    return this.db.column(sql);
  }

  private insert(table: string, record: Record<string, string | number | null | undefined>): void {
    // Undefined fields are left out so that the column keeps its default, whereas an explicit null
    // is written as null.
    const columns = Object.keys(record).filter((column) => record[column] !== undefined);
    const values = columns.map((column) => record[column] ?? null);
    this.db.run(SqlUtils.createSqlInsert('INSERT INTO ', table, columns), ...values);
  }
}

/**
 * The title doubles as the sid. The isItem flag wins over kind, so an item marked as NOTE is still
 * a checklist item. The assignee is a number in the database but text here.
 */
function toFilterData({ list, kind, isItem, start, end, repeat, tags, assignee, priority, title, content }: Task) {
  const type = isItem ? FilterData.TYPE_CHECKLIST : kind === 'NOTE' ? FilterData.TYPE_NOTE : FilterData.TYPE_TASK;
  const identity = [title, list.sid, list.group, list.team] as const;
  return FilterData.create(type, ...identity, start, end, repeat, tags, assignee?.toString(), priority, title, content);
}
