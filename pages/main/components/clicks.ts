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
