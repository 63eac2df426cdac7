/*
 * Shows the subscribed calendars with their problems, and opens the dialogs that add or remove
 * one. The data comes from the cells of the workspace's `feeds`, while the component's own state
 * only records which dialog is open. Adding and removing go through `feeds`, which reloads its
 * list afterwards, so nothing here edits the rows directly.
 */
import { useState } from 'preact/hooks';
import type { Feed } from '../../../shell/messages.ts';
import { Dialog } from '../components/Dialog.tsx';
import { Icon } from '../components/Icon.tsx';
import { IconButton } from '../components/IconButton.tsx';
import { useCell, useWorkspace } from '../state/hooks.ts';
import { AddFeedDialog } from './AddFeedDialog.tsx';
import { feedColour } from './colours.ts';
import { feedName } from './Feeds.ts';
import { failureText, texts } from './texts.ts';

/** The subscribed calendars, each with its colour and its last failure, and the button that adds one. */
export function FeedList() {
  const { feeds } = useWorkspace();
  // `Feeds` assigns a new array or map to these cells instead of changing the old one, so a
  // refresh in the background also reaches this list.
  const all = useCell(feeds.all);
  const failures = useCell(feeds.failures);
  const cutIds = useCell(feeds.cutIds);
  const [isAdding, setIsAdding] = useState(false);
  // Doubles as the open state of the confirmation: undefined means closed, and a feed supplies the
  // name in the question and the id to remove.
  const [feedToRemove, setFeedToRemove] = useState<Feed>();
  const t = texts();
  return (
    <>
      <ul class="feeds" aria-label={t.feeds}>
        {all.map((feed) => {
          // Undefined once a refresh has succeeded, because `Feeds` then deletes the entry. It is
          // independent of `cutIds`: a feed whose repeats were cut off and whose next download
          // timed out can show both notices.
          const failure = failures.get(feed.id);
          return (
            <li key={feed.id} data-colour={feedColour(feed.id)}>
              <span class="feed-name">{feedName(feed)}</span>
              {cutIds.includes(feed.id) && <span class="error-text">{t.cut}</span>}
              {failure && <span class="error-text">{t.notUpdated(failureText(failure))}</span>}
              <IconButton icon="close" label={t.removeNamed(feedName(feed))} onClick={() => setFeedToRemove(feed)} />
            </li>
          );
        })}
      </ul>
      <button type="button" class="button button-small" onClick={() => setIsAdding(true)}>
        <Icon name="plus" />
        {t.addFeed}
      </button>
      {isAdding && <AddFeedDialog onClose={() => setIsAdding(false)} />}
      {feedToRemove && (
        <Dialog
          title={t.removeQuestion(feedName(feedToRemove))}
          submitLabel={t.remove}
          isDestructive
          onSubmit={() => feeds.remove(feedToRemove.id)}
          onClose={() => setFeedToRemove(undefined)}
        >
          <p class="soft-text">{t.removeWarning}</p>
        </Dialog>
      )}
    </>
  );
}
