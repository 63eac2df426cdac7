/*
 * Checks which messages Log passes to its sinks and in what format. Log keeps its switch and sinks
 * in static fields, so they are set up and restored around each test, while the sinks write to the
 * shared lines array.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { ToolsManager } from '#task/platform/ToolsManager.ts';
import { Log } from '#task/util/Log.ts';

let lines: string[];

beforeEach(() => {
  lines = [];
  // Each line starts with its sink and level, or '!' for the server, so one array records the
  // order across both sinks.
  Log.logArray = ['a', 'b'].map((sink) => ({
    log: (message, level) => lines.push(`${sink}${level} ${message}`),
    sendErrorToServer: (message) => lines.push(`${sink}! ${message}`),
  }));
});

afterEach(() => {
  Log.IS_LOG_ENABLED = false;
  Log.logArray = [];
});

test('errors are always logged, and sent to the server by each sink in turn', () => {
  Log.d('T', 'M');
  Log.i('T', 'M');
  Log.w('T', 'M', new Error('dropped'));
  Log.e('T', 'M', null, true);
  // The first three calls leave nothing, not even the warning with an error. The trailing space
  // remains when the error is null.
  expect(lines).toEqual(['a3 [T] M ', 'a! [T] M ', 'b3 [T] M ', 'b! [T] M ']);
});

test('an info line with an error is logged even when logging is off, and includes the causes', () => {
  const error = new Error('outer', { cause: new Error('inner') });
  Log.i('T', 'M', error);
  expect(lines[0]).toMatch(/^a1 tag:T msg:M e:Error: outer\n[\s\S]*\nCaused by: Error: inner\n/);
});

test('debug and info lines are logged when logging is on', () => {
  Log.IS_LOG_ENABLED = true;
  Log.d('T', 'M');
  Log.i('T', 'M');
  expect(lines.filter((line) => line.startsWith('a'))).toEqual(['a0 tag:T msg:M', 'a1 tag:T msg:M e:null']);
});

test('cost lines are buffered until they are cleared', () => {
  Log.logCost();
  Log.cost('T', '1');
  Log.cost('T', '2');
  // Logging does not empty the buffer, so only clearCostLog makes the next call silent. The first
  // call wrote nothing because the buffer was empty.
  Log.logCost();
  Log.clearCostLog();
  Log.logCost();
  expect(lines).toEqual(['a', 'b'].map((sink) => `${sink}3 tag:T  msg:1\ntag:T  msg:2\n`));
});

test('changes are formatted as lists of IDs', () => {
  const id = (item: { id: string }) => item.id;
  expect(Log.formatModifyWithDelete([{ id: 'p' }, { id: 'q' }], [], ['x'], id)).toBe('a2[p,q]u0[]d1[x]');
});

test('ToolsManager throws if no tools are installed', () => {
  // Clearing the tools here affects Companion.getInstance too, as both return the same object.
  ToolsManager.getInstance().tools = null;
  expect(() => ToolsManager.Companion.getInstance().getDefaultLocale()).toThrow(
    'The host has not installed its tools.',
  );
});
