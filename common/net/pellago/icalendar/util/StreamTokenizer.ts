/** The escape sequences in quoted strings. */
const ESCAPES = new Map(Object.entries({ a: '\x07', b: '\b', f: '\f', n: '\n', r: '\r', t: '\t', v: '\v' }));

/** Splits a string into words, numbers, quoted strings and single characters. The syntax is configurable. */
export class StreamTokenizer {
  static readonly TT_EOF = -1;
  static readonly TT_EOL = 10;
  static readonly TT_NUMBER = -2;
  static readonly TT_WORD = -3;
  static readonly TT_NOTHING = -4;
  /**
   * The CT_ values are single bits, so that one character can hold several classes and `is` can
   * test for more than one at a time.
   */
  static readonly CT_WHITESPACE = 1;
  static readonly CT_DIGIT = 2;
  static readonly CT_ALPHA = 4;
  static readonly CT_QUOTE = 8;
  static readonly CT_COMMENT = 16;
  /** Sentinel character codes ("not read yet" and "skip a line feed"), exported for callers but not used here. */
  static readonly NEED_CHAR = 2_147_483_647;
  static readonly SKIP_LF = 2_147_483_646;

  /** A TT_ constant, the quote character of a quoted string, or the code of a single-character token. */
  ttype = StreamTokenizer.TT_NOTHING;
  /**
   * The text of a word, or of a quoted string without its quotes. It is null for other tokens.
   */
  sval: string | null = null;
  /**
   * The last number read. Later tokens don't reset it, so it belongs to the current token only if
   * `ttype` is TT_NUMBER.
   */
  nval = 0;

  private readonly classes = new Uint8Array(256);
  private at = 0;
  private line = 1;
  private isPushedBack = false;
  private hasLineEnds = false;
  private hasSlashStarComments = false;
  private hasSlashSlashComments = false;
  private isLowerCase = false;

  /**
   * By default, a slash starts a comment that runs to the end of the line. A character that gets
   * no class here, such as "=", becomes a token of its own.
   */
  constructor(private readonly text = '') {
    this.wordChars(codeOf('a'), codeOf('z'));
    this.wordChars(codeOf('A'), codeOf('Z'));
    this.wordChars(160, 255);
    this.whitespaceChars(0, 32);
    this.commentChar(codeOf('/'));
    this.quoteChar(codeOf('"'));
    this.quoteChar(codeOf("'"));
    this.parseNumbers();
  }

  /**
   * Also removes the digit class, so numbers aren't recognised until `parseNumbers` is called
   * again. Codes from 256 up are still word characters.
   */
  resetSyntax(): void {
    this.classes.fill(0);
  }

  /**
   * Adds to the existing classes, whereas the whitespace, comment, quote and ordinary setters
   * replace them.
   */
  wordChars(low: number, hi: number): void {
    this.addClass(low, hi, StreamTokenizer.CT_ALPHA);
  }

  whitespaceChars(low: number, hi: number): void {
    this.setClass(low, hi, StreamTokenizer.CT_WHITESPACE);
  }

  ordinaryChars(low: number, hi: number): void {
    this.setClass(low, hi, 0);
  }

  ordinaryChar(char: number): void {
    this.setClass(char, char, 0);
  }

  commentChar(char: number): void {
    this.setClass(char, char, StreamTokenizer.CT_COMMENT);
  }

  quoteChar(char: number): void {
    this.setClass(char, char, StreamTokenizer.CT_QUOTE);
  }

  parseNumbers(): void {
    this.addClass(codeOf('0'), codeOf('9'), StreamTokenizer.CT_DIGIT);
    for (const char of '.-') this.addClass(codeOf(char), codeOf(char), StreamTokenizer.CT_DIGIT);
  }

  eolIsSignificant(flag: boolean): void {
    this.hasLineEnds = flag;
  }

  slashStarComments(flag: boolean): void {
    this.hasSlashStarComments = flag;
  }

  slashSlashComments(flag: boolean): void {
    this.hasSlashSlashComments = flag;
  }

  /**
   * Affects words only; quoted strings keep their case.
   */
  lowerCaseMode(flag: boolean): void {
    this.isLowerCase = flag;
  }

  nextToken(): number {
    if (this.isPushedBack) {
      this.isPushedBack = false;
      return this.ttype;
    }
    this.sval = null;
    this.ttype = this.read();
    return this.ttype;
  }

  /** Makes the next call of `nextToken` return the current token again. */
  pushBack(): void {
    this.isPushedBack = this.ttype !== StreamTokenizer.TT_NOTHING;
  }

  lineno(): number {
    return this.line;
  }

  toString(): string {
    return `Token[${this.describe()}], line ${this.line}`;
  }

  private describe(): string {
    switch (this.ttype) {
      case StreamTokenizer.TT_EOF:
        return 'EOF';
      case StreamTokenizer.TT_EOL:
        return 'EOL';
      case StreamTokenizer.TT_NUMBER:
        return `n=${this.nval}`;
      case StreamTokenizer.TT_NOTHING:
        return 'NOTHING';
      default:
        return this.sval ?? `'${String.fromCharCode(this.ttype)}'`;
    }
  }

  /**
   * Codes outside 0 to 255 are ignored, so a range up to 1000 changes nothing beyond 255.
   */
  private addClass(low: number, hi: number, type: number): void {
    for (let char = Math.max(low, 0); char <= Math.min(hi, 255); char++) this.classes[char] |= type;
  }

