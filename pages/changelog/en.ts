import { labelled, type Release } from './Release.ts';

const added = labelled('New');
const improved = labelled('Improved');

export const releases: Release[] = [
  {
    date: '2026-12-03',
    list: [
      added('Use it without an account', 'Start right away. The next start goes straight to the main window.'),
      added('Light and dark', 'Every window follows the appearance of your system.'),
      improved('Start', 'The first window shows up noticeably sooner.'),
      improved('Sign-in page', 'Its texts no longer change their letters while it opens.'),
    ],
  },
  {
    date: '2026-11-12',
    list: [
      added('Today’s date', 'The main window shows the day in words, in more than thirty languages.'),
      added('Past midnight', 'The date moves on with the day, also after your computer has slept.'),
      added('Way to the sign-in page', 'Whoever began without an account gets there from the main window.'),
      improved('Stand-in picture', 'The picture of somebody who has none suits light and dark windows.'),
    ],
  },
  {
    date: '2026-10-22',
    list: [
      added('Tray icon', 'Where your desktop has a tray, a click there brings the window back.'),
      added('Tray menu', 'Open or quit the program from the corner of your screen.'),
      improved('Close control', 'It hides the main window where there is a tray, and closes it where there is none.'),
      improved('Place of windows', 'They open in the middle of the main screen, and never larger than that.'),
    ],
  },
  {
    date: '2026-09-24',
    list: [
      added('Ctrl+W', 'It hides the main window and closes the smaller ones.'),
      added('Ctrl+Q', 'It ends the program from any of its windows.'),
      added('Zoom', 'Ctrl with plus or minus changes the size of everything in a window, and Ctrl+0 brings it back.'),
      improved('Other alphabets', 'On keyboards without Latin letters, a shortcut goes by the place of its key.'),
    ],
  },
  {
    date: '2026-09-03',
    list: [
      added('Text menu', 'A right click in a field offers to cut, copy and paste.'),
      added('Copy from any page', 'Select a text and copy it with a right click.'),
      improved('Text menu by keyboard', 'Choose with the arrow keys and Enter, or close it with Escape.'),
      improved('Look of the text menu', 'It is light or dark, as your system is.'),
    ],
  },
  {
    date: '2026-08-13',
    list: [
      added('Links', 'Pages on the web open in your own browser.'),
      added('Middle click', 'It opens a link in your browser as well, and the window stays where it is.'),
      improved('Dropped files', 'A file that misses its place no longer replaces the page.'),
      improved('Browser shortcuts', 'Keys that would open tabs or browser windows no longer do so.'),
    ],
  },
  {
    date: '2026-07-23',
    list: [
      added('One program', 'A second start brings the open window to the front.'),
      added('Help with a page that hangs', 'A notice offers to load the main page again, or to wait.'),
      added('Help after a crash of a page', 'A notice offers to load the main page again, or to close the program.'),
      improved('Start after a crash', 'The program opens again without anything to clean up first.'),
    ],
  },
  {
    date: '2026-07-02',
    list: [
      added('Private data folder', 'On your computer, only your own user account can read it.'),
      added('Word about a folder that can’t be used', 'The program says when it keeps nothing of a run.'),
      improved('Damaged settings', 'They no longer keep the program from starting.'),
      improved('Failed starts', 'The program says what went wrong, and the next start can try again.'),
    ],
  },
  {
    date: '2026-06-11',
    list: [
      added('Log files', 'Each day has its own, and the last seven of each kind remain.'),
      added('Codes stay out of the logs', 'What an address carries behind its “?” is hidden there.'),
      improved('Errors of the main window', 'They are written into the logs, too.'),
      improved('Full disk', 'The program goes on when its logs can’t be written.'),
    ],
  },
  {
    date: '2026-05-21',
    list: [
      added('Apart from your browser', 'The program has a browser profile of its own and leaves yours alone.'),
      improved('First start', 'No browser tips and no questions about your default browser.'),
      improved('Key ring', 'A start doesn’t ask for the password of your key ring.'),
      improved('Quiet windows', 'They don’t offer to save passwords or to translate pages.'),
    ],
  },
  {
    date: '2026-04-30',
    list: [
      added('Thirteen languages', 'The main window and the tray menu speak yours, if it is one of them.'),
      added('Sign-in page in two languages', 'It speaks Chinese and English.'),
      improved('Choice of the language', 'It follows the settings of your desktop.'),
      improved('First letter', 'The date begins with a capital in languages that write their weekdays small.'),
    ],
  },
  {
    date: '2026-04-09',
    list: [
      added('Letters of its own', 'The program brings its Latin, Greek and Cyrillic letters along.'),
      improved('Large letters', 'Notices stay readable when you zoom in.'),
      improved('Long labels', 'The buttons of a notice move to a second line when they need the room.'),
      improved('Less motion', 'The dots of the loading picture rest if your system asks for that.'),
    ],
  },
  {
    date: '2026-03-19',
    list: [
      added('New picture', 'Dawn over a list: you find it on every window.'),
      improved('Task bar', 'The picture is sharp there and in window switchers.'),
      improved('Scroll bars', 'They have the colours of the page.'),
      improved('One look', 'All windows share their colours, letters and buttons.'),
    ],
  },
  {
    date: '2026-02-26',
    list: [
      added('Release notes', '“What’s new” in the main window leads to this page.'),
      added('Notes in Chinese', 'They open in Chinese on a Chinese system, and in English on any other.'),
      improved('Without a network', 'The notes lie on your computer and open offline as well.'),
      improved('Narrow windows', 'The notes fit them, too.'),
    ],
  },
  {
    date: '2026-02-05',
    list: [
      added('Look at your password', 'Show it while you type, and hide it again.'),
      added('Help in the fields', 'A field of the sign-in page says what is wrong with it.'),
      improved('First things first', 'The cursor goes to the first field that needs you.'),
      improved('Screen readers', 'They hear what is wrong with a field.'),
    ],
  },
  {
    date: '2026-01-15',
    list: [
      added('Plain words', 'While there is no server to sign in to, the sign-in page says so.'),
      added('Another way', '“Try another way” leads on without an account.'),
      improved('Passing pointer', 'It no longer opens the list of other ways.'),
      improved('Escape', 'It closes the list of other ways.'),
    ],
  },
  {
    date: '2025-12-18',
    list: [
      added('Terms', 'The sign-up page asks for your consent first.'),
      added('New passwords', 'The sign-up page asks for at least eight characters.'),
      improved('Edges of fields', 'They are easier to see.'),
      improved('Small windows', 'The sign-in page fits them without cutting off a label.'),
    ],
  },
  {
    date: '2025-11-27',
    list: [
      added('Your choice of browser', 'CHROMIUM_PATH names the Chromium that the program uses.'),
      added('Missing browser', 'Without Chromium, the program says in the terminal what it needs.'),
      improved('Ctrl+C', 'In the terminal that started the program, it ends it in good order.'),
    ],
  },
  {
    date: '2025-11-06',
    list: [
      added('Full screen', 'F11 fills the screen with a window, and brings it back.'),
      added('A look inside', 'Ctrl+Shift+I opens the developer tools of a window.'),
      improved('Notices', 'The suggested answer waits for Enter.'),
    ],
  },
  {
    date: '2025-10-16',
    list: [
      added('Orvane on Linux', 'A window of its own on your desktop.'),
      added(
        'Main window',
        'It shows whether you are signed in and what day it is. Lists and the calendar are still to come.',
      ),
      improved('Size of the main window', 'Make it as small as you like, down to 480 by 480.'),
    ],
  },
];
