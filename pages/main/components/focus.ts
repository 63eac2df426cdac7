const MAX_HISTORY = 20;

export const isVisible = (element: Element | null): element is HTMLElement =>
  element !== document.body && Boolean(element?.checkVisibility({ visibilityProperty: true }));

/**
 * Keeps the focus from falling back to the document when the focused element is moved, removed or hidden. It goes to
 * the first of these that is visible: the same element, the nearest container with `tabindex="-1"`, the element that
 * had the focus before, the main column.
 */
export function keepFocusInside(root: HTMLElement): void {
  let ancestors: Element[] = [];
  let history: Element[] = [];
  // Between a blur and the next focus the body is the active element, and a blur handler may render just then.
  let nextFocused: Element | null = null;
  root.addEventListener('blur', ({ relatedTarget }) => (nextFocused = relatedTarget as Element | null), {
    capture: true,
  });
  root.addEventListener('focus', () => (nextFocused = null), { capture: true });
  root.addEventListener('focusin', (event) => {
    const [target, ...path] = event.composedPath() as Element[];
    ancestors = [target, ...path.filter((node) => node.matches?.('[tabindex="-1"]'))];
    history = [target, ...history.filter((element) => element !== target)].slice(0, MAX_HISTORY);
  });
  const restore = () => {
    if (isVisible(nextFocused ?? document.activeElement)) return;
    const fallbacks = [...ancestors, ...history, ...root.querySelectorAll('main, aside')];
    fallbacks.find(isVisible)?.focus({ preventScroll: true });
  };
  new MutationObserver(restore).observe(root, { subtree: true, childList: true, attributeFilter: ['data-pane'] });
}
