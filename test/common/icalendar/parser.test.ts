import { describe, expect, test } from 'vitest';
import { ClassCastException, IllegalStateException } from '#core/errors.ts';
import { CalendarParserFactory, DefaultCalendarParserFactory } from '#icalendar/data/CalendarParserFactory.ts';
import type { ContentHandler } from '#icalendar/data/ContentHandler.ts';
import { ParserException } from '#icalendar/data/ParserException.ts';
import { StreamTokenizer } from '#icalendar/util/StreamTokenizer.ts';

/** Notes what it is told; fails at whatever is called "broken". */
function listener() {
  const told: string[] = [];
  const note =
    (event: string) =>
    (text = '', value?: string) => {
      told.push([event, text, ...(value === undefined ? [] : [value])].join(' ').trim());
      if (text === 'broken') throw new IllegalStateException('no luck');
      if (text === 'misfit') throw new ClassCastException();
    };
  const handler: ContentHandler = {
    startCalendar: note('calendar'),
    startProperty: note('property'),
    parameter: note('parameter'),
    propertyValue: note('value'),
    endProperty: () => {},
    startComponent: note('begin'),
    endComponent: note('end'),
    endCalendar: note('done'),
  };
  return { told, handler };
}

function parse(text: string): string[] {
  const { told, handler } = listener();
  CalendarParserFactory.instance.createParser().parse(text, handler);
  return told;
}

const inCalendar = (...lines: string[]) => ['BEGIN:VCALENDAR', ...lines, 'END:VCALENDAR'].join('\r\n');

describe('a parser', () => {
  test('tells what it reads in its order, whatever ends the lines', () => {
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
    const told = [
      ...['calendar', 'begin VEVENT', 'property summary', 'parameter LANGUAGE de', 'value Hi', 'begin X-a', 'end X-a'],
      ...['end VEVENT', 'property A', 'value b', 'done'],
    ];
    for (const end of ['\r\n', '\n', '\r']) expect(parse(`\n${text.replaceAll('\r\n', end)}${end}rest`)).toEqual(told);
  });

  test.each([
    ['a colon in quotes', 'X;A="x:y;z";B=1:v', ['parameter A "x:y;z"', 'parameter B 1', 'value v']],
    ['several quoted texts', 'X;A="mailto:a","mailto:b":v', ['parameter A "mailto:a","mailto:b"', 'value v']],
    ['backslashes', 'X;A="C:\\new\\";B=\\n:\\n', ['parameter A "C:\\new\\"', 'parameter B \\n', 'value \\n']],
    ['a quotation mark alone', 'X;A=5":say hi', ['parameter A 5"', 'value say hi']],
    ['signs and tabs in the value', 'X:\ta:b;c=d"', ['value \ta:b;c=d"']],
    ['control characters', 'X:a\0\x07b\x0bc', ['value abc']],
  ])('reads a line with %s', (_, line, told) => {
    expect(parse(inCalendar(line)).slice(2, -1)).toEqual(told);
  });

  test('skips a line without a colon, and nothing else', () => {
    expect(parse(inCalendar('SUMMARY', 'X;A="a:b"', 'UID:1'))).toEqual(['calendar', 'property UID', 'value 1', 'done']);
  });

  test.each([
    ['nothing', '', 1, 'Unexpected end of file'],
    ['lower case', 'begin:VCALENDAR', 1, 'Expected [BEGIN, begin], read [1]'],
    ['a web page', '\n<html>', 2, 'Expected [BEGIN, <html>], read [2]'],
    ['an address book', 'BEGIN:VCARD', 1, 'Expected [VCALENDAR, VCARD], read [1]'],
    ['a calendar cut off', 'BEGIN:VCALENDAR\r\nUID:1\r\n', 3, 'Unexpected end of file'],
    ['another end', inCalendar('BEGIN:VEVENT', 'END:VTODO'), 3, 'Expected [VEVENT, VTODO], read [3]'],
    ['no end', inCalendar('BEGIN:VEVENT'), 3, 'Expected [VEVENT, VCALENDAR], read [3]'],
    ['no name', inCalendar('BEGIN:'), 2, 'Expected [-3,10], read [2]'],
    ['a parameter without a value', inCalendar('X;A:'), 2, 'Expected [61,58], read [2]'],
    ['a value that is refused', inCalendar('X:broken'), 2, '[X] IllegalStateException: no luck'],
    ['a parameter that is refused', inCalendar('X;broken=1:'), 2, 'no luck'],
    ['a parameter that does not fit', inCalendar('X;misfit=1:'), 2, 'Error parsing parameter'],
    ['a component that is refused', inCalendar('BEGIN:broken'), 2, 'no luck'],
  ])('fails at %s', (_, text, lineNo, detail) => {
    expect(() => parse(text)).toThrow(new ParserException(detail, lineNo));
  });

  test("passes over what its listener doesn't want or can't read, where that says so", () => {
    const { told, handler } = listener();
    const lines = ['X;broken=1;B=2:v', 'Y:broken', 'Z:1'];
    const lost: number[] = [];
    const unreadable = (_: unknown, lineNo: number) => lost.push(lineNo);
    const parser = new DefaultCalendarParserFactory().createParser();
    parser.parse(inCalendar(...lines), Object.assign(handler, { unreadable, wants: (name: string) => name !== 'Z' }));
    expect(lost).toEqual([2, 3]);
    expect(told).toEqual([
      ...['calendar', 'property X', 'parameter broken 1', 'parameter B 2', 'value v', 'property Y', 'value broken'],
      'done',
    ]);
  });
});

