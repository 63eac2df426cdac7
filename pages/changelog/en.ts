/*
 * Holds the English release notes, which document.ts serializes into the English page.
 */
import { labelled, type Release } from './Release.ts';

/**
 * `added('Calendar', 'See…')` gives the label "New", styled by "label-new", and the detail
 * "<b>Calendar</b><br>See…".
 */
const added = labelled('New');

/**
 * Releases and their items appear in array order. Titles and texts end up as HTML, so a literal
 * "<" or "&" must be written as an entity.
 */
export const releases: Release[] = [
  {
    date: '2026-12-26',
    list: [
      added(
        'Tasks and lists',
        'Keep tasks and notes in lists, with dates, priorities, tags, checklists and reminders.',
      ),
      added(
        'Repeating tasks',
        'Repeat by day, week, month or year, in the Gregorian calendar or one of nine others, including the Chinese lunar calendar.',
      ),
      added('Smart lists', 'Collect tasks from all your lists by date, tag, priority or keyword.'),
      added(
        'Calendar',
        'See a month of tasks beside the events of the calendars you subscribe to, with the dates of a second calendar if you like.',
      ),
      added('Countdowns', 'See how many days are left until each festival, and add one as a task.'),
      added('No account needed', 'Your tasks are stored on this computer and work offline.'),
    ],
  },
];
