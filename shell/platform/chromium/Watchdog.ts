import type { Session } from './Commands.ts';

/** A page that hasn't answered one ping by the time of the next counts as hung. */
const PING_INTERVAL_MS = 8000;

/** Detects a hung page by pinging it. Chromium's own detection is off while the command pipe is attached. */
export class Watchdog {
  /** True while the last ping is unanswered. */
  isWaiting = false;

  constructor(session: Session, onHang: () => void) {
    // An open `alert` or `confirm` blocks the page legitimately.
    let isDialogOpen = false;
    session.on('Page.javascriptDialogOpening', () => (isDialogOpen = true));
    session.on('Page.javascriptDialogClosed', () => (isDialogOpen = false));
    let hasCrashed = false;
    session.on('Inspector.targetCrashed', () => (hasCrashed = true));
    session.on('Inspector.targetReloadedAfterCrash', () => (hasCrashed = false));

    const timer = setInterval(() => {
      if (hasCrashed || isDialogOpen) return;
      if (this.isWaiting) return onHang();
      this.isWaiting = true;
      session.ping().then(() => (this.isWaiting = false));
    }, PING_INTERVAL_MS).unref();
    session.closed.then(() => clearInterval(timer));
  }
}
