const MACHINE_KEY = 'mongoMachineId';
const COUNT_END = 0x1000000;

/** An id that is unique without coordination: the time in seconds, a machine number, a page number and a counter. */
export interface ObjectId {
  timestamp: number;
  machine: number;
  pid: number;
  increment: number;
}

type Source = [] | [text: string] | [id: ObjectId] | [timestamp: number, machine: number, pid: number, count: number];

const random = (end: number) => Math.floor(Math.random() * end);

function readMachine(): number {
  const generated = random(COUNT_END);
  try {
    const stored = Number.parseInt(localStorage.getItem(MACHINE_KEY) ?? '', 10);
    const machine = stored >= 0 && stored < COUNT_END ? stored : generated;
    localStorage.setItem(MACHINE_KEY, `${machine}`);
    return machine;
  } catch {
    // Without local storage, each page load gets a new machine number.
    return generated;
  }
}

const machine = readMachine();
const pid = random(32767);
let increment = random(COUNT_END - 1);

function next(): ObjectId {
  const id = { timestamp: Math.floor(Date.now() / 1000), machine, pid, increment };
  increment = (increment + 1) % COUNT_END;
  return id;
}

function read(source: Source): ObjectId {
  const [first, ...rest] = source;
  if (typeof first === 'object') return { ...first };
  if (typeof first === 'string' && first.length === 24) {
    const part = (from: number, to: number) => Number.parseInt(first.slice(from, to), 16);
    return { timestamp: part(0, 8), machine: part(8, 14), pid: part(14, 18), increment: part(18, 24) };
  }
  if (typeof first === 'number' && rest.length === 3) {
    return { timestamp: first, machine: rest[0], pid: rest[1], increment: rest[2] };
  }
  return next();
}

function write({ timestamp, machine, pid, increment }: ObjectId): string {
  const digits = (value: number, length: number) => value.toString(16).padStart(length, '0');
  return digits(timestamp, 8) + digits(machine, 6) + digits(pid, 4) + digits(increment, 6);
}

/**
 * Generates an id, or converts the given one. Returns its parts when called with `new`, and 24 hex digits otherwise.
 */
export const makeObjectId = function (...source: Source) {
  const id = read(source);
  return new.target ? id : write(id);
} as { new (...source: Source): ObjectId; (...source: Source): string };
