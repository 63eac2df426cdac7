import { Enumeration } from '#core/Enumeration.ts';
import { IllegalArgumentException, IndexOutOfBoundsException } from '#core/errors.ts';

/** A regular expression flag. */
export class RegexOption extends Enumeration {
  static readonly typeName = 'com.orvane.task.regex.RegexOption';
  static readonly IGNORE_CASE = new RegexOption('IGNORE_CASE', 0, 'i');
  /** `^` and `$` also match at the start and end of every line. */
  static readonly MULTILINE = new RegexOption('MULTILINE', 1, 'm');

  private constructor(
    name: string,
    ordinal: number,
    readonly flag: string,
  ) {
    super(name, ordinal);
  }
}

/** A single match of a `Regex`. */
export class MatchResult {
  constructor(
    private readonly regex: Regex,
    private readonly match: RegExpExecArray,
  ) {}

  get value(): string {
    return this.match[0];
  }

  /** The indexes of the first and last code unit, inclusive. For an empty match, `last` is `first - 1`. */
  get range(): { first: number; last: number } {
    return { first: this.match.index, last: this.match.index + this.value.length - 1 };
  }

  /** The whole match followed by each capture group. An unmatched group is an empty string. */
  get groupValues(): string[] {
    return Array.from(this.match, (text) => text ?? '');
  }

  /** Capture groups by number and by name. An unmatched group is null. */
  get groups(): ReadonlyMap<number | string, string | null> {
    const all: [number | string, string | undefined][] = [...this.match.entries()];
    return new Map(all.concat(Object.entries(this.match.groups ?? {})).map(([key, text]) => [key, text ?? null]));
  }

  /** Returns the next match, or null. After an empty match the search advances by one character, to avoid looping. */
  next(): MatchResult | null {
    const { input, index } = this.match;
    const from = index + Math.max(this.value.length, 1);
    return from > input.length ? null : this.regex.find(input, from);
  }
}

/**
 * A wrapper for `RegExp` in Unicode mode, where a surrogate pair is one character. Pass literal text through `escape`
 * before using it in a pattern, and through `escapeReplacement` before using it as a replacement.
 */
export class Regex {
  static readonly Companion = Regex;
  readonly options: ReadonlySet<RegexOption>;
  private readonly expression: RegExp;

  constructor(
    readonly pattern: string,
    options: RegexOption | Iterable<RegexOption> = [],
  ) {
    this.options = new Set(options instanceof RegexOption ? [options] : options);
    this.expression = new RegExp(pattern, ['gu', ...Array.from(this.options, ({ flag }) => flag)].join(''));
  }

  /** Returns a native `RegExp` that matches the string literally. */
  static fromLiteral(literal: string): RegExp {
    return new RegExp(Regex.escape(literal), 'gu');
  }

  static escape(literal: string): string {
    return literal.replace(/[\\^$*+?.()|[\]{}]/g, '\\$&');
  }

  static escapeReplacement(literal: string): string {
    return literal.replace(/[\\$]/g, '\\$&');
  }

  matchEntire(input: string): MatchResult | null {
    // `$` won't do here, because in multiline mode it also matches at the end of a line.
    return this.matchSticky(`(?:${this.pattern})(?![\\s\\S])`, input, 0);
  }

  matches(input: string): boolean {
    return this.matchEntire(input) !== null;
  }

  matchAt(input: string, index: number): MatchResult | null {
    checkIndex(input, index);
    return isInsideSurrogatePair(input, index) ? null : this.matchSticky(this.pattern, input, index);
  }

  matchesAt(input: string, index: number): boolean {
    return this.matchAt(input, index) !== null;
  }

  containsMatchIn(input: string): boolean {
    this.expression.lastIndex = 0;
    return this.expression.test(input);
  }

  /**
   * In a replacement string, `$1` and `${name}` refer to groups and a backslash escapes the next character: `new
   * Regex('(\\d+)-(\\d+)').replace('3-5', '$2-$1')` returns "5-3".
   */
  replace(input: string, replacement: string | ((match: MatchResult) => string)): string {
    const replacer = typeof replacement === 'string' ? this.compileReplacement(replacement) : replacement;
    return replaceMatches(input, this.findAll(input), replacer);
  }

