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
  // By itself, the second press would open a select, or take the focus from where the first click has put it, such as the
  // first field of a dialog. In the same text it must still select a word.
  let firstPressed: EventTarget | null = null;
  root.addEventListener('mousedown', (event) => {
    const target = event.target as Element;
    if (event.detail <= 1) firstPressed = target;
    else if (target !== firstPressed || target.closest('select, button, [type=checkbox]')) ignoreIfRepeated(event);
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
