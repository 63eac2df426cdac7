/** The keys that move the focus. Typed text isn't among them: it can follow a click while the store is still busy. */
const FOCUS_KEYS = /^(Tab|Arrow.*|Home|End)$/;
/** A blank or Enter that follows a typed character within this time belongs to the same text. */
const TYPING_PAUSE_MS = 2000;
const TEXT_FIELDS = 'textarea, input:not([type=checkbox], [type=date], [type=time], [type=number])';

/** What the mouse pressed last; for a label, its control. Null once the keyboard is in use. */
let clicked: Element | null = null;

/** Whether the user last placed the focus with the mouse. Then it must not move to another row's checkbox by itself. */
export const isMouseInUse = (): boolean => clicked !== null;

/**
 * Whether a control that isn't a text field does something with a typed character. Date and number fields take all but
 * letters. In a select they choose an option, but a user who has clicked it rarely means that.
 */
const usesCharacter = (control: Element, character: string): boolean =>
  control.matches('select')
    ? control !== clicked
    : control.matches('input:not([type=checkbox])') && !/\p{L}/u.test(character);

/**
 * Keeps the blanks of a text that is typed outside text fields from pressing the control that was clicked last, such as
 * the button that removes a checklist item.
 */
export function ignoreTypedPresses(): void {
  let typedAt = Number.NEGATIVE_INFINITY;
  const followFocus = (target: Element | null) => {
    clicked = target?.closest('label')?.control ?? target;
    typedAt = Number.NEGATIVE_INFINITY;
  };
  const onKeyDown = (event: KeyboardEvent) => {
    const { key, timeStamp } = event;
    const control = event.target as Element;
    if (FOCUS_KEYS.test(key)) return followFocus(null);
    if (key === 'Escape') typedAt = Number.NEGATIVE_INFINITY;
    if (control.matches(TEXT_FIELDS)) return;
    if (key === ' ' || key === 'Enter') {
      if (timeStamp - typedAt < TYPING_PAUSE_MS) {
        event.preventDefault();
        event.stopPropagation();
      } else if (control.matches('button, [type=checkbox]') && !control.contains(clicked)) {
        // A screen reader has moved the focus here. It keeps the keys for that to itself.
        clicked = null;
      }
    } else if (key.length === 1 && !event.ctrlKey && !event.altKey && !event.metaKey && !usesCharacter(control, key)) {
      typedAt = timeStamp;
      if (control.matches('select')) event.preventDefault();
    }
  };
  // A screen reader's own press has no detail.
  addEventListener('mousedown', ({ detail, target }) => followFocus(detail > 0 ? (target as Element) : null), {
    capture: true,
  });
  addEventListener('keydown', onKeyDown, { capture: true });
}

/** The nearest element around a control that can have the focus without being a control. */
const containerOf = (control: Element) => control.closest<HTMLElement>('[tabindex="-1"]:not(input)');

/** After a click on a task's checkbox its container gets the focus, or a blank typed after a pause would tick a task. */
export function releaseClickedCheckboxes(root: HTMLElement): void {
  root.addEventListener('change', ({ target }) => {
    const control = target as HTMLElement;
    if (isMouseInUse() && control.dataset.control === 'checkbox') containerOf(control)?.focus({ preventScroll: true });
  });
}

export const isVisible = (element: Element | null): element is HTMLElement =>
  element !== document.body && Boolean(element?.checkVisibility({ visibilityProperty: true }));

/**
 * Keeps the focus from falling back to the document when the focused element is moved, removed or hidden. It goes to
 * the first of these that is visible: the same element, the nearest container with `tabindex="-1"`, the element that
 * had the focus before (after a mouse press, the container of a checkbox), the main column. A row that has left its
 * place hands over to its list.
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
    const list = target.closest('ul[tabindex="-1"]') ?? target;
    history = [...new Set([target, list, ...history])].filter((element) => element.isConnected);
  });
  const restore = () => {
    if (isVisible(nextFocused ?? document.activeElement)) return;
    const earlier = history
      // Only the row from which the keys go on has tab stops.
      .filter((element) => !element.matches('li [tabindex="-1"]'))
      .map((element) => (isMouseInUse() && element.matches('[type=checkbox]') ? containerOf(element) : element));
    const fallbacks = [...ancestors, ...earlier, ...root.querySelectorAll('main, aside')];
    fallbacks.find(isVisible)?.focus({ preventScroll: true });
  };
  new MutationObserver(restore).observe(root, { subtree: true, childList: true, attributeFilter: ['data-pane'] });
}

/**
 * Moves the text cursor along with the focus. A screen reader reads on from there, and when it has put the cursor into a
 * row that is then ticked, the cursor would fall back to the start of the list.
 */
export function moveCursorWithFocus(root: HTMLElement): void {
  root.addEventListener('focusin', ({ target }) => {
    const selection = getSelection();
    if (selection?.isCollapsed && (target as Element).matches('button, select, [type=checkbox]')) {
      selection.collapse(target as Element);
    }
  });
}

/** By itself, Ctrl+Z takes back the page's latest typing, also in a field that the user has left. */
export function undoOnlyInFocusedField(root: HTMLElement): void {
  root.addEventListener('beforeinput', (event) => {
    if (event.inputType.startsWith('history') && event.target !== document.activeElement) event.preventDefault();
  });
}
