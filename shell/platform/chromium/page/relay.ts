/*
 * Connects page code with the main process through one binding that takes JSON strings. `tell` and
 * `call` both send through it, and `call` adds an id under which its resolver waits in
 * `pendingCalls`. Incoming traffic enters through the object stored under `SCRIPT`: messages go to
 * listeners or into the queue, and replies settle the call with their id. `ask` sends nothing,
 * because its answers come with the settings.
 */
import type { PageBridge } from '../../PageBridge.ts';
import { type CallReply, pack, readReply, unpack } from '../../values.ts';
import { RELAY_BINDING, type RelayScript, type RelaySettings, type RelaySignal, SCRIPT } from '../signals.ts';

type Listener = (...values: unknown[]) => void;

/** Runs in the page's world and returns the `platform` of its bridge. Frames and error pages get none. */
export function connectRelay({ os, answers }: RelaySettings): PageBridge | undefined {
  const post: (payload: string) => void = Reflect.get(globalThis, RELAY_BINDING);
  // Comes before the check below, so that frames and error pages lose the global too. `post` keeps
  // the function reachable here.
  Reflect.deleteProperty(globalThis, RELAY_BINDING);
  if (window !== top || location.protocol === 'chrome-error:') return undefined;
  const signal = (signal: RelaySignal) => post(JSON.stringify(signal));

  const listeners = new Map<string, Listener[]>();
  /** Messages that arrived before their first listener. */
  const queued = new Map<string, unknown[][]>();
  const pendingCalls = new Map<number, (reply: CallReply) => void>();
  let lastCallId = 0;
  const script: RelayScript = {
    deliver(message, values) {
      const registered = listeners.get(message);
      if (registered) for (const listener of registered) listener(...unpack(values));
      else queued.set(message, [...(queued.get(message) ?? []), unpack(values)]);
    },
    reply(id, reply) {
      pendingCalls.get(id)?.(reply);
      pendingCalls.delete(id);
    },
  };
  Object.defineProperty(globalThis, SCRIPT, { value: Object.freeze(script) });

  return {
    os,
    ask(message) {
      if (!Object.hasOwn(answers, message)) throw new Error(`"${message}" is not among this window's questions.`);
      return unpack(answers[message])[0];
    },
    tell: (name, ...values) => signal({ name, args: pack(values) }),
    async call(name, ...args) {
      const callId = ++lastCallId;
      signal({ name, args: pack(args), callId });
      // The promise's executor runs in the same turn as the signal, so the resolver is registered
      // before a reply can be handled.
      return readReply(await new Promise((resolve) => pendingCalls.set(callId, resolve)));
    },
    on(message, listener) {
      // Builds a new array, so a listener added during a delivery doesn't receive that same
      // message.
      listeners.set(message, [...(listeners.get(message) ?? []), listener]);
      for (const values of queued.get(message) ?? []) listener(...values);
      queued.delete(message);
    },
    publish: (name, value) => Object.defineProperty(globalThis, name, { value: deepFreeze(value), enumerable: true }),
  };
}

/** Published values are plain data and functions, without circular references. */
function deepFreeze<T>(value: T): T {
  if (typeof value === 'object' && value !== null) Object.values(Object.freeze(value)).forEach(deepFreeze);
  return value;
}
