import { operation } from '../utils/operation.ts';
import { allDayOperations } from './allDayDates.ts';
import { calendarOperations } from './calendar.ts';
import { downloadOperations } from './downloadFeed.ts';
import { feedOperations } from './feeds.ts';
import { listOperations } from './lists.ts';
import { preferenceOperations } from './preferences.ts';
import type { Store } from './Store.ts';
import { smartListOperations } from './smartLists.ts';
import { taskOperations } from './tasks.ts';

/** All store operations that the main page can call. The page's types are derived from this table. */
export const storeOperations = {
  openStore: operation([], (store: Store) => store.open()),
  ...listOperations,
  ...taskOperations,
  ...smartListOperations,
  ...allDayOperations,
  ...calendarOperations,
  ...feedOperations,
  ...downloadOperations,
  ...preferenceOperations,
};
