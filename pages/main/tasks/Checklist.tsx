import { useMemo, useRef, useState } from 'preact/hooks';
import type { Item, Task } from '../../../shell/messages.ts';
import { DateInput } from '../components/DateInput.tsx';
import { isMouseInUse } from '../components/focus.ts';
import { Icon } from '../components/Icon.tsx';
import { IconButton } from '../components/IconButton.tsx';
import { isComposing } from '../components/keys.ts';
import { toSingleLine } from '../components/singleLine.ts';
import { useMouseIdle } from '../components/useMouseIdle.ts';
import { taskDate } from '../dates/days.ts';
import { useCell, useWorkspace } from '../state/hooks.ts';
import { editItem, insertItem, removeItem } from './actions.ts';
import { texts, titleOf } from './texts.ts';

/** The task's items, followed by a blank line that becomes an item with its first character. */
export function Checklist({ task }: { task: Task }) {
  const list = useRef<HTMLUListElement>(null);
  const today = useCell(useWorkspace().today);
  const isTaskOpen = task.completedTime === null;
  /**
   * The gap above each line, in pixels. Lines removed by mouse leave gaps until the mouse is idle. Otherwise the next line
   * would move while the user is aiming at it, and the click would remove another.
   */
  const [gaps, setGaps] = useState<readonly number[]>([]);
  useMouseIdle(list, gaps.length > 0 && gaps, () => setGaps([]));
  const leaveGap = (position: number) => {
    // This includes the gap above the line.
    const height = list.current?.children[position].getBoundingClientRect().height ?? 0;
    setGaps((old) => {
      const above = Array.from({ length: position }, (_, line) => old[line] ?? 0);
      return [...above, height + (old[position + 1] ?? 0), ...old.slice(position + 2)];
    });
  };
  const focusLine = (position: number) => {
    const line = list.current?.querySelectorAll('textarea')[position];
    line?.focus();
    line?.setSelectionRange(line.value.length, line.value.length);
  };
  return (
    <ul ref={list} class="checklist" aria-label={texts().checklist}>
      {[...task.items, undefined].map((item, position) => (
        // Keyed by position, so that the blank line keeps its text box when it becomes an item.
        <MemoizedLine
          key={position}
          taskId={task.id}
          isOverdue={isTaskOpen && !item?.isChecked && (item?.date?.day ?? today) < today}
          isBeforeItem={position + 1 < task.items.length}
          gap={gaps[position] ?? 0}
          {...{ item, position, focusLine, leaveGap }}
        />
      ))}
    </ul>
  );
}

interface LineProps {
  taskId: number;
  item: Item | undefined;
  position: number;
  isOverdue: boolean;
  /** Whether the next line is an item, not the blank line. */
  isBeforeItem: boolean;
  /** In pixels. */
  gap: number;
  focusLine: (position: number) => void;
  /** Call this before the line is removed. */
  leaveGap: (position: number) => void;
}

/** Preact skips an element that is the same object as before, so a key press renders only the line that it changes. */
function MemoizedLine(props: LineProps) {
  const { item, isOverdue, isBeforeItem, gap } = props;
  return useMemo(() => <Line {...props} />, [item, isOverdue, isBeforeItem, gap]);
}

function Line({ taskId, item, position, isOverdue, isBeforeItem, gap, focusLine, leaveGap }: LineProps) {
  const workspace = useWorkspace();
  const t = texts();
  const edit = (changes: Partial<Item>) => editItem(workspace, taskId, position, changes);
  const remove = () => removeItem(workspace, taskId, position);
  const removeByButton = ({ detail }: MouseEvent) => {
    // Pressed by key, a button gets a click without detail.
    if (isMouseInUse() && detail > 0) leaveGap(position);
    void remove();
  };
  const onKeyDown = (event: KeyboardEvent) => {
    if (isComposing(event)) return;
    if (event.key === 'Enter') {
      event.preventDefault();
      if (isBeforeItem) void insertItem(workspace, taskId, position + 1);
      focusLine(position + 1);
    } else if (event.key === 'Backspace' && item?.title === '' && !event.repeat) {
      event.preventDefault();
      // The next item moves into this text box, where another Backspace would eat its title.
      focusLine(position - 1);
      void remove();
    }
  };
  return (
    <li class={item?.isChecked ? 'is-completed' : undefined} style={{ paddingTop: `${gap}px` }}>
      {item ? (
        <label class="checkbox-slot">
          <input
            type="checkbox"
            class="checkbox"
            aria-label={titleOf(item)}
            checked={item.isChecked}
            onChange={({ currentTarget }) => edit({ isChecked: currentTarget.checked })}
          />
        </label>
      ) : (
        <span class="checkbox-slot">
          <Icon name="plus" />
        </span>
      )}
      <textarea
        rows={1}
        dir="auto"
        aria-label={item ? t.item(position + 1) : t.addItem}
        placeholder={item ? t.untitled : t.addItem}
        value={item?.title ?? ''}
        onInput={({ currentTarget }) => edit({ title: toSingleLine(currentTarget) })}
        onKeyDown={onKeyDown}
      />
      {item && (
        <>
          <DateInput
            label={t.itemDate(position + 1)}
            class={isOverdue ? 'is-overdue' : undefined}
            aria-description={isOverdue ? t.overdue : undefined}
            value={item.date?.day ?? null}
            onChange={(day) => edit({ date: day === null ? null : taskDate(day) })}
          />
          <IconButton icon="trash" label={t.removeItem(position + 1)} onClick={removeByButton} />
        </>
      )}
    </li>
  );
}
