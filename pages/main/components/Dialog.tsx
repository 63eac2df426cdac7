import type { ComponentChildren } from 'preact';
import { useId, useLayoutEffect, useRef, useState } from 'preact/hooks';
import { Log } from '#task/util/index.ts';
import { defineTexts } from '../locale.ts';
import { failureTexts } from '../state/failures.ts';
import { isComposing } from './keys.ts';

const texts = defineTexts({
  en: { cancel: 'Cancel', delete: 'Delete' },
  zh: { cancel: '取消', delete: '删除' },
});

interface Props {
  title: string;
  submitLabel: string;
  /** The dialog closes when this resolves. It stays open on `false`, and says "not saved" on a rejection. */
  onSubmit: () => Promise<unknown>;
  /** Runs once a successful submit has closed the dialog, so it can move the focus. */
  onSubmitted?: () => void;
  /** Must unmount the dialog. */
  onClose: () => void;
  canSubmit?: boolean;
  isDestructive?: boolean;
  class?: string;
  children: ComponentChildren;
}

/** A modal form that is open as long as it is mounted. Enter submits it, Escape closes it. */
export function Dialog(props: Props) {
  const { title, submitLabel, onSubmit, onSubmitted, onClose, canSubmit = true, isDestructive, children } = props;
  const dialog = useRef<HTMLDialogElement>(null);
  const titleId = useId();
  const [state, setState] = useState<'editing' | 'saving' | 'failed'>('editing');
  useLayoutEffect(() => {
    dialog.current?.showModal();
    // By itself, the browser would focus a body that scrolls instead of its first field.
    dialog.current?.querySelector<HTMLElement>('input, select, button')?.focus();
  }, []);

  const submit = async (event: Event) => {
    event.preventDefault();
    if (state === 'saving' || !canSubmit) return;
    setState('saving');
    try {
      if ((await onSubmit()) === false) return setState('editing');
      dialog.current?.close();
      onSubmitted?.();
    } catch (error) {
      Log.e('Dialog', `Saving failed: ${error}`);
      setState('failed');
    }
  };
  // A deletion goes on after the dialog has closed, so "Cancel" must not seem to stop it.
  const canClose = !isDestructive || state !== 'saving';
  const ignoreComposedEnter = (event: KeyboardEvent) => {
    if (event.key === 'Enter' && isComposing(event)) event.preventDefault();
  };

  return (
    <dialog
      ref={dialog}
      class={`dialog ${props.class ?? ''}`}
      aria-labelledby={titleId}
      onCancel={(event) => canClose || event.preventDefault()}
      onClose={onClose}
    >
      <form onSubmit={submit} onKeyDown={ignoreComposedEnter}>
        <h2 id={titleId}>{title}</h2>
        <div class="dialog-body">{children}</div>
        {state === 'failed' && (
          <p class="error-text" role="alert">
            {failureTexts().notSaved}
          </p>
        )}
        <footer>
          <button
            type="button"
            class="button"
            aria-disabled={!canClose}
            onClick={() => canClose && dialog.current?.close()}
          >
            {texts().cancel}
          </button>
          <button
            type="submit"
            class={`button ${isDestructive ? 'button-danger' : 'button-main'}`}
            aria-disabled={!canSubmit || state === 'saving'}
          >
            {submitLabel}
          </button>
        </footer>
      </form>
    </dialog>
  );
}

interface DeleteProps {
  title: string;
  text: string;
  onDelete: () => Promise<void>;
  onClose: () => void;
}

/** Asks before something is deleted. The focus starts on "Cancel". */
export function DeleteDialog({ title, text, onDelete, onClose }: DeleteProps) {
  return (
    <Dialog title={title} submitLabel={texts().delete} isDestructive onSubmit={onDelete} onClose={onClose}>
      <p class="soft-text">{text}</p>
    </Dialog>
  );
}