  replaceFirst(input: string, replacement: string): string {
    const replacer = this.compileReplacement(replacement);
    const first = this.find(input);
    return first ? replaceMatches(input, [first], replacer) : input;
  }

  /** Returns the first match that starts at or after `startIndex`, or null. */
  find(input: string, startIndex = 0): MatchResult | null {
    checkIndex(input, startIndex);
    // If `lastIndex` is inside a surrogate pair, `RegExp` steps back and matches the whole pair.
    this.expression.lastIndex = isInsideSurrogatePair(input, startIndex) ? startIndex + 1 : startIndex;
    const match = this.expression.exec(input);
    return match && new MatchResult(this, match);
  }

  findAll(input: string, startIndex = 0): Generator<MatchResult, void> {
    checkIndex(input, startIndex);
    return this.matchesFrom(input, startIndex);
  }

  /** Splits at each match and keeps empty parts. With a positive `limit`, the last allowed part holds the remainder. */
  split(input: string, limit = 0): string[] {
    return [...this.splitToSequence(input, limit)];
  }

  splitToSequence(input: string, limit = 0): Generator<string, void> {
    if (limit < 0) throw new IllegalArgumentException(`Limit must be non-negative, but was ${limit}`);
    return this.partsOf(input, limit);
  }

  private *matchesFrom(input: string, startIndex: number): Generator<MatchResult, void> {
    for (let match = this.find(input, startIndex); match; match = match.next()) yield match;
  }

  private *partsOf(input: string, limit: number): Generator<string, void> {
    let end = 0;
    let partsLeft = limit;
    for (const match of this.findAll(input)) {
      if (partsLeft-- === 1) break;
      const { first, last } = match.range;
      yield input.slice(end, first);
      end = last + 1;
    }
    yield input.slice(end);
  }

  private matchSticky(pattern: string, input: string, index: number): MatchResult | null {
    const expression = new RegExp(pattern, `${this.expression.flags}y`);
    expression.lastIndex = index;
    const match = expression.exec(input);
    return match && new MatchResult(this, match);
  }

  private compileReplacement(replacement: string): (match: MatchResult) => string {
    if (!/[\\$]/.test(replacement)) return () => replacement;
    // Expand once against an empty match, so that an invalid replacement throws even if the input has no match.
    expandReplacement(replacement, new Regex(`${this.pattern}|`, this.options).find('')?.groups ?? new Map());
    return (match) => expandReplacement(replacement, match.groups);
  }
}

function replaceMatches(
  input: string,
  matches: Iterable<MatchResult>,
  replacer: (match: MatchResult) => string,
): string {
  let result = '';
  let end = 0;
  for (const match of matches) {
    const { first, last } = match.range;
    result += input.slice(end, first) + replacer(match);
    end = last + 1;
  }
  return result + input.slice(end);
}

function expandReplacement(replacement: string, groups: ReadonlyMap<number | string, string | null>): string {
  const groupText = (group: number | string) => {
    const text = groups.get(group);
    if (text === undefined) throw new IllegalArgumentException(`No group ${group} for the replacement: ${replacement}`);
    return text ?? '';
  };
  return replacement.replace(/\\(.?)|\$(?:(\d+)|\{([^}]+)\})?/gs, (token, literal, digits, name) => {
    if (literal) return literal;
    if (name) return groupText(name);
    if (!digits)
      throw new IllegalArgumentException(`Nothing for "${token}" to refer to in the replacement: ${replacement}`);
    // If there is no group 12, "$12" means group 1 followed by a literal 2.
    let length = 1;
    while (length < digits.length && groups.has(Number(digits.slice(0, length + 1)))) length++;
    return groupText(Number(digits.slice(0, length))) + digits.slice(length);
  });
}

function checkIndex(input: string, index: number): void {
  if (index < 0 || index > input.length) {
    throw new IndexOutOfBoundsException(`Start index out of bounds: ${index}, input length: ${input.length}`);
  }
}

function isInsideSurrogatePair(input: string, index: number): boolean {
  return (input.codePointAt(index - 1) ?? 0) > 0xffff;
}
