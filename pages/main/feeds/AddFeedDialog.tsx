/*
 * Asks for a calendar's URL and passes it to `feeds.add`, which downloads, checks and saves it.
 * The outcome is either null or a reason, which is shown below the field and marks it as invalid.
 */
import { useId, useLayoutEffect, useState } from 'preact/hooks';
import { Dialog } from '../components/Dialog.tsx';
import { useWorkspace } from '../state/hooks.ts';
import type { FeedFailure } from './Feeds.ts';
import { failureText, texts } from './texts.ts';

/** Stays open until the URL has delivered a calendar. Closing it during the download adds nothing. */
export function AddFeedDialog({ onClose }: { onClose: () => void }) {
  const { feeds } = useWorkspace();
  const [url, setUrl] = useState('');
  const [isDownloading, setIsDownloading] = useState(false);
  const [failure, setFailure] = useState<FeedFailure | null>(null);
  // The initializer function makes one controller for the dialog's whole life, rather than one per
  // render.
  const [closing] = useState(() => new AbortController());
  // Aborts on unmount. `feeds.add` checks the signal once, right after the download, so a later
  // abort doesn't stop the saving.
  useLayoutEffect(() => () => closing.abort(), [closing]);
  const hintId = useId();
  const t = texts();

  const submit = async () => {
    setFailure(null);
    setIsDownloading(true);
    // `finally` also unlocks the field when saving rejects; the rejection then skips the lines
    // below and goes on to the caller of `submit`.
    const outcome = await feeds.add(url, closing.signal).finally(() => setIsDownloading(false));
    setFailure(outcome);
    // False for a reason such as `alreadyAdded`, so that the user can correct the URL.
    return outcome === null;
  };
  return (
    <Dialog
      title={t.addFeed}
      submitLabel={isDownloading ? t.downloading : t.add}
      canSubmit={url.trim() !== ''}
      onSubmit={submit}
      onClose={onClose}
    >
      <label class="labelled">
        {t.url}
        <input
          class="field"
          inputMode="url"
          spellcheck={false}
          placeholder="https://"
          aria-describedby={hintId}
          aria-invalid={failure !== null}
          readOnly={isDownloading}
          value={url}
          onInput={({ currentTarget }) => {
            setUrl(currentTarget.value);
            // The reason applied to the previous text, so the first edit removes it.
            setFailure(null);
          }}
        />
      </label>
      <p id={hintId} class="soft-text">
        {t.urlHint}
      </p>
      {failure && (
        <p class="error-text" role="alert">
          {failureText(failure)}
        </p>
      )}
    </Dialog>
  );
}
