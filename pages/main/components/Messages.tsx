import { useEffect } from 'preact/hooks';
import type { Cell } from '../state/Cell.ts';
import { failureTexts } from '../state/failures.ts';
import { useCell, useWorkspace } from '../state/hooks.ts';
import type { Message } from '../state/Workspace.ts';
import { Icon } from './Icon.tsx';

const INFO_DURATION_MS = 4000;
const ERROR_DURATION_MS = 12_000;

/**
 * The brief message at the bottom of the window, what only screen readers say, and the warning that stays as long as an
 * edit isn't saved.
 */
export function Messages() {
  const workspace = useWorkspace();
  const message = useExpiring(workspace.message);
  const announcement = useExpiring(workspace.announcement);
  const hasFailedWrites = useCell(workspace.tasks.hasFailedWrites);

  const error = hasFailedWrites ? failureTexts().retrying : message?.isError && message.text;
  return (
    <div class="messages">
      <div role="status">{message && !message.isError && <p class="message">{message.text}</p>}</div>
      <div role="status" class="visually-hidden">
        {/* A new element, so that the same words are said again. */}
        {announcement && <p key={announcement}>{announcement.text}</p>}
      </div>
      {error && (
        <p class="message is-error" role="alert">
          <Icon name="alert" />
          {error}
        </p>
      )}
    </div>
  );
}

/** The cell's message, which is removed after a while. */
function useExpiring(cell: Cell<Message | null>): Message | null {
  const message = useCell(cell);
  useEffect(() => {
    if (!message) return;
    const timer = setTimeout(() => (cell.value = null), message.isError ? ERROR_DURATION_MS : INFO_DURATION_MS);
    return () => clearTimeout(timer);
  }, [cell, message]);
  return message;
}
