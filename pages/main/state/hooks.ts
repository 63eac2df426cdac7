import { createContext } from 'preact';
import { useContext, useLayoutEffect, useReducer, useRef, useState } from 'preact/hooks';
import type { Task } from '../../../shell/messages.ts';
import type { Cell } from './Cell.ts';
import { reportLoadFailure } from './failures.ts';
import type { ViewKey, Workspace } from './Workspace.ts';

export const WorkspaceContext = createContext<Workspace | null>(null);

export const useWorkspace = (): Workspace => useContext(WorkspaceContext) as Workspace;

/** `select`'s view of a cell. The component renders again only when that changes. */
export function useSelection<Value, Selection>(cell: Cell<Value>, select: (value: Value) => Selection): Selection {
  const [, rerender] = useReducer<number, void>((count) => count + 1, 0);
  const selection = select(cell.value);
  useLayoutEffect(() => {
    const update = () => Object.is(select(cell.value), selection) || rerender();
    // The cell may have changed between the render and this effect.
    update();
    return cell.subscribe(update);
  });
  return selection;
}

export const useCell = <Value>(cell: Cell<Value>): Value => useSelection(cell, (value) => value);

/** A cached task; undefined until somebody has loaded it. */
export function useTask(id: number | null): Task | undefined {
  const { tasks } = useWorkspace();
  return useSelection(tasks.version, () => (id === null ? undefined : tasks.get(id)));
}

/**
 * Runs `query` now, when an input changes and whenever the workspace is invalidated. Returns the latest answer, which
 * is undefined at first. Only one run is in flight, so that queries don't pile up ahead of the user's writes. If an
 * input changes during a run, its answer is dropped and the query runs again.
 */
export function useQuery<Answer>(query: () => Promise<Answer>, inputs: readonly unknown[]): Answer | undefined {
  return useAnswer(query, [useCell(useWorkspace().revision), ...inputs]);
}

/** Like `useQuery`, for an expensive query that doesn't depend on tasks: only a changed input runs it again. */
export function useAnswer<Answer>(query: () => Promise<Answer>, inputs: readonly unknown[]): Answer | undefined {
  const workspace = useWorkspace();
  const [answer, setAnswer] = useState<Answer>();
  const previousRun = useRef<Promise<void>>(Promise.resolve());
  useLayoutEffect(() => {
    let isLatest = true;
    previousRun.current = previousRun.current.then(async () => {
      if (!isLatest) return;
      try {
        const result = await query();
        if (isLatest) setAnswer(result);
      } catch (error) {
        if (isLatest) reportLoadFailure(workspace, error);
      }
    });
    return () => {
      isLatest = false;
    };
  }, inputs);
  return answer;
}

/** The view that the user chose last; the inbox at first, and if that view's list no longer exists. */
export function useView(): ViewKey {
  const workspace = useWorkspace();
  const chosen = useSelection(workspace.preferences, ({ view }) => view);
  const views: ViewKey[] = [
    'calendar',
    'countdowns',
    ...useCell(workspace.lists).map(({ id }) => `list:${id}` as const),
    ...useCell(workspace.smartLists).map(({ id }) => `smart:${id}` as const),
  ];
  return views.find((view) => view === chosen) ?? `list:${workspace.inbox.id}`;
}
