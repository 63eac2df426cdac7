import type { Protocol } from 'devtools-protocol';
import type { Session } from './Commands.ts';
import { SCRIPT } from './signals.ts';

/** The execution context of one world in one document, in which our script runs. */
export class ScriptContext<Script> {
  readonly frameId: string;
  /** Unlike the numeric id, this is never reused by a later document in another process. */
  readonly #uniqueId: string;

  constructor(
    private readonly session: Session,
    description: Protocol.Runtime.ExecutionContextDescription,
  ) {
    this.frameId = description.auxData.frameId;
    this.#uniqueId = description.uniqueId;
  }

  /** Calls a method of the script. Rejects if the document is gone. */
  invoke<Name extends keyof Script & string>(name: Name, ...args: ArgumentsOf<Script[Name]>): Promise<unknown> {
    return this.session.send('Runtime.evaluate', {
      expression: scriptCall(name, args),
      uniqueContextId: this.#uniqueId,
    });
  }

  /** Like `invoke`, but ignores failures. */
  notify<Name extends keyof Script & string>(name: Name, ...args: ArgumentsOf<Script[Name]>): void {
    this.invoke(name, ...args).catch(() => {});
  }
}

type ArgumentsOf<Method> = Method extends (...args: infer Args) => unknown ? Args : never;

/** Returns the source code of a call to one of the script's methods. */
export const scriptCall = (name: string, args: unknown[]): string =>
  `${SCRIPT}.${name}(${args.map((value) => JSON.stringify(value)).join()})`;

interface World<Script> {
  /** Empty for the page's own world. */
  name: string;
  binding: string;
  onCreated?(context: ScriptContext<Script>): void;
  onSignal(payload: string, context: ScriptContext<Script>): void;
}

/** Adds a binding to one world of a session's documents. Returns that world's contexts by id, kept up to date. */
export function watchWorld<Script>(session: Session, world: World<Script>): Map<number, ScriptContext<Script>> {
  const contexts = new Map<number, ScriptContext<Script>>();
  session.on('Runtime.executionContextCreated', ({ context: description }) => {
    if (description.name !== world.name) return;
    const context = new ScriptContext<Script>(session, description);
    contexts.set(description.id, context);
    world.onCreated?.(context);
  });
  session.on('Runtime.executionContextDestroyed', ({ executionContextId }) => contexts.delete(executionContextId));
  session.on('Runtime.executionContextsCleared', () => contexts.clear());
  session.on('Runtime.bindingCalled', ({ name, payload, executionContextId }) => {
    const context = contexts.get(executionContextId);
    if (context && name === world.binding) world.onSignal(payload, context);
  });
  session.notify('Runtime.enable');
  session.notify('Runtime.addBinding', { name: world.binding, executionContextName: world.name || undefined });
  return contexts;
}
