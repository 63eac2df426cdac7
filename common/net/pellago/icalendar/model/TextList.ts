import { Strings } from '../util/Strings.ts';
import { Uris } from '../util/Uris.ts';

/** An ordered list of strings that is written with commas between them. */
abstract class StringList implements Iterable<string> {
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

/** The values of a multi-valued text property such as CATEGORIES. Parsing unescapes each of them. */
export class TextList extends StringList {
  constructor(value: string | readonly string[] = []) {
    super(typeof value === 'string' ? splitEscaped(value, ',').map(unescape) : [...value]);
  }

  override toString(): string {
    return this.texts.map((text) => Strings.escape(text)).join(',');
  }
}

/** The URIs of a multi-valued parameter. Each is written in double quotes. */
export class AddressList extends StringList {
  constructor(value: string | null = null) {
    const closingQuote = (at: number) => (value?.[at] === '"' ? Math.max(at, value.indexOf('"', at + 1)) : at);
    const pieces = split(value ?? '', ',', closingQuote).filter((piece) => piece !== '');
    super(pieces.map((piece) => Uris.encode(Strings.unquote(piece))));
  }

  override add(address: string | null): boolean {
    return address !== null && super.add(address);
  }

  override toString(): string {
    // A double quote inside the URI would end it early and corrupt the content line.
    return this.texts.map((address) => Strings.quote(Uris.decode(address).replaceAll('"', "'"))).join(',');
  }
}

/** The values of a LOCATION-TYPE property. */
export class LocationTypeList extends StringList {
  constructor(value: string | null = null) {
    super((value ?? '').split(',').filter((word) => word !== ''));
  }

  override toString(): string {
    return this.texts.join(',');
  }
}

const unescape = (text: string) => Strings.unescape(text);

/** Splits at unescaped separators, without unescaping the pieces. */
export function splitEscaped(value: string, separator: string): string[] {
  return split(value, separator, (at) => (value[at] === '\\' ? at + 1 : at));
}

/**
 * `skip` returns the last index of an escape or quoted run that starts at the given index. Separators in it are
 * ignored.
 */
function split(value: string, separator: string, skip: (at: number) => number): string[] {
  const pieces: string[] = [];
  let start = 0;
  for (let at = 0; at < value.length; at = skip(at) + 1) {
    if (value[at] !== separator) continue;
    pieces.push(value.slice(start, at));
    start = at + 1;
  }
  pieces.push(value.slice(start));
  return pieces;
}