describe('a tokenizer', () => {
  const tokens = (tokenizer: StreamTokenizer) => {
    const found: unknown[] = [];
    while (tokenizer.nextToken() !== StreamTokenizer.TT_EOF) {
      const { ttype, sval, nval } = tokenizer;
      found.push(ttype === StreamTokenizer.TT_NUMBER ? nval : (sval ?? ttype));
    }
    return found;
  };

  test('cuts words, numbers, quoted texts, single characters and comments', () => {
    const text = 'ab1 -1.5.2 - "a\\"b\\101\\n" \'x\ny=é // no\r\n/ no */ z';
    const [minus, equals] = [45, 61];
    expect(tokens(new StreamTokenizer(text))).toEqual(['ab1', -1.5, 0.2, minus, 'a"bA\n', 'x', 'y', equals, 'é']);
    const tokenizer = new StreamTokenizer('A /* b\n c */ d // e\r\nF');
    tokenizer.slashStarComments(true);
    tokenizer.slashSlashComments(true);
    tokenizer.eolIsSignificant(true);
    tokenizer.lowerCaseMode(true);
    expect(tokens(tokenizer)).toEqual(['a', 'd', StreamTokenizer.TT_EOL, 'f']);
    expect(tokenizer.lineno()).toBe(3);
  });

  test('takes a token back, and describes it', () => {
    const tokenizer = new StreamTokenizer('word 12 "q" ;');
    tokenizer.pushBack();
    const texts = [tokenizer.toString()];
    for (let i = 0; i < 5; i++) {
      tokenizer.nextToken();
      tokenizer.pushBack();
      tokenizer.nextToken();
      texts.push(tokenizer.toString());
    }
    expect(texts.map((text) => text.replace(', line 1', ''))).toEqual([
      ...['Token[NOTHING]', 'Token[word]', 'Token[n=12]', 'Token[q]', "Token[';']", 'Token[EOF]'],
    ]);
  });

  test('goes by the syntax that it is given', () => {
    const tokenizer = new StreamTokenizer('a-b 1;"c');
    tokenizer.resetSyntax();
    tokenizer.wordChars(32, 255);
    tokenizer.ordinaryChar(59);
    expect(tokens(tokenizer)).toEqual(['a-b 1', 59, '"c']);
  });
});
