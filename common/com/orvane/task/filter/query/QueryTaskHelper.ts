import { TaskFilterQuery } from './TaskFilterQuery.ts';

export class QueryTaskHelper {
  /** The one text of the task query. It is the same for open and for completed tasks. */
  getFilterTask(filter: string | null | undefined, _isCompleted: boolean): string[] {
    return [new TaskFilterQuery(filter).generateSql()];
  }
}
