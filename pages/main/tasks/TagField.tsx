import { useId, useRef, useState } from 'preact/hooks';
import type { Task } from '../../../shell/messages.ts';
import { isMouseInUse } from '../components/focus.ts';
import { IconButton } from '../components/IconButton.tsx';
import { onEnter } from '../components/keys.ts';
import { useMouseIdle } from '../components/useMouseIdle.ts';
import { useCell, useWorkspace } from '../state/hooks.ts';
import { parseTags } from './tags.ts';
import { texts } from './texts.ts';

/** The task's tags as chips, and a box for more. What is in the box is saved as a tag at once, so quitting keeps it. */
export function TagField({ id, task }: { id: string; task: Task }) {
  const workspace = useWorkspace();
  const input = useRef<HTMLInputElement>(null);
  const suggestionsId = useId();
  const suggestions = useCell(workspace.tags).filter((tag) => !task.tags.includes(tag));
  /** While the user types: the text, and the tags that the task had before. */
  const [typing, setTyping] = useState<{ text: string; chips: string[] }>();
  const chips = typing?.chips ?? task.tags;
  const [isComposing, setIsComposing] = useState(false);
  /**
   * The chips as they were when the user began to remove some by mouse. The removed ones leave gaps, or the next click
   * would hit another cross.
   */
  const [held, setHeld] = useState<string[]>([]);
  const field = useRef<HTMLDivElement>(null);
  useMouseIdle(field, held.length > 0 && held, () => setHeld([]));

  const save = (tags: string[]) => workspace.tasks.edit(task.id, { tags: [...new Set(tags)] });
  const onInput = (event: InputEvent & { currentTarget: HTMLInputElement }) => {
    const text = event.currentTarget.value;
    void save([...chips, ...parseTags(text)]);
    setTyping({ text, chips });
    if (!event.isComposing) finishAtSeparator(event.currentTarget);
  };
  const finish = () => setTyping(undefined);
  const finishAtSeparator = (box: HTMLInputElement) => {
    if (!/[,，、]$/.test(box.value)) return;
    box.value = '';
    finish();
  };
  // An input method can commit a word and the separator after it at once, which is still part of the composition.
  const onCompositionEnd = ({ currentTarget }: { currentTarget: HTMLInputElement }) => {
    setIsComposing(false);
    finishAtSeparator(currentTarget);
  };
  const remove = (tag: string) => {
    if (isMouseInUse()) setHeld([...held, ...chips]);
    input.current?.focus();
    void save(task.tags.filter((other) => other !== tag));
  };

  return (
    <div ref={field} class="tag-field">
      {[...new Set([...held, ...chips])].map((tag) => (
        <span key={tag} class="tag" style={chips.includes(tag) ? undefined : { visibility: 'hidden' }}>
          <span>{tag}</span>
          <IconButton icon="close" label={texts().removeTag(tag)} onClick={() => remove(tag)} />
        </span>
      ))}
      <input
        ref={input}
        id={id}
        // The suggestions would cover the input method's candidates.
        list={isComposing ? undefined : suggestionsId}
        placeholder={texts().addTag}
        autocomplete="off"
        value={typing?.text ?? ''}
        onInput={onInput}
        onCompositionStart={() => setIsComposing(true)}
        onCompositionEnd={onCompositionEnd}
        onKeyDown={onEnter(finish)}
        // The user may only have switched to another window, with a tag half typed.
        onBlur={() => document.hasFocus() && finish()}
      />
      <datalist id={suggestionsId}>
        {suggestions.map((tag) => (
          <option key={tag} value={tag} />
        ))}
      </datalist>
    </div>
  );
}
