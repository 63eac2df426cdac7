/** The listeners of one event. */
export class Listeners<Values extends unknown[]> {
  readonly #listeners: ((...values: Values) => unknown)[] = [];

  add(listener: (...values: Values) => unknown): void {
    this.#listeners.push(listener);
  }

  emit(...values: Values): void {
    for (const listener of this.#listeners) listener(...values);
  }

  get hasListeners(): boolean {
    return this.#listeners.length > 0;
  }
}

/** Emits a cancellable event, and returns whether a listener cancelled it. */
export function isCancelled<Values extends unknown[]>(
  listeners: Listeners<[...Values, cancel: () => void]>,
  ...values: Values
): boolean {
  let cancelled = false;
  listeners.emit(...values, () => {
    cancelled = true;
  });
  return cancelled;
}
