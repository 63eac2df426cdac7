import { useEffect } from 'preact/hooks';
import { failureTexts } from '../state/failures.ts';
import { useCell, useWorkspace } from '../state/hooks.ts';
import { Icon } from './Icon.tsx';

const INFO_DURATION_MS = 4000;
const ERROR_DURATION_MS = 12_000;

/** The brief message at the bottom of the window, what only screen readers say, and the warning that stays as long as an edit isn't saved. */
export function Messages() {
  const workspace = useWorkspace();
  const message = useCell(workspace.message);
  const announcement = useCell(workspace.announcement);
  const hasFailedWrites = useCell(workspace.tasks.hasFailedWrites);
  useEffect(() => {
    if (!message) return;
    const hide = () => (workspace.message.value = null);
    const timer = setTimeout(hide, message.isError ? ERROR_DURATION_MS : INFO_DURATION_MS);
    return () => clearTimeout(timer);
  }, [workspace, message]);

  const error = hasFailedWrites ? failureTexts().retrying : message?.isError && message.text;
  return (
    <div class="messages">
      <div role="status">{message && !message.isError && <p class="message">{message.text}</p>}</div>
      <div role="status" class="visually-hidden">
        <p key={announcement.key}>{announcement.text}</p>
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
