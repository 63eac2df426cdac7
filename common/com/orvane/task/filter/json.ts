import { IllegalArgumentException } from '#core/errors.ts';

/** A JSON value as it stands in the text. */
export type Json = string | Literal | Json[] | Map<string, Json>;

/** A value without quotation marks. Its raw text tells the integer `1` from `1.0` and `1e0`. */
export class Literal {
  constructor(readonly raw: string) {}
}

const BLANKS = ' \t\n\r';
const DELIMITERS = `${BLANKS},:{}[]"`;
const MAX_DEPTH = 200;

/** Reads JSON in which names and values may stand without quotation marks; of two equal names the later one counts. */
export function parseJson(text: string): Json {
  return new Reader(text).readAll();
}

class Reader {
  private at = 0;
  private depth = 0;

  constructor(private readonly text: string) {}

  readAll(): Json {
    const value = this.readValue();
    if (this.next() !== '') this.fail();
    return value;
  }

  private readValue(): Json {
    switch (this.next()) {
      case '"':
        return this.readText();
      case '[':
        return this.readArray();
      case '{':
        return this.readObject();
      default:
        return new Literal(this.readWord());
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
      const name = this.next() === '"' ? this.readText() : this.readWord();
      this.skip(':');
      members.set(name, this.readValue());
    });
    return members;
  }

  /** Everything from an opening bracket to its partner. */
  private readMembers(end: string, readOne: () => void): void {
    if (++this.depth > MAX_DEPTH) this.fail();
    this.at++;
    if (this.next() !== end) {
      readOne();
      while (this.next() !== end) {
        this.skip(',');
        readOne();
      }
    }
    this.at++;
    this.depth--;
  }

  private readText(): string {
    const start = this.at++;
    while (this.at < this.text.length && this.text[this.at] !== '"') this.at += this.text[this.at] === '\\' ? 2 : 1;
    this.at++;
    try {
      return JSON.parse(this.text.slice(start, this.at));
    } catch {
      this.at = start;
      return this.fail();
    }
  }

  private readWord(): string {
    const start = this.at;
    while (this.at < this.text.length && !DELIMITERS.includes(this.text.charAt(this.at))) this.at++;
    return this.at > start ? this.text.slice(start, this.at) : this.fail();
  }

  private skip(separator: string): void {
    if (this.next() !== separator) this.fail();
    this.at++;
  }

  /** The character after any blanks; nothing at the end. */
  private next(): string {
    while (this.at < this.text.length && BLANKS.includes(this.text.charAt(this.at))) this.at++;
    return this.text.charAt(this.at);
  }

  private fail(): never {
    throw new IllegalArgumentException(`Malformed JSON at character ${this.at + 1}`);
  }
}
