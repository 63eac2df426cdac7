import type { Content } from './Content.ts';

/** A class with named constants, which it also finds by their texts. */
export type WithConstants<C extends new (text: string) => Content, N extends string> = C & {
  constantOf(this: C, text: string): InstanceType<C> | undefined;
} & Readonly<Record<N, InstanceType<C>>>;

/**
 * Gives a class the constants that all calendars share, named and with their texts: frozen instances of it, each made
 * when somebody first asks for it.
 */
export function withConstants<C extends new (text: string) => Content, N extends string>(
  type: C,
  texts: Readonly<Record<N, string>>,
): WithConstants<C, N> {
  type Constant = InstanceType<C>;
  const known = new Set(Object.values<string>(texts));
  const made = new Map<string, Constant>();

  function constantOf(this: C, text: string): Constant | undefined {
    if (known.has(text) && !made.has(text)) made.set(text, new this(text).freeze() as Constant);
    return made.get(text);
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
