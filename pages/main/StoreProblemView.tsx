/*
 * Replaces the interface with an explanation when the task file can't be opened or saved to. The
 * reason of the problem selects a title and advice, and the file's path appears if it is known.
 * The account menu stays available. Trying again reloads the page, except for `noFolder`, whose
 * advice is to start the program again.
 */
import type { StoreProblem } from '../../shell/messages.ts';
import { Icon } from './components/Icon.tsx';
import { defineTexts } from './locale.ts';
import { type AccountApi, AccountMenu } from './sidebar/AccountMenu.tsx';

/**
 * Apart from `tryAgain`, each key is a `reason` of `StoreProblem` and holds a pair: the title,
 * then the advice. A new reason needs a pair in both languages.
 */
const texts = defineTexts({
  en: {
    tryAgain: 'Try again',
    damaged: [
      'Your task file is damaged',
      'Lumari has left it untouched. Quit Lumari, then replace the whole folder that contains this file with a backup, or move the whole folder away to start with no tasks.',
    ],
    newer: [
      'Your task file comes from a newer version',
      'Lumari has left it untouched. Update Lumari to open your tasks.',
    ],
    unavailable: [
      'Your task file can’t be opened',
      'The disk may be full, or another program may be using the file. Nothing can be saved until it opens.',
    ],
    noFolder: ['Nothing can be saved', 'Lumari can’t use its data folder. Make it writable, then start Lumari again.'],
  },
  zh: {
    tryAgain: '重试',
    damaged: [
      '任务文件已损坏',
      '程序没有改动这个文件。请先退出程序，再用备份替换它所在的整个文件夹；也可以将整个文件夹移走，从头开始。',
    ],
    newer: ['任务文件来自较新的版本', '程序没有改动这个文件。请先升级程序，再打开你的任务。'],
    unavailable: ['无法打开任务文件', '磁盘可能已满，或文件正被其他程序使用。文件能够打开之前，无法保存任何内容。'],
    noFolder: ['无法保存任何内容', '程序无法使用数据文件夹。请确保它可以写入，然后重新启动程序。'],
  },
});

/** Takes the place of the whole interface when the task database can't be used. */
export function StoreProblemView({ problem, desktop }: { problem: StoreProblem; desktop: AccountApi }) {
  // The order matters here, as the pair is taken apart by position.
  const [title, advice] = texts()[problem.reason];
  return (
    <main class="store-problem">
      <div class="sidebar-top">
        <AccountMenu desktop={desktop} />
      </div>
      <div class="empty-state" role="alert">
        <Icon name="alert" />
        <h1>{title}</h1>
        <p>{advice}</p>
        {problem.file && <code>{problem.file}</code>}
        {problem.reason !== 'noFolder' && (
          <button type="button" class="button button-main" onClick={() => location.reload()}>
            {texts().tryAgain}
          </button>
        )}
      </div>
    </main>
  );
}
