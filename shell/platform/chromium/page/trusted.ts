/** Wraps a listener so that it ignores events dispatched by scripts. The DOM is shared with the page's world. */
export const trusted =
  <E extends Event>(listener: (event: E) => void) =>
  (event: E): void => {
    if (event.isTrusted) listener(event);
  };
