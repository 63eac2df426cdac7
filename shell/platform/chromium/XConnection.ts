import { readFileSync } from 'node:fs';
import { connect, type Socket } from 'node:net';
import { homedir, hostname } from 'node:os';
import { join } from 'node:path';

// Byte offsets and sizes in the messages of the X11 protocol. Lengths in messages count 32-bit words.
const WORD_BYTES = 4;
const REQUEST_LENGTH_OFFSET = 2;
/** The server's answer to the connection setup. The vendor name, the pixmap formats and the screens follow `end`. */
const setupOffset = { status: 0, extraLength: 6, resourceIdBase: 12, vendorLength: 24, formatCount: 29, end: 40 };
const SETUP_HEADER_BYTES = 8;
const PIXMAP_FORMAT_BYTES = 8;
/** Errors, replies and events. Only replies can be longer than `MESSAGE_BYTES`. */
const messageOffset = { type: 0, sequence: 2, extraLength: 4 };
const MESSAGE_BYTES = 32;

const messageType = { error: 0, reply: 1 };
const SETUP_SUCCESS = 1;
const LITTLE_ENDIAN = 0x6c;
const PROTOCOL_VERSION = [11, 0];
/** Display n listens on this TCP port plus n. */
const BASE_PORT = 6000;

/** Encode the 32-bit and 16-bit fields of a request. */
export const uint32s = (...values: number[]) => Buffer.from(Uint32Array.from(values).buffer);
export const uint16s = (...values: number[]) => Buffer.from(Uint16Array.from(values).buffer);
const padded = (bytes: Buffer) => Buffer.concat([bytes, Buffer.alloc(-bytes.length & 3)]);

/** A minimal client of the X11 protocol: requests, their replies, and events. */
export class XConnection {
  /** The id of the root window. */
  root = 0;
  /** Receives the events that have been subscribed to. */
  onEvent: (event: Buffer) => void = () => {};
  readonly #pendingReplies = new Map<number, (reply?: Buffer) => void>();
  #received = Buffer.alloc(0);
  #sequence = 0;
  #nextId = 0;

  private constructor(private readonly socket: Socket) {}

  /** Connects to a display given as in DISPLAY: ":0" or "host:10.0". Rejects if no server answers. */
  static async open(display: string): Promise<XConnection> {
    const [, host = '', number = ''] = /^(.*):(\d+)(\.\d+)?$/.exec(display) ?? [];
    const local = host === '' || host === 'unix';
    const socket = local ? connect(`/tmp/.X11-unix/X${number}`) : connect(BASE_PORT + Number(number), host);
    const connection = new XConnection(socket);
    await connection.#setUp(findAuthorization(number));
    return connection;
  }

  send(opcode: number, detail: number, ...parts: Buffer[]): number {
    const message = padded(Buffer.concat([Buffer.from([opcode, detail, 0, 0]), ...parts]));
    message.writeUInt16LE(message.length / WORD_BYTES, REQUEST_LENGTH_OFFSET);
    this.socket.write(message);
    this.#sequence = (this.#sequence + 1) & 0xffff;
    return this.#sequence;
  }

  /** Sends a request and resolves to its reply, or to undefined on an error, as for a window that no longer exists. */
  request(opcode: number, detail: number, ...parts: Buffer[]): Promise<Buffer | undefined> {
    return new Promise((resolve) => this.#pendingReplies.set(this.send(opcode, detail, ...parts), resolve));
  }

  newId(): number {
    return this.#nextId++;
  }

  close() {
    this.socket.destroy();
  }

  async #setUp([name, key]: [Buffer, Buffer]) {
    const setup = await new Promise<Buffer>((resolve, reject) => {
      const fail = () => reject(new Error('The display does not answer.'));
      this.socket.on('error', fail).once('close', fail);
      this.socket.on('data', (bytes) => {
        this.#received = Buffer.concat([this.#received, bytes]);
        if (this.root) return this.#read();
        if (this.#received.length < SETUP_HEADER_BYTES) return;
        const length = SETUP_HEADER_BYTES + WORD_BYTES * this.#received.readUInt16LE(setupOffset.extraLength);
        if (this.#received.length >= length) resolve(this.#received.subarray(0, length));
      });
      const versionAndLengths = uint16s(...PROTOCOL_VERSION, name.length, key.length, 0);
      this.socket.write(Buffer.concat([Buffer.from([LITTLE_ENDIAN, 0]), versionAndLengths, padded(name), padded(key)]));
    });
    if (setup[setupOffset.status] !== SETUP_SUCCESS) throw new Error('The display refuses the connection.');
    this.#received = this.#received.subarray(setup.length);
    this.#nextId = setup.readUInt32LE(setupOffset.resourceIdBase);
    const vendorBytes = WORD_BYTES * Math.ceil(setup.readUInt16LE(setupOffset.vendorLength) / WORD_BYTES);
    const formatBytes = PIXMAP_FORMAT_BYTES * setup[setupOffset.formatCount];
    // The first screen's description begins with its root window.
    this.root = setup.readUInt32LE(setupOffset.end + vendorBytes + formatBytes);
  }

  #read() {
    while (this.#received.length >= MESSAGE_BYTES) {
      const type = this.#received[messageOffset.type];
      const isReply = type === messageType.reply;
      const length =
        MESSAGE_BYTES + (isReply ? WORD_BYTES * this.#received.readUInt32LE(messageOffset.extraLength) : 0);
      if (this.#received.length < length) return;
      const message = this.#received.subarray(0, length);
      this.#received = this.#received.subarray(length);
      if (isReply || type === messageType.error) {
        const sequence = message.readUInt16LE(messageOffset.sequence);
        this.#pendingReplies.get(sequence)?.(isReply ? message : undefined);
        this.#pendingReplies.delete(sequence);
      } else {
        this.onEvent(message);
      }
    }
  }
}

/** Reads the authorisation method and key for a display from the user's Xauthority file. */
function findAuthorization(number: string): [name: Buffer, key: Buffer] {
  const entries: Buffer[][] = [];
  try {
    const file = readFileSync(process.env.XAUTHORITY || join(homedir(), '.Xauthority'));
    // Each entry: a 16-bit family, then address, display, name and key, each after its 16-bit length.
    for (let offset = 0; offset < file.length; ) {
      offset += 2;
      entries.push(
        [0, 1, 2, 3].map(() => {
          const length = file.readUInt16BE(offset);
          offset += 2 + length;
          return file.subarray(offset - length, offset);
        }),
      );
    }
  } catch {
    // The file is missing or damaged. The server may still accept a connection without a key.
  }
  const candidates = entries.filter(([, display]) => ['', number].includes(`${display}`));
  const [, , name, key] = candidates.find(([address]) => `${address}` === hostname()) ?? candidates[0] ?? [];
  return [name ?? Buffer.alloc(0), key ?? Buffer.alloc(0)];
}
