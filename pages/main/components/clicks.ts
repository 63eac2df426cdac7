const DOUBLE_CLICK_MS = 500;
/** How far the hand may slip between the two clicks. Chromium itself allows 2 px. */
const DOUBLE_CLICK_PX = 10;

function isSlippedDoubleClick(first: MouseEvent, second: MouseEvent): boolean {
  const distance = Math.hypot(second.screenX - first.screenX, second.screenY - first.screenY);
  const isQuick = second.timeStamp - first.timeStamp < DOUBLE_CLICK_MS;
  return isQuick && second.button === first.button && distance > 0 && distance <= DOUBLE_CLICK_PX;
}

/**
 * Makes a double click act once. Its first click often puts something else under the pointer, such as the next task's
 * checkbox or another pane. Controls that are meant to be clicked in quick succession have `data-repeatable`.
 */
export function ignoreRepeatedClicks(root: HTMLElement): void {
  let latest: MouseEvent | undefined;
  let isRepeated = false;
  const ignoreIfRepeated = (event: MouseEvent) => {
    // Keys and screen readers click without detail.
    if (!isRepeated || event.detail === 0 || (event.target as Element).closest('[data-repeatable]')) return;
    event.preventDefault();
    event.stopPropagation();
  };
  root.addEventListener('click', ignoreIfRepeated, { capture: true });
  // By itself, the second press would open a select, or take the focus from where the first click has put it, such as the
  // first field of a dialog. In the same text it must still select a word.
  let firstPressed: EventTarget | null = null;
  root.addEventListener('mousedown', (event) => {
    const target = event.target as Element;
    isRepeated = event.detail > 1 || (latest !== undefined && isSlippedDoubleClick(latest, event));
    latest = event;
    const isText =
      target.matches('textarea, input:not([type=checkbox])') || !target.closest('select, button, label, input');
    if (!isRepeated) firstPressed = target;
    else if (target !== firstPressed || !isText) ignoreIfRepeated(event);
  });
}

const RELEASE_POLL_MS = 20;

/**
 * Opens a dialog that was caused by a mouse press, such as one that takes the focus from a field. It waits until the
 * click has been handled, which the dialog would prevent, and gives way to a dialog that the click has opened. A select
 * counts as pressed while its list is open.
 */
export function openAfterClick(open: () => void): void {
  setTimeout(() => {
    if (document.querySelector(':active')) openAfterClick(open);
    else if (!document.querySelector(':modal')) open();
  }, RELEASE_POLL_MS);
}
