import type { Content } from './Content.ts';

/** A class with named constants, which `constantOf` also finds by value. */
export type WithConstants<C extends new (text: string) => Content, N extends string> = C & {
  constantOf(this: C, text: string): InstanceType<C> | undefined;
} & Readonly<Record<N, InstanceType<C>>>;

/**
 * Adds static constants to a class, given their names and string values. Each is a frozen instance that is created on
 * first use and shared by all calendars.
 */
export function withConstants<C extends new (text: string) => Content, N extends string>(
  type: C,
  texts: Readonly<Record<N, string>>,
): WithConstants<C, N> {
  type Constant = InstanceType<C>;
  const known = new Set(Object.values<string>(texts));
  const instances = new Map<string, Constant>();

  function constantOf(this: C, text: string): Constant | undefined {
    if (known.has(text) && !instances.has(text)) instances.set(text, new this(text).freeze() as Constant);
    return instances.get(text);
  }

  for (const name of Object.keys(texts) as N[]) {
    Object.defineProperty(type, name, {
      get(this: C) {
        return constantOf.call(this, texts[name]);
      },
    });
  }
  return Object.assign(type, { constantOf }) as WithConstants<C, N>;
}
