/*
 * Text is fed to the calendar parser and to the tokenizer, and what they report is compared with
 * plain lists. For the parser, a handler turns each callback into a short string, so a whole run
 * becomes an array of events. Failures are compared by detail and by the number of the line where
 * parsing stopped. The tokenizer tests read tokens directly, with the default syntax and with
 * changed settings.
 */
import { describe, expect, test } from 'vitest';
import { ClassCastException, IllegalStateException } from '#core/errors.ts';
import { CalendarParserFactory, DefaultCalendarParserFactory } from '#icalendar/data/CalendarParserFactory.ts';
import type { ContentHandler } from '#icalendar/data/ContentHandler.ts';
import { ParserException } from '#icalendar/data/ParserException.ts';
import { StreamTokenizer } from '#icalendar/util/StreamTokenizer.ts';

/** A handler that records its events, and throws for the strings "broken" and "misfit". */
function recordingHandler() {
  const events: string[] = [];
  // The first call fixes the name of the event, the second is the callback itself. A callback
  // without arguments leaves just the name, since the empty text is trimmed away: "calendar "
  // becomes "calendar".
  const record =
    (event: string) =>
    (text = '', value?: string) => {
      // The event is stored before anything is thrown, so a rejected call still shows up in the
      // list.
      events.push([event, text, ...(value === undefined ? [] : [value])].join(' ').trim());
      // The two exception types are kept apart because the parser reports them differently: for a
      // parameter, the first passes on "no luck" and the second becomes "Error parsing parameter".
      if (text === 'broken') throw new IllegalStateException('no luck');
      if (text === 'misfit') throw new ClassCastException();
    };
  const handler: ContentHandler = {
    startCalendar: record('calendar'),
    startProperty: record('property'),
    parameter: record('parameter'),
    propertyValue: record('value'),
    // The end of a property isn't recorded, so the expected lists have no entry for it.
    endProperty: () => {},
    startComponent: record('begin'),
    endComponent: record('end'),
    endCalendar: record('done'),
  };
  return { events, handler };
}

/**
 * If parsing throws, the events are lost with it. A test that needs both has to create the handler
 * itself.
 */
function parse(text: string): string[] {
  const { events, handler } = recordingHandler();
  CalendarParserFactory.instance.createParser().parse(text, handler);
  return events;
}

const inCalendar = (...lines: string[]) => ['BEGIN:VCALENDAR', ...lines, 'END:VCALENDAR'].join('\r\n');

describe('a parser', () => {
  // The text has empty lines and a space after "BEGIN:X-a". The END line without that space must
  // still match it.
  test('reports events in order, with any kind of line end', () => {
    const text = inCalendar(
      '',
      'BEGIN:VEVENT',
      '',
      'summary;LANGUAGE=de:Hi',
      'BEGIN:X-a ',
      'END:X-a',
      'END:VEVENT',
      'A:b',
    );
    const events = [
      ...['calendar', 'begin VEVENT', 'property summary', 'parameter LANGUAGE de', 'value Hi', 'begin X-a', 'end X-a'],
      ...['end VEVENT', 'property A', 'value b', 'done'],
    ];
    // The line end put before the calendar must be skipped, and the "rest" after END:VCALENDAR
    // must cause neither an event nor an error.
    for (const end of ['\r\n', '\n', '\r'])
      expect(parse(`\n${text.replaceAll('\r\n', end)}${end}rest`)).toEqual(events);
  });

  // A colon or semicolon separates parts unless it stands between two quotes, so GMT+05:30 is cut
  // at its first colon and the remainder "30:v" becomes the value. A backslash escapes nothing at
  // this level: the quote after "new\" closes the string. A quote that is never closed protects
  // nothing.
  test.each([
    ['a colon in quotes', 'X;A="x:y;z";B=1:v', ['parameter A "x:y;z"', 'parameter B 1', 'value v']],
    ['several quoted values', 'X;A="mailto:a","mailto:b":v', ['parameter A "mailto:a","mailto:b"', 'value v']],
    ['backslashes', 'X;A="C:\\new\\";B=\\n:\\n', ['parameter A "C:\\new\\"', 'parameter B \\n', 'value \\n']],
    ['a colon without quotes', 'X;TZID=GMT+05:30:v', ['parameter TZID GMT+05', 'value 30:v']],
    ['an unclosed quote', 'X;A=5":say hi', ['parameter A 5"', 'value say hi']],
    ['delimiters and tabs in the value', 'X:\ta:b;c=d"', ['value \ta:b;c=d"']],
    ['control characters', 'X:a\0\x07b\x0bc', ['value abc']],
  ])('reads a line with %s', (_, line, events) => {
    // The slice drops "calendar" and "property X" at the start and "done" at the end, which are
    // the same in each row.
    expect(parse(inCalendar(line)).slice(2, -1)).toEqual(events);
  });

  test('skips a line without a colon, and nothing else', () => {
    // The colon in the second line is inside quotes, so that line counts as having none. UID after
    // it must be read in full, which shows that skipping stops at the line end.
    expect(parse(inCalendar('SUMMARY', 'X;A="a:b"', 'UID:1'))).toEqual(['calendar', 'property UID', 'value 1', 'done']);
  });

  test.each([
    ['empty input', '', 1, 'Unexpected end of file'],
    ['lower case', 'begin:VCALENDAR', 1, 'Expected [BEGIN, begin], read [1]'],
    ['a web page', '\n<html>', 2, 'Expected [BEGIN, <html>], read [2]'],
    ['a vCard', 'BEGIN:VCARD', 1, 'Expected [VCALENDAR, VCARD], read [1]'],
    ['a truncated calendar', 'BEGIN:VCALENDAR\r\nUID:1\r\n', 3, 'Unexpected end of file'],
    ['a mismatched END', inCalendar('BEGIN:VEVENT', 'END:VTODO'), 3, 'Expected [VEVENT, VTODO], read [3]'],
    ['a missing END', inCalendar('BEGIN:VEVENT'), 3, 'Expected [VEVENT, VCALENDAR], read [3]'],
    ['a BEGIN without a name', inCalendar('BEGIN:'), 2, 'Expected [-3,10], read [2]'],
    ['a parameter without a value', inCalendar('X;A:'), 2, 'Expected [61,58], read [2]'],
    ['a value that the handler rejects', inCalendar('X:broken'), 2, '[X] IllegalStateException: no luck'],
    ['a parameter that the handler rejects', inCalendar('X;broken=1:'), 2, 'no luck'],
    ['a parameter of the wrong type', inCalendar('X;misfit=1:'), 2, 'Error parsing parameter'],
    ['a component that the handler rejects', inCalendar('BEGIN:broken'), 2, 'no luck'],
  ])('throws for %s', (_, text, lineNo, detail) => {
    // The expected message is built by the exception class from the detail and the line number, so
    // a wrong line fails the test too.
    expect(() => parse(text)).toThrow(new ParserException(detail, lineNo));
  });

  test('skips unwanted and unreadable properties if the handler asks for that', () => {
    const { events, handler } = recordingHandler();
    const lines = ['X;broken=1;B=2:v', 'Y:broken', 'Z:1'];
    const skippedLines: number[] = [];
    const unreadable = (_: unknown, lineNo: number) => skippedLines.push(lineNo);
    const parser = new DefaultCalendarParserFactory().createParser();
    parser.parse(inCalendar(...lines), Object.assign(handler, { unreadable, wants: (name: string) => name !== 'Z' }));
    expect(skippedLines).toEqual([2, 3]);
    expect(events).toEqual([
      ...['calendar', 'property X', 'parameter broken 1', 'parameter B 2', 'value v', 'property Y', 'value broken'],
      'done',
    ]);
  });
});

