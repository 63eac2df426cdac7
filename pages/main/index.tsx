/*
 * Starts the main window: it sets the locale, connects the library, loads the workspace and
 * renders either the app or the store's problem. Loading, interface and clock all share the one
 * `workspace` created here. After a successful start, a single repeating tick drives zone changes,
 * the current day, retries of failed writes, reminders and feeds.
 */
import { render } from 'preact';
import { LogLevel } from '#task/index.ts';
import { Log } from '#task/util/index.ts';
import type { MainDesktopApi, StoreProblem } from '../../shell/messages.ts';
import { App } from './App.tsx';
import { ignoreRepeatedClicks } from './components/clicks.ts';
import {
  ignoreTypedPresses,
  keepFocusInside,
  moveCursorWithFocus,
  releaseClickedCheckboxes,
  undoOnlyInFocusedField,
} from './components/focus.ts';
import { followDay, moveAllDayDatesToCurrentZone } from './dates/clock.ts';
import { installHost } from './host/index.ts';
import { locale, setLocale } from './locale.ts';
import { Reminders } from './reminders/Reminders.ts';
import { StoreProblemView } from './StoreProblemView.tsx';
import { reportIfNotSaved } from './state/failures.ts';
import { WorkspaceContext } from './state/hooks.ts';
import { Workspace } from './state/Workspace.ts';
import { focusAddTask } from './tasks/AddTask.tsx';

declare const desktopApi: MainDesktopApi;

/** The clock is polled, because a long timeout would be late after the computer has slept. */
const CLOCK_INTERVAL_MS = 3000;
const RESIZE_PAUSE_MS = 300;

const workspace = new Workspace(desktopApi.call);
const systemZone = () => Intl.DateTimeFormat().resolvedOptions().timeZone;
/** The system's zone at the time when the all-day dates were last moved into it. */
let settledZone: string | undefined;

function installLibraryHost(): void {
  installHost({ userId: desktopApi.info.user.userId, locale: locale.formats, listsAndTags: workspace });
  // Nobody looks at this page's console, so warnings and errors go into the log files.
  Log.logArray.push({
    log(message, level) {
      if (level >= LogLevel.LOG_WARN) desktopApi.writeLog(level === LogLevel.LOG_WARN ? 'warn' : 'error', message);
    },
    sendErrorToServer() {},
  });
}

/** If the write fails, the next tick tries again. */
async function followSystemZone(): Promise<void> {
  // `settledZone` is undefined at first, so the first call always does the work, and later ticks
  // return early until the zone changes. The zone is read once, before the wait, so that a change
  // during the write still differs from `settledZone` and is handled by a later tick.
  const zone = systemZone();
  if (zone === settledZone) return;
  installLibraryHost();
  if (await reportIfNotSaved(workspace, moveAllDayDatesToCurrentZone(workspace))) settledZone = zone;
  workspace.invalidate();
}

function startClock(): void {
  const reminders = new Reminders(workspace, desktopApi);
  desktopApi.onNotifyComplete(() => void reminders.completeTheOneShowing());
  // The zone comes first because the reminder times of all-day dates depend on it. `setInterval`
  // doesn't wait for the promise, so a slow tick can overlap the next one; `showDue` then returns
  // at once if it is still busy.
  const tick = async () => {
    await followSystemZone();
    followDay(workspace);
    workspace.clockTicks.value++;
    await workspace.retryFailedWrites();
    await Promise.all([reminders.showDue(), workspace.feeds.refreshDue()]);
  };
  // Reminders that came due while the program was closed needn't wait for the first interval.
  void tick();
  setInterval(tick, CLOCK_INTERVAL_MS);
}

function rememberWindowSize(): void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  addEventListener('resize', () => {
    // Each event restarts the timer, so dragging an edge leads to one call: events at 0, 100 and
    // 200 ms send the size at about 500 ms.
    clearTimeout(timer);
    timer = setTimeout(
      () => desktopApi.call('rememberWindowSize', { width: outerWidth, height: outerHeight }),
      RESIZE_PAUSE_MS,
    );
  });
}

/** Resolves to null once the workspace has loaded. Never rejects. */
async function loadWorkspace(): Promise<StoreProblem | null> {
  try {
    const problem = await desktopApi.call('openStore');
    // Runs only if the store could be opened. A failed write of the dates doesn't count as a
    // loading problem, because the clock's first tick tries it again.
    if (!problem) await Promise.all([workspace.load(), followSystemZone()]);
    return problem;
  } catch (error) {
    Log.e('Workspace', `Loading failed: ${error}`);
    return { reason: 'unavailable', file: '' };
  }
}

async function start(root: HTMLElement): Promise<void> {
  const problem = await loadWorkspace();
  // Returns before the clock starts, so no reminders or retries run without a loaded store.
  if (problem) return render(<StoreProblemView problem={problem} desktop={desktopApi} />, root);
  render(
    <WorkspaceContext.Provider value={workspace}>
      <App desktop={desktopApi} />
    </WorkspaceContext.Provider>,
    root,
  );
  // Preact renders the first time synchronously, so the app's elements are already in the page
  // when these calls run.
  focusAddTask();
  keepFocusInside(root);
  moveCursorWithFocus(root);
  ignoreTypedPresses();
  releaseClickedCheckboxes(root);
  ignoreRepeatedClicks(root);
  undoOnlyInFocusedField(root);
  startClock();
}

// Has to come before `installLibraryHost`, which passes `locale.formats` on and would otherwise
// hand over the default, `en-US`.
setLocale(desktopApi.info.locale, desktopApi.info.dateLocale);
document.documentElement.lang = locale.language === 'zh' ? 'zh-CN' : 'en';
installLibraryHost();
rememberWindowSize();
void start(document.getElementById('root') as HTMLElement).finally(() =>
  document.getElementById('loading-view')?.remove(),
);
