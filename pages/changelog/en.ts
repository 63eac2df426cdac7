import { labelled, type Release } from './Release.ts';

const added = labelled('New');
const improved = labelled('Improved');

export const releases: Release[] = [
  {
    date: '2026-12-03',
    list: [
      added(
        'Use it without an account',
        'Start right away and keep everything on your computer. Sign in whenever you like.',
      ),
      added('Light and dark', 'Every window now follows the appearance of your system.'),
      improved('Start', 'The first window shows up noticeably sooner.'),
      improved('Reminders', 'A reminder stays on the screen until you dismiss it.'),
    ],
  },
  {
    date: '2026-11-12',
    list: [
      added(
        'Skip public holidays',
        'A repeating task can pass over official rest days:<br>• move on to the next working day<br>• or leave that date out',
      ),
      added('Working days only', 'Plan something for the third working day of every month.'),
      improved('Repeat dialog', 'The next five dates are shown while you choose.'),
      improved('Time zones', 'Tasks keep their local time when you travel.'),
    ],
  },
  {
    date: '2026-10-22',
    list: [
      added('Default rule of the matrix', 'Decide yourself which tasks land in which quarter.'),
      added('Notes in smart lists', 'Filter by kind to see tasks, notes or both.'),
      improved('Smart lists', 'Long rules open and save much faster.'),
      improved('Keyboard', 'Ctrl+W hides the main window; the tray icon brings it back.'),
    ],
  },
  {
    date: '2026-09-24',
    list: [
      added('Review by the forgetting curve', 'Learn something today and meet it again after 1, 2, 4, 7 and 15 days.'),
      added('Custom dates', 'Repeat a task on exactly the days that you pick.'),
      improved('Undo', 'Completing a repeating task by accident can be taken back.'),
      improved('Search', 'Matches in checklists are found as well.'),
    ],
  },
  {
    date: '2026-09-03',
    list: [
      added('Send logs with a ticket', 'One click adds what our support needs to help you.'),
      added('Download page', 'The update notice now leads straight to the right package.'),
      improved('Attachments', 'Large files upload in the background.'),
      improved('Sorting', 'Each list remembers its own order.'),
    ],
  },
  {
    date: '2026-08-13',
    list: [
      added('Hebrew calendar', 'Birthdays and memorial days can follow the Hebrew date.'),
      added('Islamic calendar', 'Choose between the civil, the tabular and the Umm al-Qura calendar.'),
      improved('Month view', 'The second calendar stands beside each day.'),
      improved('Printing', 'A printed week fits on one page.'),
    ],
  },
  {
    date: '2026-07-23',
    list: [
      added('Persian and Indian calendars', 'Show them in the month view and repeat tasks by them.'),
      added('Festival countdowns', 'Pick a festival and see how many days are left.'),
      improved('Countdowns', 'Days are counted at midnight of your own time zone.'),
      improved('Widgets', 'Colours follow the list that a countdown belongs to.'),
    ],
  },
  {
    date: '2026-07-02',
    list: [
      added('Subscribed calendars', 'Paste the address of a calendar feed and see its events beside your tasks.'),
      added('Feeds from other programs', 'Time zones with unusual names are understood.'),
      improved('Events', 'Changed single dates of a series show up where they belong.'),
      improved('Calendar colours', 'Every subscription can have its own.'),
    ],
  },
  {
    date: '2026-06-11',
    list: [
      added('Advanced smart lists', 'Combine conditions with “and”, “or” and “not”.'),
      added('Filter by assignee', 'See at a glance who works on what.'),
      improved('Filter by date', 'Ask for the next seven days, or for everything without a date.'),
      improved('Tags', 'A filter on a tag covers the tags below it.'),
    ],
  },
  {
    date: '2026-05-21',
    list: [
      added('Board view', 'Arrange the tasks of a list in columns and drag them along.'),
      added('Column limits', 'A column tells you when it holds more than you planned.'),
      improved('Dragging', 'Lists scroll while you drag a task to their edge.'),
      improved('Sections', 'Fold the sections that you don’t need today.'),
    ],
  },
  {
    date: '2026-04-30',
    list: [
      added('Won’t do', 'Close a task without counting it as completed.'),
      added('Completed by', 'Shared lists show who completed a task, and when.'),
      improved('Archive', 'Old lists open without a wait.'),
      improved('Trash', 'Restored tasks return to the list that they came from.'),
    ],
  },
  {
    date: '2026-04-09',
    list: [
      added('Permissions', 'Let others edit a list, comment in it or only read it.'),
      added('Mentions', 'Write @ and a name to tell somebody about a comment.'),
      improved('Comments', 'New ones appear without a reload.'),
      improved('Invitations', 'A link can be withdrawn at any time.'),
    ],
  },
  {
    date: '2026-03-19',
    list: [
      added('Lunar dates', 'Repeat a task by the Chinese calendar, leap months included.'),
      added('Solar terms', 'The 24 solar terms stand in the month view.'),
      improved('Yearly repeats', 'A task of 29 February comes back on that day, not a day later.'),
      improved('Week start', 'Repeats respect the first day of your week.'),
    ],
  },
  {
    date: '2026-02-26',
    list: [
      added('Habits', 'Check in once or several times a day and watch your streak grow.'),
      added('Habit reminders', 'Each habit can have several.'),
      improved('Statistics', 'Weeks and months can be compared.'),
      improved('Skipped days', 'A day off no longer breaks a streak.'),
    ],
  },
  {
    date: '2026-02-05',
    list: [
      added('Version history', 'See what changed in a note, word by word.'),
      added('Merged edits', 'Two people can write in one note: both changes are kept.'),
      improved('Editor', 'Pasted text keeps its lists and headings.'),
      improved('Word count', 'Select a passage to count only that.'),
    ],
  },
  {
    date: '2026-01-15',
    list: [
      added('Tray menu', 'Open or quit the program from the corner of your screen.'),
      added('Complete from the notification', 'On macOS, a task can be completed without opening the window.'),
      improved('Notifications', 'A newer reminder of a task replaces the older one.'),
      improved('Window', 'It opens where you left it.'),
    ],
  },
  {
    date: '2025-12-18',
    list: [
      added('Thirteen languages', 'Menus and messages speak yours, if your system does.'),
      added('Two-step verification', 'Confirm a sign-in with a code.'),
      improved('Sign-in', 'Errors say what to do next.'),
      improved('Long texts', 'Buttons grow with their words.'),
    ],
  },
  {
    date: '2025-11-27',
    list: [
      added('Task duration', 'Give a task a beginning and an end and see it as a block.'),
      improved('Day view', 'Overlapping tasks stand side by side.'),
      improved('All-day tasks', 'They no longer move when the clocks change.'),
    ],
  },
  {
    date: '2025-11-06',
    list: [
      added('Quick add', 'Write “tomorrow 9 am” and the date is set.'),
      improved('Checklists', 'Items can have reminders of their own.'),
      improved('Priorities', 'Change them with the number keys.'),
    ],
  },
  {
    date: '2025-10-16',
    list: [
      added('Orvane on Linux', 'Tasks, notes and your calendar, at home on your desktop.'),
      improved('Synchronisation', 'Changes made offline are sent as soon as you are back.'),
      improved('Backups', 'Export everything to a single file.'),
    ],
  },
];
