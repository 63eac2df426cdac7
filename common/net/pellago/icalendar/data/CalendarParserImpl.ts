import { ClassCastException } from '#core/errors.ts';
import { Log } from '#task/util/Log.ts';
import type { CalendarParser } from './CalendarParserFactory.ts';
import type { ContentHandler } from './ContentHandler.ts';
import { ParserException } from './ParserException.ts';

const [QUOTE, COLON, SEMICOLON, EQUALS] = [34, 58, 59, 61];
/** The token codes for a word and a line end in error messages. Other tokens are given by character code. */
const [WORD, LINE_END] = [-3, 10];
/** Counts as a line end. */
const LONE_CR = /\r(?!\n)/g;
/** Dropped. */
const CONTROL_CHARACTERS = /[\0-\b\v\f\cN-\cT]+/g;
const COLON_AND_DATE = /:\s*\d{4}-?\d\d-?\d\d(?!\d)/y;
/** Matches a semicolon that no parameter follows, as in "Pacific Time (US & Canada); Tijuana". */
const SEMICOLON_IN_NAME = /; \w[^=;:]*(?=[;:])/y;

/** Parses unfolded calendar text line by line, so a malformed line never affects the next one. */
export class CalendarParserImpl implements CalendarParser {
  /** The ranges of word and whitespace characters, for callers that set up their own `StreamTokenizer`. */
  static readonly WORD_CHAR_START = 32;
  static readonly WORD_CHAR_END = 255;
  static readonly WHITESPACE_CHAR_START = 0;
  static readonly WHITESPACE_CHAR_END = 20;

  parse(text: string, handler: ContentHandler): void {
    const parser = new LineParser(text, handler);
    try {
      do parser.readCalendar();
      while (handler.readsAllCalendars && parser.skipToNextCalendar());
    } catch (error) {
      throw parser.toParserException(error);
    }
  }
}

class LineParser {
  private readonly text: string;
  /** The index at which the next line begins. */
  private next = 0;
  private lineNo = 0;
  /** The stack of open components, by name. */
  private readonly open: string[] = [];

  constructor(
    text: string,
    private readonly handler: ContentHandler,
  ) {
    this.text = text.replace(LONE_CR, '\n').replace(CONTROL_CHARACTERS, '');
  }

  readCalendar(): void {
    let line = this.readLine();
    while (line.trim() === '') line = this.readLine();
    this.expect('BEGIN', line.split(':', 1)[0] ?? '');
    this.expect('VCALENDAR', nameIn(line), true);
    this.handler.startCalendar();
    while (!this.isEnd((line = this.readLine()))) {
      if (line.startsWith('BEGIN:')) this.begin(nameIn(line));
      else if (line.startsWith('END:')) this.end(nameIn(line));
      else if (line !== '') this.readProperty(line);
    }
    this.handler.endCalendar();
  }

  /** Skips any text between calendars. Returns false if no further calendar follows. */
  skipToNextCalendar(): boolean {
    while (this.next < this.text.length) {
      const { next, lineNo } = this;
      if (!/^BEGIN:VCALENDAR\s*$/.test(this.readLine())) continue;
      [this.next, this.lineNo] = [next, lineNo];
      return true;
    }
    return false;
  }

  toParserException(error: unknown): ParserException {
    if (error instanceof ParserException) return error;
    return new ParserException(error instanceof Error ? error.message : String(error), this.lineNo, error);
  }

  private readLine(): string {
    const { text, next } = this;
    if (next > text.length) throw new ParserException('Unexpected end of file', this.lineNo);
    const lineEnd = text.indexOf('\n', next);
    const end = lineEnd < 0 ? text.length : lineEnd;
    this.next = end + 1;
    this.lineNo++;
    return text.slice(next, text[end - 1] === '\r' ? end - 1 : end);
  }

  private begin(name: string): void {
    if (name === '') throw this.unexpected(WORD, LINE_END);
    this.open.push(name);
    this.handler.startComponent(name);
  }

