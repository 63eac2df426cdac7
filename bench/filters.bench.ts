/*
 * Times 20 filter rules over generated items against hand-written loops. `shapes` pairs each kind
 * of rule with a plain predicate. Every rule is made once per entry of `DATES`, while the
 * predicate tests for today whatever the date, so the baseline matches the number of passes and
 * not the items found. The host's clock and user are fixed, because the rules say `today` and
 * `me`.
 */
import { FilterData } from '../common/com/orvane/task/filter/filterInterface/data/FilterData.ts';
import { QueryFilterDataHelper } from '../common/com/orvane/task/filter/filterInterface/QueryFilterDataHelper.ts';
import { installHost } from '../pages/main/host/index.ts';
import { compare } from './measure.ts';

const DAY = 86_400_000;
const TODAY = Date.UTC(2024, 4, 15);
installHost({ timeZone: 'UTC', now: TODAY + DAY / 2, userId: '7' });

function makeItem(i: number): FilterData {
  // Every fourth item has no date. The others start from 30 days before to 30 days after today:
  // `i` = 30 gives today and `i` = 61 gives -30.
  const startDate = i % 4 ? TODAY + ((i % 61) - 30) * DAY : null;
  return Object.assign(new FilterData(), {
    projectSid: `p${i % 40}`,
    startDate,
    dueDate: startDate && i % 5 === 0 ? startDate + DAY : null,
    tags: i % 3 ? [`tag${i % 10}`, 'work'] : null,
    assignSid: `${i % 9}`,
    priority: i % 6,
    title: `Buy ${i} bottles of milk`,
    content: i % 2 ? 'From the shop around the corner' : null,
  });
}

/**
 * The logic word becomes the key: `condition('dueDate', ['today'])` gives
 * `{"or":["today"],"conditionName":"dueDate","conditionType":1}`.
 */
const condition = (name: string, values: readonly (string | number)[], logic = 'or') =>
  JSON.stringify({ [logic]: values, conditionName: name, conditionType: 1 });
const lists = (sids: readonly string[]) => `{"or":[${condition('list', sids)}],"conditionName":"listOrGroup"}`;
/**
 * The conditions are JSON texts already. Put into the template, the array joins them with commas,
 * which is what a JSON array needs.
 */
const all = (...conditions: string[]) => `{"and":[${conditions}],"type":0,"version":6}`;
const any = (...conditions: string[]) => `{"or":[${conditions}],"type":1,"version":6}`;

const DATES = ['today', '7days', 'overdue', 'nodue', 'span(-3~3)'];
/** Typical smart lists, each with a hand-written predicate that reads the same fields, as a baseline. */
const shapes: [(date: string) => string, (item: FilterData) => boolean][] = [
  [(date) => all(condition('dueDate', [date])), (item) => isToday(item)],
  [
    (date) => all(lists(['p1', 'p2', 'p3']), condition('dueDate', [date]), condition('priority', [3, 5])),
    (item) =>
      (item.projectSid === 'p1' || item.projectSid === 'p2' || item.projectSid === 'p3') &&
      isToday(item) &&
      (item.priority === 3 || item.priority === 5),
  ],
  [
    (date) => any(condition('dueDate', [date], 'not'), condition('tag', ['tag1', 'tag2'])),
    (item) => !isToday(item) || !!(item.tags?.includes('tag1') || item.tags?.includes('tag2')),
  ],
  [
    (date) => all(condition('keywords', ['corner']), condition('assignee', ['me']), condition('dueDate', [date])),
    (item) =>
      !!(item.title?.includes('corner') || item.content?.includes('corner')) && item.assignSid === '7' && isToday(item),
  ],
];

function isToday({ startDate, dueDate }: FilterData): boolean {
  // The span of the item must touch today: it starts before tomorrow, and its last day isn't
  // before today. An item from yesterday with today as its due date counts; without a due date it
  // doesn't.
  return startDate !== null && startDate < TODAY + DAY && (dueDate ?? startDate) >= TODAY;
}

const rules = shapes.flatMap(([toRule]) => DATES.map((date) => toRule(date)));
for (const count of [50_000, 200_000]) {
  const items = Array.from({ length: count }, (_, i) => makeItem(i));
  compare(
    `${rules.length} rules over ${count.toLocaleString('en')} items`,
    () => QueryFilterDataHelper.filterData(items, rules),
    'as many plain loops',
    () => shapes.map(([, isWanted]) => DATES.map(() => select(items, isWanted))),
  );
}

function select(items: readonly FilterData[], isWanted: (item: FilterData) => boolean): FilterData[] {
  const found: FilterData[] = [];
  for (const item of items) if (isWanted(item)) found.push(item);
  return found;
}
