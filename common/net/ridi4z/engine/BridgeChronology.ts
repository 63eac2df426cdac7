/*
 * Presents a type S from elsewhere as a chronology by converting it to and from T, which has a
 * chronology of its own. Values being created pass from the delegate through the converter to S,
 * and values being formatted go the other way. Calendar systems are wrapped in the same manner.
 */
import { IllegalArgumentException, UnsupportedOperationException } from '#core/errors.ts';
import type { CalendarEra } from './CalendarEra.ts';
import { CalendarSystem } from './CalendarSystem.ts';
import { Chronology } from './Chronology.ts';
import type { ChronoMerger } from './ChronoMerger.ts';
import type { Converter } from './Converter.ts';

/**
 * Adapts a chronology to a type from outside the library. It has no elements; it delegates and converts the results.
 */
export class BridgeChronology<S, T> extends Chronology<S> {
  constructor(
    private readonly converter: Converter<S, T>,
    private readonly delegate: Chronology<T>,
  ) {
    // A bridge can't wrap another bridge, so one conversion is enough to reach the type that the
    // delegate works with.
    if (delegate instanceof BridgeChronology) {
      throw new IllegalArgumentException('Target chronology not compatible with ChronoEntity.');
    }
    // The merger gets the parameters, not the fields, because the fields are not set until `super`
    // returns.
    super({
      chronoType: converter.getSourceType(),
      merger: bridgeMerger(converter, delegate),
      elements: new Map(),
      extensions: [],
    });
  }

  override hasCalendarSystem(): boolean {
    return this.delegate.hasCalendarSystem();
  }

  override getCalendarSystem(variant?: string): CalendarSystem<S> {
    return new CalendarSystemProxy(this.converter, this.delegate.getCalendarSystem(variant));
  }
}

function bridgeMerger<S, T>(converter: Converter<S, T>, delegate: Chronology<T>): ChronoMerger<S> {
  // Null is passed on as it is, so the converter is never called without a value.
  const convert = (value: T | null) => (value === null ? null : converter.from(value));
  return {
    fromClock: (source, attributes) => convert(delegate.fromClock(source, attributes)),
    // An entity that already is a T needs only conversion; anything else is left to the delegate
    // to interpret.
    fromEntity: (entity, attributes, lenient, preparsing) =>
      entity instanceof delegate.chronoType
        ? converter.from(entity as T)
        : convert(delegate.fromEntity(entity, attributes, lenient, preparsing)),
    preformat: (context, attributes) => delegate.preformat(converter.translate(context), attributes),
    preparser: () => delegate,
    getFormatPattern: () => {
      throw new UnsupportedOperationException('Localized format patterns are not available for foreign types.');
    },
    getDefaultStartOfDay: () => delegate.getDefaultStartOfDay(),
    getDefaultPivotYear: () => delegate.getDefaultPivotYear(),
  };
}

/**
 * Only dates are converted here. Day numbers, range limits and eras come unchanged from the
 * wrapped system, so its range applies to S as well.
 */
class CalendarSystemProxy<S, T> extends CalendarSystem<S> {
  constructor(
    private readonly converter: Converter<S, T>,
    private readonly system: CalendarSystem<T>,
  ) {
    super();
  }

  toDate(utcDays: number): S {
    return this.converter.from(this.system.toDate(utcDays));
  }

  toUtcDays(date: S): number {
    return this.system.toUtcDays(this.converter.translate(date));
  }

  getMinimumSinceUTC(): number {
    return this.system.getMinimumSinceUTC();
  }

  getMaximumSinceUTC(): number {
    return this.system.getMaximumSinceUTC();
  }

  override getEras(): readonly CalendarEra[] {
    return this.system.getEras();
  }
}
