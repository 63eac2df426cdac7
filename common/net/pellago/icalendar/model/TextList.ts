import { Strings } from '../util/Strings.ts';
import { Uris } from '../util/Uris.ts';

/** Texts with commas between them, in their order. */
abstract class Texts implements Iterable<string> {
  constructor(protected readonly texts: string[]) {}

  get isEmpty(): boolean {
    return this.texts.length === 0;
  }

  add(text: string): boolean {
    this.texts.push(text);
    return true;
  }

  remove(text: string): boolean {
    const at = this.texts.indexOf(text);
    if (at >= 0) this.texts.splice(at, 1);
    return at >= 0;
  }

  size(): number {
    return this.texts.length;
  }

  iterator(): Iterator<string> {
    return this.texts[Symbol.iterator]();
  }

  [Symbol.iterator](): Iterator<string> {
    return this.iterator();
  }
}

/** The texts of a property that holds several, such as its categories. Read from a text, each is unescaped. */
export class TextList extends Texts {
  constructor(value: string | readonly string[] = []) {
    super(typeof value === 'string' ? cutEscaped(value, ',').map(unescape) : [...value]);
  }

  override toString(): string {
    return this.texts.map((text) => Strings.escape(text)).join(',');
  }
}

/** The addresses of a parameter, each in double quotes where it is written. */
export class AddressList extends Texts {
  constructor(value: string | null = null) {
    const closingQuote = (at: number) => (value?.[at] === '"' ? Math.max(at, value.indexOf('"', at + 1)) : at);
    const pieces = cut(value ?? '', ',', closingQuote).filter((piece) => piece !== '');
    super(pieces.map((piece) => Uris.encode(Strings.unquote(piece))));
  }

  override add(address: string | null): boolean {
    return address !== null && super.add(address);
  }

  override toString(): string {
    // A quote within would end the address, and leave the rest of it to the content line.
    return this.texts.map((address) => Strings.quote(Uris.decode(address).replaceAll('"', "'"))).join(',');
  }
}

/** The words that say what kind of place a location is. */
export class LocationTypeList extends Texts {
  constructor(value: string | null = null) {
    super((value ?? '').split(',').filter((word) => word !== ''));
  }

  override toString(): string {
    return this.texts.join(',');
  }
}

const unescape = (text: string) => Strings.unescape(text);

/** The pieces between separators that no backslash stands before, as they are written. */
export function cutEscaped(value: string, separator: string): string[] {
  return cut(value, separator, (at) => (value[at] === '\\' ? at + 1 : at));
}

/** `pass` leads from a character over what it protects: separators up to there don't count. */
function cut(value: string, separator: string, pass: (at: number) => number): string[] {
  const pieces: string[] = [];
  let start = 0;
  for (let at = 0; at < value.length; at = pass(at) + 1) {
    if (value[at] !== separator) continue;
    pieces.push(value.slice(start, at));
    start = at + 1;
  }
  pieces.push(value.slice(start));
  return pieces;
}