  private setClass(low: number, hi: number, type: number): void {
    for (let char = Math.max(low, 0); char <= Math.min(hi, 255); char++) this.classes[char] = type;
  }

  /** Whether the character at the index belongs to one of the classes. False at the end of the text. */
  private is(type: number, at: number): boolean {
    const char = this.text.charCodeAt(at);
    // Codes from 256 up have no table entry and count as word characters. Past the end,
    // `charCodeAt` gives NaN, which fails both comparisons and so belongs to no class.
    return ((char < 256 ? (this.classes[char] as number) : char >= 256 ? StreamTokenizer.CT_ALPHA : 0) & type) !== 0;
  }

  private read(): number {
    while (this.at < this.text.length) {
      const start = this.at++;
      // The order of these tests decides for characters in several classes: one that is both a
      // digit and a word character starts a number.
      if (this.is(StreamTokenizer.CT_WHITESPACE, start)) {
        if (this.countLineEnd(start) && this.hasLineEnds) return StreamTokenizer.TT_EOL;
      } else if (this.is(StreamTokenizer.CT_DIGIT, start)) return this.readNumber(start);
      else if (this.is(StreamTokenizer.CT_ALPHA, start)) return this.readWord(start);
      else if (this.is(StreamTokenizer.CT_QUOTE, start)) return this.readQuoted(this.text.charCodeAt(start));
      else if (!this.skipComment(start)) return this.text.charCodeAt(start);
    }
    return StreamTokenizer.TT_EOF;
  }

  /** Also skips the LF of a CR LF, so that the pair counts as one line end. */
  private countLineEnd(at: number): boolean {
    const isLineEnd = /[\r\n]/.test(this.text[at] as string);
    if (isLineEnd) this.line++;
    if (this.text[at] === '\r' && this.text[at + 1] === '\n') this.at = at + 2;
    return isLineEnd;
  }

  /**
   * Takes the longest number at the start, so "1.2.3" gives 1.2 and then 0.3, and "1-2" gives 1
   * and then -2.
   */
  private readNumber(start: number): number {
    const [digits] = this.match(/-?\d*(?:\.\d*)?/y, start);
    // A minus sign without digits or a point is an ordinary character. `read` has already moved
    // past it.
    if (digits === '-') return codeOf('-');
    this.at = start + digits.length;
    // A lone "." or "-." parses as NaN and becomes 0.
    this.nval = Number.parseFloat(digits) || 0;
    return StreamTokenizer.TT_NUMBER;
  }

  private readWord(start: number): number {
    // Digits, points and minus signs continue a word once `parseNumbers` has classed them, so
    // "a-1.5" is one token.
    while (this.is(StreamTokenizer.CT_ALPHA | StreamTokenizer.CT_DIGIT, this.at)) this.at++;
    const word = this.text.slice(start, this.at);
    this.sval = this.isLowerCase ? word.toLowerCase() : word;
    return StreamTokenizer.TT_WORD;
  }

  /** Reads up to the matching quote or the end of the line. */
  private readQuoted(quote: number): number {
    this.sval = '';
    // An unclosed string stops before the line break, which stays unread for the next token.
    while (this.at < this.text.length && !/[\r\n]/.test(this.text[this.at] as string)) {
      const char = this.text[this.at++] as string;
      if (codeOf(char) === quote) break;
      this.sval += char === '\\' ? this.readEscaped() : char;
    }
    return quote;
  }

  private readEscaped(): string {
    // Three octal digits are taken only after a leading 0 to 3, which keeps the code at 255 or
    // less: \101 is "A", while \477 is \47 followed by the character 7.
    const [octal] = this.match(/[0-3][0-7]{0,2}|[4-7][0-7]?|/y, this.at);
    const char = this.text[this.at] ?? '';
    this.at += octal.length || char.length;
    return octal ? String.fromCharCode(Number.parseInt(octal, 8)) : (ESCAPES.get(char) ?? char);
  }

  private skipComment(start: number): boolean {
    if (this.text.startsWith('/*', start) && this.hasSlashStarComments) {
      // The search starts after the opening pair, so that its star can't also serve as the closing
      // one. An unclosed comment runs to the end of the text.
      const end = this.text.indexOf('*/', start + 2);
      const last = end < 0 ? this.text.length : end + 2;
      // The skipped line breaks never reach `countLineEnd`, so they are counted here, with CR LF
      // as one.
      this.line += this.text.slice(start, last).match(/\r\n?|\n/g)?.length ?? 0;
      this.at = last;
      return true;
    }
    const isComment =
      (this.text.startsWith('//', start) && this.hasSlashSlashComments) || this.is(StreamTokenizer.CT_COMMENT, start);
    // Stops before the line break, so that `read` still counts it and can return it as TT_EOL.
    if (isComment) this.at = start + this.match(/[^\r\n]*/y, start)[0].length;
    return isComment;
  }

  /** The pattern must be sticky and able to match the empty string. */
  private match(pattern: RegExp, at: number): RegExpExecArray {
    pattern.lastIndex = at;
    return pattern.exec(this.text) as RegExpExecArray;
  }
}

function codeOf(char: string): number {
  return char.charCodeAt(0);
}