describe('a tokenizer', () => {
  // The tokenizer keeps just its current token, in fields that the next call overwrites, so each
  // is copied at once. Numbers give their value, words and quoted strings their text, and single
  // characters their code.
  const tokens = (tokenizer: StreamTokenizer) => {
    const found: unknown[] = [];
    while (tokenizer.nextToken() !== StreamTokenizer.TT_EOF) {
      const { ttype, sval, nval } = tokenizer;
      found.push(ttype === StreamTokenizer.TT_NUMBER ? nval : (sval ?? ttype));
    }
    return found;
  };

  test('splits words, numbers, quoted strings, single characters and comments', () => {
    // With the default syntax, a second point ends a number, so "-1.5.2" gives -1.5 and 0.2, while
    // a minus without digits is a character. In the quoted string, \101 is octal for 65, the
    // letter A. The quote before x is never closed and ends with its line. A slash starts a
    // comment up to the line end, which hides the z.
    const text = 'ab1 -1.5.2 - "a\\"b\\101\\n" \'x\ny=é // no\r\n/ no */ z';
    const [minus, equals] = [45, 61];
    expect(tokens(new StreamTokenizer(text))).toEqual(['ab1', -1.5, 0.2, minus, 'a"bA\n', 'x', 'y', equals, 'é']);
    // The line break inside the block comment gives no TT_EOL but is still counted, and \r\n
    // counts once. So there is a single TT_EOL, between "d" and "f", and the last line is number
    // 3.
    const tokenizer = new StreamTokenizer('A /* b\n c */ d // e\r\nF');
    tokenizer.slashStarComments(true);
    tokenizer.slashSlashComments(true);
    tokenizer.eolIsSignificant(true);
    tokenizer.lowerCaseMode(true);
    expect(tokens(tokenizer)).toEqual(['a', 'd', StreamTokenizer.TT_EOL, 'f']);
    expect(tokenizer.lineno()).toBe(3);
  });

  test('pushes a token back and describes it', () => {
    const tokenizer = new StreamTokenizer('word 12 "q" ;');
    // Pushing back before the first token has no effect: the description is NOTHING, and the first
    // token read afterwards is still "word".
    tokenizer.pushBack();
    const texts = [tokenizer.toString()];
    for (let i = 0; i < 5; i++) {
      tokenizer.nextToken();
      // The second nextToken must return the same token again. Otherwise each round would consume
      // two, and the five rounds wouldn't match the four tokens and the end.
      tokenizer.pushBack();
      tokenizer.nextToken();
      texts.push(tokenizer.toString());
    }
    expect(texts.map((text) => text.replace(', line 1', ''))).toEqual([
      ...['Token[NOTHING]', 'Token[word]', 'Token[n=12]', 'Token[q]', "Token[';']", 'Token[EOF]'],
    ]);
  });

  test('follows a custom syntax', () => {
    const tokenizer = new StreamTokenizer('a-b 1;"c');
    tokenizer.resetSyntax();
    tokenizer.wordChars(32, 255);
    // This has to follow wordChars, whose range from 32 to 255 includes 59, the semicolon. The
    // same range makes spaces, digits and quotes part of a word.
    tokenizer.ordinaryChar(59);
    expect(tokens(tokenizer)).toEqual(['a-b 1', 59, '"c']);
  });
});
