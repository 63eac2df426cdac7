import type { RefObject } from 'preact';
import { useLayoutEffect, useRef } from 'preact/hooks';

/** After this long without a movement, the user isn't about to click the next row. */
const REST_MS = 5000;
/** Keys that mean something only together with another key or a click. */
const MODIFIERS = /^(Shift|Control|Alt|AltGraph|Meta)$/;

/**
 * Calls `onIdle` once the mouse has left the element or its detail pane, or has rested there, or the user has turned to
 * the keyboard or to a screen reader. It starts when `held` becomes truthy, and a new value restarts the timer.
 */
export function useMouseIdle(element: RefObject<HTMLElement | null>, held: unknown, onIdle: () => void): void {
  const latestOnIdle = useRef(onIdle);
  latestOnIdle.current = onIdle;
  useLayoutEffect(() => {
    if (!held) return;
    let timer: ReturnType<typeof setTimeout>;
    const end = () => latestOnIdle.current();
    const startTimer = () => {
      clearTimeout(timer);
      timer = setTimeout(end, REST_MS);
    };
    startTimer();
    const listeners = new AbortController();
    const { signal } = listeners;
    // In the detail pane, fields move when the one above them shrinks, and their buttons are close to their edges.
    const area = element.current?.closest('aside') ?? element.current;
    area?.addEventListener('mouseleave', end, { signal });
    for (const type of ['mousemove', 'wheel']) area?.addEventListener(type, startTimer, { signal, passive: true });
    // In the capture phase, so that the page has rendered again when the key or the press reaches its target.
    addEventListener('keydown', ({ key }) => MODIFIERS.test(key) || end(), { signal, capture: true });
    addEventListener('mousedown', ({ detail }) => detail === 0 && end(), { signal, capture: true });
    return () => {
      clearTimeout(timer);
      listeners.abort();
    };
  }, [held]);
}
