import { FilterData } from '../common/com/orvane/task/filter/filterInterface/data/FilterData.ts';
import { QueryFilterDataHelper } from '../common/com/orvane/task/filter/filterInterface/QueryFilterDataHelper.ts';
import { installHost } from '../pages/main/host/index.ts';
import { compare } from './measure.ts';

const DAY = 86_400_000;
const TODAY = Date.UTC(2024, 4, 15);
installHost({ timeZone: 'UTC', now: TODAY + DAY / 2, userId: '7' });

function makeItems(count: number): FilterData[] {
  return Array.from({ length: count }, (_, i) => {
    const start = i % 4 ? TODAY + ((i % 61) - 30) * DAY : null;
    const tags = i % 3 ? [`tag${i % 10}`, 'work'] : null;
    const texts = [`Buy ${i} bottles of milk`, i % 2 ? 'From the shop around the corner' : null] as const;
    const end = start && i % 5 === 0 ? start + DAY : null;
    return FilterData.createTask(
      `t${i}`,
      `p${i % 40}`,
      null,
      null,
      start,
      end,
      null,
      tags,
      `${i % 9}`,
      i % 6,
      ...texts,
    );
  });
}

const condition = (name: string, values: readonly (string | number)[], logic = 'or') =>
  JSON.stringify({ [logic]: values, conditionName: name, conditionType: 1 });
const lists = (...sids: string[]) =>
  `{"or":[${condition('list', sids)}],"conditionName":"listOrGroup","conditionType":1}`;
const all = (...conditions: string[]) => `{"and":[${conditions}],"type":0,"version":6}`;
const any = (...conditions: string[]) => `{"or":[${conditions}],"type":1,"version":6}`;

/** Twenty smart lists such as people have: five looks at dates, each alone and with something else. */
const rules = [['today'], ['thisweek', 'overdue'], ['nodue'], ['7days'], ['span(-3~3)']].flatMap((dates) => [
  all(condition('dueDate', dates)),
  all(lists('p1', 'p2', 'p3'), condition('dueDate', dates), condition('priority', [3, 5])),
  any(condition('dueDate', dates, 'not'), condition('tag', ['tag1', 'tag2'])),
  all(condition('keywords', ['milk corner']), condition('assignee', ['me']), condition('dueDate', dates)),
]);

/** What nobody could do without: looking once at each of the fields. */
function loop(items: readonly FilterData[]): number {
  let found = 0;
  for (const { startDate, dueDate, projectSid, priority, assignSid, tags, title } of items) {
    const isDated = startDate !== null && startDate < TODAY + DAY && (dueDate ?? startDate) >= TODAY;
    if (isDated) found++;
    if (projectSid === 'p1' && priority === 3) found++;
    if (assignSid === '7' || tags?.includes('tag1')) found++;
    if (title === null) found++;
  }
  return found;
}

for (const count of [50_000, 200_000]) {
  const items = makeItems(count);
  compare(
    `${rules.length} rules over ${count.toLocaleString('en')} items`,
    () => QueryFilterDataHelper.filterData(items, rules),
    'as many plain loops',
    () => rules.map(() => loop(items)),
  );
}
