/*
 * Builds rules for the tests through the same row functions as the editor, so that no test has to
 * know how a rule is stored. Conditions made by any, all and none alternate with joins, rowsOf
 * puts them into rows, and ruleOf turns the rows into the stored string. Events get there
 * separately, as a feed.
 */
import {
  addCondition,
  type Condition,
  type Join,
  type Kind,
  type Logic,
  type Rows,
  rowsOfRule,
  ruleOfRows,
  setCondition,
  setJoin,
} from '../../../pages/main/smart-lists/rows.ts';
import type { FeedEvent } from '../../../shell/store/feeds.ts';
import type { TestStore } from './TestStore.ts';

/**
 * Conditions belong at even positions and joins at odd ones, as in the rows.
 */
export type Part = Condition | Join;

const conditionWith =
  (logic: Logic) =>
  (kind: Kind, ...values: string[]): Condition => ({ kind, logic, values });

export const any = conditionWith('OR');
export const all = conditionWith('AND');
export const none = conditionWith('NOT');

/** The editor with three conditions, filled in from the top. */
export const rowsOf = (...parts: Part[]): Rows =>
  parts.reduce(
    (rows, part, index) => (typeof part === 'string' ? setJoin(rows, index, part) : setCondition(rows, index, part)),
    addCondition(rowsOfRule()),
  );

/** The rule that the editor saves. */
export const ruleOf = (...parts: Part[]) => ruleOfRows(rowsOf(...parts)) as string;

/** Stores a feed with these events. */
export function addEvents(
  store: TestStore,
  events: (Partial<FeedEvent> & Pick<FeedEvent, 'start' | 'end'>)[],
  name = 'Family',
) {
  const timeZone = 'Asia/Shanghai';
  // An event's own fields win over these, so a null time zone stays null.
  const defaults = { title: '', content: '', location: '', timeZone, repeatRule: null, exceptions: [] };
  const copy = { name, digest: '', parsedInZone: timeZone };
  return store.call('addFeed', `http://127.0.0.1:1/${name}`, {
    ...copy,
    events: events.map((event) => ({ ...defaults, ...event })),
  });
}
