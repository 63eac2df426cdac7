import type { OVCalendar } from '#task/OVCalendar.ts';
import type { CalendarEvent } from '../data/CalendarEvent.ts';
import { CalendarParserFactory } from '../data/CalendarParserFactory.ts';
import { FeedReading } from '../data/FeedReading.ts';
import { exceptionsOf, isWholeDay } from '../data/internal/eventRecord.ts';
import { unfold } from '../data/internal/unfold.ts';
import type { VEvent } from '../model/component/VEvent.ts';

/** Turns the text of a subscribed calendar into the events to show. */
export class CalendarUtils {
  private constructor() {}

  /** A text that is no calendar fails with a `ParserException` or a `CalendarException`. */
  static parseStringToCalendar(str: string): CalendarEvent[] {
    const text = unfold(str);
    const parser = CalendarParserFactory.instance.createParser();
    const substitutes = new Map<string, string>();
    // Zones that are declared after the first event have to be collected in a pass of their own.
    const firstEvent = text.indexOf('BEGIN:VEVENT');
    if (firstEvent >= 0 && text.includes('BEGIN:VTIMEZONE', firstEvent)) {
      parser.parse(text, new FeedReading(substitutes, true));
    }
    const reading = new FeedReading(substitutes);
    parser.parse(text, reading);
    return reading.finishRecords();
  }

  /** Whether an event takes up whole days. Its end counts only where it has no start. */
  static isDiffOneDay(startDate: OVCalendar | null, endDate: OVCalendar | null): boolean {
    return isWholeDay(startDate ?? endDate);
  }

  /** The occurrences that the event leaves out. */
  static parseEventExDates(ve: VEvent): OVCalendar[] {
    return exceptionsOf(ve);
  }
}
