import type { Readable, Writable } from 'node:stream';
import type { ProtocolMapping } from 'devtools-protocol/types/protocol-mapping.js';

type Commands = ProtocolMapping.Commands;
type Events = ProtocolMapping.Events;
type Command<Name extends keyof Commands> = [method: Name, ...params: Commands[Name]['paramsType']];
type PendingCommand = { sessionId?: string; resolve: (result: never) => void; reject: (error: Error) => void };
type Message = { id?: number; method?: string; params?: object; sessionId?: string; result?: never; error?: Error };

/** Chromium closes the pipe, and with it every window, on a command that overflows its buffer of 100 MiB. */
const MAX_COMMAND_BYTES = 100_000_000;

/** The command channel of one page, or of the browser itself when it has no id. */
export class Session {
  /** Resolves when the page is gone. */
  readonly closed: Promise<void>;
  close = () => {};
  readonly #listeners = new Map<string, ((...params: never) => void)[]>();

  constructor(
    private readonly pipe: CommandPipe,
    private readonly id?: string,
  ) {
    this.closed = new Promise((resolve) => {
      this.close = resolve;
    });
  }

  /** Sends a command and resolves to its result. Rejects if the page is gone. Use `notify` to ignore the outcome. */
  send<Name extends keyof Commands>(...[method, params]: Command<Name>): Promise<Commands[Name]['returnType']> {
    return this.pipe.send(method, params, this.id);
  }

  notify<Name extends keyof Commands>(...command: Command<Name>): void {
    this.send(...command).catch(() => {});
  }

  /** Resolves once the page's main thread has answered, or the command has failed. */
  async ping(): Promise<void> {
    await this.send('Runtime.evaluate', { expression: '0' }).catch(() => {});
  }

  /** Returns the session of an out-of-process frame. */
  frame(id: string): Session {
    return this.pipe.session(id);
  }

  on<Name extends keyof Events>(method: Name, listener: (...params: Events[Name]) => void): void {
    this.#listeners.set(method, [...(this.#listeners.get(method) ?? []), listener]);
  }

  emit(method: string, params: object) {
    for (const listener of this.#listeners.get(method) ?? []) listener(...([params] as never));
  }
}

/** The DevTools protocol over Chromium's two pipes. Each message is JSON followed by a zero byte. */
export class CommandPipe {
  readonly browser = new Session(this);
  readonly #sessions = new Map<string, Session>();
  readonly #pending = new Map<number, PendingCommand>();
  #lastId = 0;

  constructor(
    private readonly commands: Writable,
    messages: Readable,
  ) {
    commands.on('error', () => {});
    // Only the new chunk is searched, so a large message takes linear time.
    let partial = '';
    messages.setEncoding('utf8').on('data', (text: string) => {
      const parts = text.split('\0');
      parts[0] = partial + parts[0];
      partial = parts.pop() ?? '';
      for (const message of parts) this.#dispatch(JSON.parse(message));
    });
    this.browser.on('Target.detachedFromTarget', ({ sessionId }) => this.#closeSession(sessionId));
  }

  send(method: string, params: object = {}, sessionId?: string): Promise<never> {
    return new Promise((resolve, reject) => {
      const id = ++this.#lastId;
      const command = Buffer.from(`${JSON.stringify({ id, method, params, sessionId })}\0`);
      if (command.length > MAX_COMMAND_BYTES) throw new Error('The message is too large for the page.');
      this.#pending.set(id, { sessionId, resolve, reject });
      this.commands.write(command);
    });
  }

  session(id: string): Session {
    const session = this.#sessions.get(id) ?? new Session(this, id);
    this.#sessions.set(id, session);
    return session;
  }

  /** Closes all sessions and rejects their pending commands. */
  end() {
    for (const id of [...this.#sessions.keys(), undefined]) this.#closeSession(id);
  }

  #closeSession(sessionId?: string) {
    for (const [id, command] of this.#pending) {
      if (command.sessionId !== sessionId) continue;
      this.#pending.delete(id);
      command.reject(new Error('The page is gone.'));
    }
    const session = sessionId ? this.#sessions.get(sessionId) : this.browser;
    session?.close();
    this.#sessions.delete(sessionId ?? '');
  }

  #dispatch({ id, method, params, sessionId, result, error }: Message) {
    if (id !== undefined) {
      const command = this.#pending.get(id);
      this.#pending.delete(id);
      if (error) command?.reject(new Error(error.message));
      else command?.resolve(result as never);
    } else if (method) {
      try {
        (sessionId ? this.session(sessionId) : this.browser).emit(method, params ?? {});
      } catch (error) {
        // The shell's handlers run in here. An exception must not drop the rest of the chunk.
        setImmediate(() => {
          throw error;
        });
      }
    }
  }
}
