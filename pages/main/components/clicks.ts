const DOUBLE_CLICK_MS = 500;
/** How far the hand may slip between the two clicks. Chromium itself allows 2 px. */
const DOUBLE_CLICK_PX = 10;

/**
 * Makes a double click act once. Its first click often puts something else under the pointer, such as the next task's
 * checkbox or another pane. Controls that are meant to be clicked in quick succession have `data-repeatable`.
 */
export function ignoreRepeatedClicks(root: HTMLElement): void {
  let latest = { x: 0, y: 0, time: Number.NEGATIVE_INFINITY, button: 0 };
  let isRepeated = false;
  /** Where the first press of a double click was. */
  let firstPressed: Element | null = null;

  const isSecondPress = (event: MouseEvent): boolean => {
    const previous = latest;
    latest = { x: event.screenX, y: event.screenY, time: event.timeStamp, button: event.button };
    const distance = Math.hypot(latest.x - previous.x, latest.y - previous.y);
    // A press by assistive technology has no detail. It never slips.
    const hasSlipped = event.detail > 0 && distance > 0 && distance <= DOUBLE_CLICK_PX;
    const isQuick = latest.time - previous.time < DOUBLE_CLICK_MS;
    return event.detail > 1 || (hasSlipped && isQuick && latest.button === previous.button);
  };
  const ignoreIfRepeated = (event: MouseEvent) => {
    const isRepeatable = (event.target as Element).closest('[data-repeatable]')?.contains(firstPressed);
    // Keys click without detail.
    if (!isRepeated || event.detail === 0 || isRepeatable) return;
    event.preventDefault();
    event.stopPropagation();
  };
  root.addEventListener('click', ignoreIfRepeated, { capture: true });
  // By itself, the second press would open a select, or take the focus from where the first click has put it, such as the
  // first field of a dialog. In the same text it must still select a word.
  root.addEventListener('mousedown', (event) => {
    const target = event.target as Element;
    isRepeated = isSecondPress(event);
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
