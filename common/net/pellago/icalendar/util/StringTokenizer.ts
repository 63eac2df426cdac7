/*
 * Cuts a string into tokens on demand, with a single read position that only `nextToken` moves.
 * Finding a token takes two steps: `skip` passes over leading delimiters, then `scan` finds where
 * the token ends. Looking ahead and counting use the same two steps on a local index, so they
 * consume nothing. The generic enumeration methods forward to the token methods.
 */
import { NoSuchElementException, NullPointerException, UnsupportedOperationException } from '#core/errors.ts';

/** A forward-only iterator. */
export abstract class Enumeration<T> {
  abstract hasMoreElements(): boolean;
  abstract nextElement(): T;

  /**
   * The iterator has no position of its own: calling `next` also advances this enumeration.
   */
  asIterator(): { hasNext(): boolean; next(): T; remove(): void } {
    return {
      hasNext: () => this.hasMoreElements(),
      next: () => this.nextElement(),
      remove() {
        throw new UnsupportedOperationException('An operation is not implemented: remove');
      },
    };
  }
}

/** Splits a string at delimiter characters, optionally returning those as tokens too. */
export class StringTokenizer extends Enumeration<string> {
  private readonly characters: readonly string[];
  private at = 0;

  constructor(
    str: string,
    private delimiters: string | null = ' \t\n\r',
    private readonly returnDelims = false,
  ) {
    super();
    // Splits by code point, so that a surrogate pair stays one character and can serve as a
    // delimiter.
    this.characters = Array.from(str);
  }

  hasMoreTokens(): boolean {
    return this.skip(this.at) < this.characters.length;
  }

  /** New delimiters stay in effect for later calls. */
  nextToken(delimiters?: string): string {
    if (delimiters !== undefined) this.delimiters = delimiters;
    const start = this.skip(this.at);
    this.at = this.scan(start);
    if (start >= this.characters.length) throw new NoSuchElementException();
    return this.characters.slice(start, this.at).join('');
  }

  /**
   * Counts with the current delimiters from the current position. Adjacent delimiters produce no
   * empty tokens: "a,,b" split at commas counts 2, or 4 if delimiters are returned.
   */
  countTokens(): number {
    let count = 0;
    for (let at = this.at; at < this.characters.length; at = this.scan(at)) {
      at = this.skip(at);
      if (at >= this.characters.length) break;
      count++;
    }
    return count;
  }

  override hasMoreElements(): boolean {
    return this.hasMoreTokens();
  }

  override nextElement(): string {
    return this.nextToken();
  }

  private isDelimiter(at: number): boolean {
    if (this.delimiters === null) throw new NullPointerException('There are no delimiters.');
    return this.delimiters.includes(this.characters[at] as string);
  }

  private skip(at: number): number {
    if (this.delimiters === null) throw new NullPointerException('There are no delimiters.');
    while (!this.returnDelims && at < this.characters.length && this.isDelimiter(at)) at++;
    return at;
  }

  private scan(start: number): number {
    let at = start;
    while (at < this.characters.length && !this.isDelimiter(at)) at++;
    // A delimiter found right at the start becomes a token of one character. The minimum keeps the
    // index within the text at its end.
    return this.returnDelims && at === start ? Math.min(start + 1, this.characters.length) : at;
  }
}
