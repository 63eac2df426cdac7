/**
 * Makes a double click act once. Its first click often puts something else under the pointer, such as the next task's
 * checkbox or another pane. Controls that are meant to be clicked in quick succession have `data-repeatable`.
 */
export function ignoreRepeatedClicks(root: HTMLElement): void {
  const ignoreIfRepeated = (event: MouseEvent) => {
    if (event.detail <= 1 || (event.target as Element).closest('[data-repeatable]')) return;
    event.preventDefault();
    event.stopPropagation();
  };
  root.addEventListener('click', ignoreIfRepeated, { capture: true });
  // A select opens before the click. Elsewhere the second press must still select a word.
  root.addEventListener('mousedown', (event) => {
    if (event.target instanceof HTMLSelectElement) ignoreIfRepeated(event);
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
