import { TaskFilterQuery } from './TaskFilterQuery.ts';

export class QueryTaskHelper {
  /** Returns the task query's SQL as a one-element array. It is the same for open and completed tasks. */
  getFilterTask(filter: string | null | undefined, _isCompleted: boolean): string[] {
    return [new TaskFilterQuery(filter).generateSql()];
  }
}
