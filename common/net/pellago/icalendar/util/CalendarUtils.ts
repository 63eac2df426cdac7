import type { OVCalendar } from '#task/OVCalendar.ts';
import type { CalendarEvent } from '../data/CalendarEvent.ts';
import { CalendarParserFactory } from '../data/CalendarParserFactory.ts';
import { exceptionsOf, isWholeDay } from '../data/internal/eventRecord.ts';
import { FeedImporter } from '../data/internal/FeedImporter.ts';
import { unfold } from '../data/internal/unfold.ts';
import type { VEvent } from '../model/component/VEvent.ts';

/** Imports a subscribed calendar feed as a list of events. */
export class CalendarUtils {
  private constructor() {}

  /** Throws `ParserException` or `CalendarException` if the text isn't a calendar. */
  static parseStringToCalendar(str: string): CalendarEvent[] {
    const text = unfold(str);
    const parser = CalendarParserFactory.instance.createParser();
    const substitutes = new Map<string, string>();
    // Zones that are declared after the first event have to be collected in a pass of their own.
    const firstEvent = text.indexOf('BEGIN:VEVENT');
    if (firstEvent >= 0 && text.includes('BEGIN:VTIMEZONE', firstEvent)) {
      parser.parse(text, new FeedImporter(substitutes, true));
    }
    const importer = new FeedImporter(substitutes);
    parser.parse(text, importer);
    return importer.finishRecords();
  }

  /** Whether an event is all-day, judged by its start or, if it has none, by its end. */
  static isDiffOneDay(startDate: OVCalendar | null, endDate: OVCalendar | null): boolean {
    return isWholeDay(startDate ?? endDate);
  }

  /** The event's EXDATE values. */
  static parseEventExDates(ve: VEvent): OVCalendar[] {
    return exceptionsOf(ve);
  }
}
