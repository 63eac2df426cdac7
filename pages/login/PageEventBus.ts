type Scope = string | undefined;

const handlers = new Map<string, (() => void)[]>();
const keyOf = (scope: Scope, name: string) => `${scope ?? ''}/${name}`;

/** A publish/subscribe channel between the page's components. */
export const PageEventBus = {
  subscribe(scope: Scope, name: string, handler: () => void): void {
    const key = keyOf(scope, name);
    handlers.set(key, [...(handlers.get(key) ?? []), handler]);
  },
  unSubscribe(scope: Scope, name: string): void {
    handlers.delete(keyOf(scope, name));
  },
  publish(scope: Scope, name: string): void {
    for (const handler of handlers.get(keyOf(scope, name)) ?? []) handler();
  },
};
