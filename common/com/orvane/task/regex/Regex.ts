import { Enumeration } from '#core/Enumeration.ts';
import { IllegalArgumentException, IndexOutOfBoundsException } from '#core/errors.ts';

/** What a pattern may be asked to overlook, or to see. */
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

/** One place where a pattern matched. */
export class MatchResult {
  constructor(
    private readonly regex: Regex,
    private readonly match: RegExpExecArray,
  ) {}

  get value(): string {
    return this.match[0];
  }

  /** The places of the first and the last character; an empty match ends one before it starts. */
  get range(): { first: number; last: number } {
    return { first: this.match.index, last: this.match.index + this.value.length - 1 };
  }

  /** The whole match, then the text of each group: empty for a group that took no part. */
  get groupValues(): string[] {
    return Array.from(this.match, (text) => text ?? '');
  }

  /** Groups by number and by name: null for a group that took no part. */
  get groups(): ReadonlyMap<number | string, string | null> {
    const all: [number | string, string | undefined][] = [...this.match.entries()];
    return new Map(all.concat(Object.entries(this.match.groups ?? {})).map(([key, text]) => [key, text ?? null]));
  }

  /** The match after this one. Behind an empty match the search moves on by a character, so it always ends. */
  next(): MatchResult | null {
    const { input, index } = this.match;
    const from = index + Math.max(this.value.length, 1);
    return from > input.length ? null : this.regex.find(input, from);
  }
}

/**
 * A pattern in the syntax of the platform's regular expressions, matched by whole characters: a surrogate pair is one.
 * Text that isn't a pattern of ours goes through `escape` first, and through `escapeReplacement` as a replacement.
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

  /** An expression of the platform that matches exactly this text. */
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
    // Not `$`, which may also stand for the end of a line.
    return this.matchWith(`(?:${this.pattern})(?![\\s\\S])`, input, 0);
  }

  matches(input: string): boolean {
    return this.matchEntire(input) !== null;
  }

  matchAt(input: string, index: number): MatchResult | null {
    checkIndex(input, index);
    return isInsidePair(input, index) ? null : this.matchWith(this.pattern, input, index);
  }

  matchesAt(input: string, index: number): boolean {
    return this.matchAt(input, index) !== null;
  }

  containsMatchIn(input: string): boolean {
    this.expression.lastIndex = 0;
    return this.expression.test(input);
  }

  /**
   * In a replacement text `$1` and `${name}` stand for groups, and a backslash takes the meaning from what follows it:
   * `new Regex('(\\d+)-(\\d+)').replace('3-5', '$2-$1')` is "5-3".
   */
  replace(input: string, replacement: string | ((match: MatchResult) => string)): string {
    const text = typeof replacement === 'string' ? this.template(replacement) : replacement;
    return replaceMatches(input, this.findAll(input), text);
  }

  replaceFirst(input: string, replacement: string): string {
    const text = this.template(replacement);
    const first = this.find(input);
    return first ? replaceMatches(input, [first], text) : input;
  }

  /** The first match that starts at `startIndex` or later. */
  find(input: string, startIndex = 0): MatchResult | null {
    checkIndex(input, startIndex);
    // From inside a surrogate pair the platform would step back and match the whole character.
    this.expression.lastIndex = isInsidePair(input, startIndex) ? startIndex + 1 : startIndex;
    const match = this.expression.exec(input);
    return match && new MatchResult(this, match);
  }

  findAll(input: string, startIndex = 0): Generator<MatchResult, void> {
    checkIndex(input, startIndex);
    return this.matchesFrom(input, startIndex);
  }

  /** The texts between the matches, empty ones too; at most `limit` of them, the last with all the rest. */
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

  private matchWith(pattern: string, input: string, index: number): MatchResult | null {
    const expression = new RegExp(pattern, `${this.expression.flags}y`);
    expression.lastIndex = index;
    const match = expression.exec(input);
    return match && new MatchResult(this, match);
  }

  private template(replacement: string): (match: MatchResult) => string {
    if (!/[\\$]/.test(replacement)) return () => replacement;
    // Filled in once for a match without any text: a bad replacement fails even where nothing is to be replaced.
    fillIn(replacement, new Regex(`${this.pattern}|`, this.options).find('')?.groups ?? new Map());
    return (match) => fillIn(replacement, match.groups);
  }
}

function replaceMatches(input: string, matches: Iterable<MatchResult>, text: (match: MatchResult) => string): string {
  let result = '';
  let end = 0;
  for (const match of matches) {
    const { first, last } = match.range;
    result += input.slice(end, first) + text(match);
    end = last + 1;
  }
  return result + input.slice(end);
}

function fillIn(replacement: string, groups: ReadonlyMap<number | string, string | null>): string {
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
    // "$12" is group 1 and a 2 when there is no group 12.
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

function isInsidePair(input: string, index: number): boolean {
  return (input.codePointAt(index - 1) ?? 0) > 0xffff;
}
