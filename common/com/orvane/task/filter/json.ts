import { IllegalArgumentException } from '#core/errors.ts';

/** A parsed JSON value. Numbers and other unquoted values are kept as `Literal`. */
export type Json = string | Literal | Json[] | Map<string, Json>;

/** An unquoted value. It keeps its source text, so that the integer `1` can be distinguished from `1.0` and `1e0`. */
export class Literal {
  constructor(readonly raw: string) {}
}

const WHITESPACE = ' \t\n\r';
const DELIMITERS = `${WHITESPACE},:{}[]"`;
const MAX_DEPTH = 200;

/** Parses lenient JSON, in which keys and values may be unquoted. For duplicate keys, the last one wins. */
export function parseJson(text: string): Json {
  return new Parser(text).readAll();
}

class Parser {
  private position = 0;
  private depth = 0;

  constructor(private readonly text: string) {}

  readAll(): Json {
    const value = this.readValue();
    if (this.peek() !== '') this.fail();
    return value;
  }

  private readValue(): Json {
    switch (this.peek()) {
      case '"':
        return this.readString();
      case '[':
        return this.readArray();
      case '{':
        return this.readObject();
      default:
        return new Literal(this.readUnquoted());
    }
  }

  private readArray(): Json[] {
    const items: Json[] = [];
    this.readMembers(']', () => items.push(this.readValue()));
    return items;
  }

  private readObject(): Map<string, Json> {
    const members = new Map<string, Json>();
    this.readMembers('}', () => {
      const name = this.peek() === '"' ? this.readString() : this.readUnquoted();
      this.expect(':');
      members.set(name, this.readValue());
    });
    return members;
  }

  /** Parses the comma-separated members from an opening bracket through the matching closing bracket. */
  private readMembers(end: string, readOne: () => void): void {
    if (++this.depth > MAX_DEPTH) this.fail();
    this.position++;
    if (this.peek() !== end) {
      readOne();
      while (this.peek() !== end) {
        this.expect(',');
        readOne();
      }
    }
    this.position++;
    this.depth--;
  }

  private readString(): string {
    const start = this.position++;
    while (this.position < this.text.length && this.text[this.position] !== '"')
      this.position += this.text[this.position] === '\\' ? 2 : 1;
    this.position++;
    try {
      return JSON.parse(this.text.slice(start, this.position));
    } catch {
      this.position = start;
      return this.fail();
    }
  }

  private readUnquoted(): string {
    const start = this.position;
    while (this.position < this.text.length && !DELIMITERS.includes(this.text.charAt(this.position))) this.position++;
    return this.position > start ? this.text.slice(start, this.position) : this.fail();
  }

  private expect(separator: string): void {
    if (this.peek() !== separator) this.fail();
    this.position++;
  }

  /** Skips whitespace and returns the next character without consuming it, or "" at the end of the input. */
  private peek(): string {
    while (this.position < this.text.length && WHITESPACE.includes(this.text.charAt(this.position))) this.position++;
    return this.text.charAt(this.position);
  }

  private fail(): never {
    throw new IllegalArgumentException(`Malformed JSON at character ${this.position + 1}`);
  }
}