  private end(name: string): void {
    this.expect(this.open.pop() ?? '', name);
    this.handler.endComponent(name);
  }

  /** An END outside any component must be END:VCALENDAR. */
  private isEnd(line: string): boolean {
    if (this.open.length > 0 || !line.startsWith('END:')) return false;
    this.expect('VCALENDAR', nameIn(line), true);
    return true;
  }

  private readProperty(line: string): void {
    let colon = find(COLON, line, 0, line.length);
    if (colon === line.length) {
      this.debug('Skipping a line without a colon:', this.lineNo);
      return;
    }
    let end = find(SEMICOLON, line, 0, colon);
    const name = line.slice(0, end);
    if (this.handler.wants?.(name) === false) return;
    this.debug('Property', name);
    this.handler.startProperty(name);
    const mayLackQuotes = end < colon && this.handler.hasDate?.(name) === true;
    if (mayLackQuotes) colon = findColonBeforeDate(line, colon);
    while (end < colon) {
      const start = end + 1;
      do end = find(SEMICOLON, line, end + 1, colon);
      while (mayLackQuotes && matchesAt(SEMICOLON_IN_NAME, line, end));
      this.readParameter(line.slice(start, end), line.charCodeAt(end));
    }
    try {
      this.handler.propertyValue(line.slice(colon + 1));
    } catch (error) {
      if (!this.handler.unreadable) throw new ParserException(`[${name}] ${error}`, this.lineNo, error);
      this.handler.unreadable(error, this.lineNo);
      return;
    }
    this.handler.endProperty(name);
  }

  private readParameter(text: string, delimiter: number): void {
    const equals = text.indexOf('=');
    try {
      if (equals === 0 || text === '') throw this.unexpected(WORD, text === '' ? delimiter : EQUALS);
      if (equals < 0) throw this.unexpected(EQUALS, delimiter);
      this.debug('Parameter', text.slice(0, equals));
      this.handler.parameter(text.slice(0, equals), text.slice(equals + 1));
    } catch (error) {
      if (this.handler.unreadable) this.handler.unreadable(error, this.lineNo);
      else if (error instanceof ClassCastException) {
        throw new ParserException('Error parsing parameter', this.lineNo, error);
      } else throw error;
    }
  }

  private expect(expected: string, actual: string, ignoresCase = false): void {
    if ((ignoresCase ? actual.toUpperCase() : actual) === expected) return;
    throw new ParserException(`Expected [${expected}, ${actual}], read [${this.lineNo}]`, this.lineNo);
  }

  private unexpected(expected: number, actual: number): ParserException {
    return new ParserException(`Expected [${expected},${actual}], read [${this.lineNo}]`, this.lineNo);
  }

  private debug(what: string, which: unknown): void {
    if (Log.isDebugEnabled) Log.d('CalendarParserImpl', `${what} [${which}]`);
  }
}

/** The component name in a BEGIN or END line. */
function nameIn(line: string): string {
  return line.slice(line.indexOf(':') + 1).trimEnd();
}

/** The index of the next unquoted occurrence of a character, or `end`. An unclosed quote is an ordinary character. */
function find(wanted: number, line: string, from: number, end: number): number {
  for (let at = from; at < end; at++) {
    const char = line.charCodeAt(at);
    if (char === wanted) return at;
    if (char === QUOTE) at = Math.max(at, line.indexOf('"', at + 1));
  }
  return end;
}

/** Of the colons from `first` on, returns the one that a date follows; if there is none, `first`. */
function findColonBeforeDate(line: string, first: number): number {
  let colon = first;
  while (colon < line.length && !matchesAt(COLON_AND_DATE, line, colon))
    colon = find(COLON, line, colon + 1, line.length);
  return colon < line.length ? colon : first;
}

function matchesAt(pattern: RegExp, line: string, at: number): boolean {
  pattern.lastIndex = at;
  return pattern.test(line);
}
