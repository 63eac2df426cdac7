import { readFileSync } from 'node:fs';
import { connect, type Socket } from 'node:net';
import { homedir, hostname } from 'node:os';
import { join } from 'node:path';

/** The parts of a request: 8 bits each for its first two, then whole words, half words and bytes. */
export const words = (...values: number[]) => Buffer.from(Uint32Array.from(values).buffer);
export const halves = (...values: number[]) => Buffer.from(Uint16Array.from(values).buffer);
const padded = (bytes: Buffer) => Buffer.concat([bytes, Buffer.alloc(-bytes.length & 3)]);

/** A conversation with the X server: requests, their answers, and events. */
export class XConnection {
  /** The window that holds all others. */
  root = 0;
  /** Hears of every event that somebody has asked for. */
  onEvent: (event: Buffer) => void = () => {};
  readonly #answers = new Map<number, (answer?: Buffer) => void>();
  #held = Buffer.alloc(0);
  #sequence = 0;
  #nextId = 0;

  private constructor(private readonly socket: Socket) {}

  /** `display` as in "DISPLAY": ":0", "host:10.0". Fails when nobody answers there. */
  static async open(display: string): Promise<XConnection> {
    const [, host = '', number = ''] = /^(.*):(\d+)(\.\d+)?$/.exec(display) ?? [];
    const local = host === '' || host === 'unix';
    const socket = local ? connect(`/tmp/.X11-unix/X${number}`) : connect(6000 + Number(number), host);
    const connection = new XConnection(socket);
    await connection.#greet(findKey(number));
    return connection;
  }

  tell(operation: number, detail: number, ...parts: Buffer[]): number {
    const message = padded(Buffer.concat([Buffer.from([operation, detail, 0, 0]), ...parts]));
    message.writeUInt16LE(message.length / 4, 2);
    this.socket.write(message);
    this.#sequence = (this.#sequence + 1) & 0xffff;
    return this.#sequence;
  }

  /** Nothing when the server refuses, as for a window that is gone. */
  ask(operation: number, detail: number, ...parts: Buffer[]): Promise<Buffer | undefined> {
    return new Promise((resolve) => this.#answers.set(this.tell(operation, detail, ...parts), resolve));
  }

  newId(): number {
    return this.#nextId++;
  }

  close() {
    this.socket.destroy();
  }

  async #greet([name, key]: [Buffer, Buffer]) {
    const greeting = await new Promise<Buffer>((resolve, reject) => {
      const fail = () => reject(new Error('The display does not answer.'));
      this.socket.on('error', fail).once('close', fail);
      this.socket.on('data', (bytes) => {
        this.#held = Buffer.concat([this.#held, bytes]);
        if (this.root) return this.#read();
        const length = this.#held.length < 8 ? 8 : 8 + 4 * this.#held.readUInt16LE(6);
        if (this.#held.length >= length) resolve(this.#held.subarray(0, length));
      });
      const versionAndLengths = halves(11, 0, name.length, key.length, 0);
      this.socket.write(Buffer.concat([Buffer.from([0x6c, 0]), versionAndLengths, padded(name), padded(key)]));
    });
    if (greeting[0] !== 1) throw new Error('The display refuses the connection.');
    this.#held = this.#held.subarray(greeting.length);
    this.#nextId = greeting.readUInt32LE(12);
    const vendor = (greeting.readUInt16LE(24) + 3) & ~3;
    this.root = greeting.readUInt32LE(40 + vendor + 8 * greeting[29]);
  }

  #read() {
    while (this.#held.length >= 32) {
      const isAnswer = this.#held[0] === 1;
      const length = isAnswer ? 32 + 4 * this.#held.readUInt32LE(4) : 32;
      if (this.#held.length < length) return;
      const message = this.#held.subarray(0, length);
      this.#held = this.#held.subarray(length);
      if (message[0] > 1) {
        this.onEvent(message);
      } else {
        const sequence = message.readUInt16LE(2);
        this.#answers.get(sequence)?.(isAnswer ? message : undefined);
        this.#answers.delete(sequence);
      }
    }
  }
}

/** The name and the key that open a display, from the file that holds them for this user. */
function findKey(number: string): [name: Buffer, key: Buffer] {
  const entries: Buffer[][] = [];
  try {
    const file = readFileSync(process.env.XAUTHORITY || join(homedir(), '.Xauthority'));
    // Each entry: a family, then address, display, name and key, each behind its length.
    for (let at = 0; at < file.length; ) {
      at += 2;
      entries.push(
        [0, 1, 2, 3].map(() => {
          const length = file.readUInt16BE(at);
          at += 2 + length;
          return file.subarray(at - length, at);
        }),
      );
    }
  } catch {
    // Without the file, or after a damaged entry, the display may still let this user in.
  }
  const fitting = entries.filter(([, display]) => ['', number].includes(`${display}`));
  const [, , name, key] = fitting.find(([address]) => `${address}` === hostname()) ?? fitting[0] ?? [];
  return [name ?? Buffer.alloc(0), key ?? Buffer.alloc(0)];
}
