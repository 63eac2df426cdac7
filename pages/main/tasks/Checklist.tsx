import { useRef } from 'preact/hooks';
import type { Item, Task } from '../../../shell/messages.ts';
import { DateInput } from '../components/DateInput.tsx';
import { Icon } from '../components/Icon.tsx';
import { IconButton } from '../components/IconButton.tsx';
import { isComposing } from '../components/keys.ts';
import { toSingleLine } from '../components/singleLine.ts';
import { taskDate } from '../dates/days.ts';
import { useWorkspace } from '../state/hooks.ts';
import { editItem, removeItem } from './actions.ts';
import { texts, titleOf } from './texts.ts';

/** The task's items, followed by a blank line that becomes an item with its first character. */
export function Checklist({ task }: { task: Task }) {
  const list = useRef<HTMLUListElement>(null);
  const focusLine = (position: number) => {
    const line = list.current?.querySelectorAll('textarea')[position];
    line?.focus();
    line?.setSelectionRange(line.value.length, line.value.length);
  };
  return (
    <ul ref={list} class="checklist" aria-label={texts().checklist}>
      {[...task.items, undefined].map((item, position) => (
        // Keyed by position, so that the blank line keeps its text box when it becomes an item.
        <Line key={position} taskId={task.id} item={item} position={position} focusLine={focusLine} />
      ))}
    </ul>
  );
}

interface LineProps {
  taskId: number;
  item: Item | undefined;
  position: number;
  focusLine: (position: number) => void;
}

function Line({ taskId, item, position, focusLine }: LineProps) {
  const workspace = useWorkspace();
  const t = texts();
  const edit = (changes: Partial<Item>) => editItem(workspace, taskId, position, changes);
  const remove = () => removeItem(workspace, taskId, position);
  const onKeyDown = (event: KeyboardEvent) => {
    if (isComposing(event)) return;
    if (event.key === 'Enter') {
      event.preventDefault();
      focusLine(position + 1);
    } else if (event.key === 'Backspace' && item?.title === '' && !event.repeat) {
      event.preventDefault();
      // The next item moves into this text box, where another Backspace would eat its title.
      focusLine(position - 1);
      void remove();
    }
  };
  return (
    <li class={item?.isChecked ? 'is-completed' : undefined}>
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
            value={item.date?.day ?? null}
            onChange={(day) => edit({ date: day === null ? null : taskDate(day) })}
          />
          <IconButton icon="close" label={t.removeItem(position + 1)} onClick={remove} />
        </>
      )}
    </li>
  );
}
