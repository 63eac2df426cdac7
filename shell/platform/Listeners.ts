/** Everybody who wants to hear of one thing. */
export class Listeners<Values extends unknown[]> {
  readonly #listeners: ((...values: Values) => unknown)[] = [];

  add(listener: (...values: Values) => unknown): void {
    this.#listeners.push(listener);
  }

  tell(...values: Values): void {
    for (const listener of this.#listeners) listener(...values);
  }

  get any(): boolean {
    return this.#listeners.length > 0;
  }
}

/** Tells everybody of something that each of them can call off; whether one did. */
export function isCancelled<Values extends unknown[]>(
  listeners: Listeners<[...Values, cancel: () => void]>,
  ...values: Values
): boolean {
  let cancelled = false;
  listeners.tell(...values, () => {
    cancelled = true;
  });
  return cancelled;
}
