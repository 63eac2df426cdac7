/*
 * Holds the texts about lists in both languages and chooses the name under which a list is shown.
 * The type comes from `en` alone, so a key missing in `zh` is a compile error. Call `texts()` at
 * each use, because the language is looked up during that call.
 */
import type { List } from '../../../shell/messages.ts';
import { countOf, defineTexts } from '../locale.ts';

export const texts = defineTexts({
  en: {
    inbox: 'Inbox',
    lists: 'Lists',
    addList: 'Add list',
    renameList: 'Rename list',
    deleteList: 'Delete list',
    name: 'Name',
    add: 'Add',
    rename: 'Rename',
    deleteQuestion: (name: string) => `Delete “${name}”?`,
    deleteWarning: (count: number) =>
      count === 0
        ? 'The list is empty.'
        : `Its ${countOf(count, 'task')} will be deleted with it. This can’t be undone.`,
    emptyInbox: 'Nothing is waiting. Type whatever is on your mind above and press Enter.',
    emptyList: 'This list is empty. Type its first task above and press Enter.',
  },
  zh: {
    inbox: '收集箱',
    lists: '清单',
    addList: '添加清单',
    renameList: '重命名清单',
    deleteList: '删除清单',
    name: '名称',
    add: '添加',
    rename: '重命名',
    deleteQuestion: (name) => `删除“${name}”？`,
    // Chinese nouns have no plural, so the number is inserted without `countOf`.
    deleteWarning: (count) => (count === 0 ? '这个清单是空的。' : `其中的${count}个任务会一并删除，且无法恢复。`),
    emptyInbox: '没有待办事项。想到什么就写在上方，按回车键添加。',
    emptyList: '这个清单还是空的。在上方写下第一个任务，按回车键添加。',
  },
});

/**
 * The inbox is named in the current language, whatever name is stored for it.
 */
export const listName = (list: List): string => (list.isInbox ? texts().inbox : list.name);
