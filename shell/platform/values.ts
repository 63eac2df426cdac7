/** Serialises values sent between a page and the main process. Unlike plain JSON it keeps `undefined`. */
export const pack = (values: readonly unknown[]): string =>
  JSON.stringify(values.map((value) => (value === undefined ? [] : [value])));

export const unpack = (text: string): unknown[] => (JSON.parse(text) as [unknown?][]).map(([value]) => value);

/** The outcome of a call: its packed result, or the message of its error. */
export type CallReply = { result: string } | { error: string };

export const errorReply = (error: unknown): CallReply => ({
  error: error instanceof Error ? error.message : String(error),
});

/** Returns a call's result, or throws its error. */
export function readReply(reply: CallReply): unknown {
  if ('error' in reply) throw new Error(reply.error);
  return unpack(reply.result)[0];
}
