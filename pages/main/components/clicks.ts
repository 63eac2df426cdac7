/**
 * Makes a double click act once. Its first click often puts something else under the pointer, such as the next task's
 * checkbox or another pane. Controls that are meant to be clicked in quick succession have `data-repeatable`.
 */
export function ignoreRepeatedClicks(root: HTMLElement): void {
  const onClick = (event: MouseEvent) => {
    if (event.detail <= 1 || (event.target as Element).closest('[data-repeatable]')) return;
    event.preventDefault();
    event.stopPropagation();
  };
  root.addEventListener('click', onClick, { capture: true });
}
