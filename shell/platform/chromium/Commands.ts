import type { Readable, Writable } from 'node:stream';
import type { ProtocolMapping } from 'devtools-protocol/types/protocol-mapping.js';

type Commands = ProtocolMapping.Commands;
type Events = ProtocolMapping.Events;
type Command<Name extends keyof Commands> = [method: Name, ...params: Commands[Name]['paramsType']];
type Answer = { sessionId?: string; resolve: (result: never) => void; reject: (error: Error) => void };
type Message = { id?: number; method?: string; params?: object; sessionId?: string; result?: never; error?: Error };

/** Chromium closes the pipe, and with it every window, on a command that overflows its buffer of 100 MiB. */
const MAX_COMMAND_BYTES = 100_000_000;

/** The command channel of one page, or of the browser itself when it has no id. */
export class Session {
  /** Settles when the page is gone. */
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

  /** Fails when the page is gone. Who doesn't need the result calls `tell`. */
  send<Name extends keyof Commands>(...[method, params]: Command<Name>): Promise<Commands[Name]['returnType']> {
    return this.pipe.send(method, params, this.id);
  }

  tell<Name extends keyof Commands>(...command: Command<Name>): void {
    this.send(...command).catch(() => {});
  }

  /** The channel of a frame that runs in a process of its own. */
  frame(id: string): Session {
    return this.pipe.session(id);
  }

  on<Name extends keyof Events>(method: Name, listener: (...params: Events[Name]) => void): void {
    this.#listeners.set(method, [...(this.#listeners.get(method) ?? []), listener]);
  }

  hear(method: string, params: object) {
    for (const listener of this.#listeners.get(method) ?? []) listener(...([params] as never));
  }
}

/** Chromium's two command pipes, in which each message ends with a zero. */
export class CommandPipe {
  readonly browser = new Session(this);
  readonly #sessions = new Map<string, Session>();
  readonly #answers = new Map<number, Answer>();
  #count = 0;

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
      for (const message of parts) this.#take(JSON.parse(message));
    });
    this.browser.on('Target.detachedFromTarget', ({ sessionId }) => this.#forget(sessionId));
  }

  send(method: string, params: object = {}, sessionId?: string): Promise<never> {
    return new Promise((resolve, reject) => {
      const id = ++this.#count;
      const command = Buffer.from(`${JSON.stringify({ id, method, params, sessionId })}\0`);
      if (command.length > MAX_COMMAND_BYTES) throw new Error('The message is too large for the page.');
      this.#answers.set(id, { sessionId, resolve, reject });
      this.commands.write(command);
    });
  }

  session(id: string): Session {
    const session = this.#sessions.get(id) ?? new Session(this, id);
    this.#sessions.set(id, session);
    return session;
  }

  /** Nobody is there any more to answer. */
  end() {
    for (const id of [...this.#sessions.keys(), undefined]) this.#forget(id);
  }

  #forget(sessionId?: string) {
    for (const [id, answer] of this.#answers) {
      if (answer.sessionId !== sessionId) continue;
      this.#answers.delete(id);
      answer.reject(new Error('The page is gone.'));
    }
    const session = sessionId ? this.#sessions.get(sessionId) : this.browser;
    session?.close();
    this.#sessions.delete(sessionId ?? '');
  }

  #take({ id, method, params, sessionId, result, error }: Message) {
    if (id !== undefined) {
      const answer = this.#answers.get(id);
      this.#answers.delete(id);
      if (error) answer?.reject(new Error(error.message));
      else answer?.resolve(result as never);
    } else if (method) {
      try {
        (sessionId ? this.session(sessionId) : this.browser).hear(method, params ?? {});
      } catch (error) {
        // The shell's handlers run in here. Their failures must not cost the other messages.
        setImmediate(() => {
          throw error;
        });
      }
    }
  }
}
