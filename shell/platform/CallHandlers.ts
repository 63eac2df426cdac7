import type { CallHandler, Sender } from './DesktopPlatform.ts';
import { type CallReply, errorReply, pack } from './values.ts';

/** The handlers of the pages' calls, by name. */
export class CallHandlers {
  readonly #handlers = new Map<string, CallHandler>();

  set(name: string, handler: CallHandler): void {
    this.#handlers.set(name, handler);
  }

  /** Starts the handler synchronously, which keeps calls in order. Never rejects: a failure becomes an error reply. */
  async run(name: string, from: Sender, args: unknown[]): Promise<CallReply> {
    try {
      const handler = this.#handlers.get(name);
      if (!handler) throw new Error(`There is no call named "${name}".`);
      return { result: pack([await handler(from, ...args)]) };
    } catch (error) {
      return errorReply(error);
    }
  }
}
