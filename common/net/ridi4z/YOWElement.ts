import type { Int64 } from '#core/Int64.ts';
import { once } from '#core/once.ts';
import { AbstractDateElement } from './AbstractDateElement.ts';
import { GregorianMath } from './base/GregorianMath.ts';
import { addLong } from './base/longs.ts';
import { MathUtils } from './base/MathUtils.ts';
import type { ChronoEntity } from './engine/ChronoEntity.ts';
import { type ElementRule, elementRule, given } from './engine/ElementRule.ts';
import { type UnitRule, wholeUnits } from './engine/UnitRule.ts';
import { INTEGER } from './engine/ValueType.ts';
import { compareTimes } from './internal/date/CalendarUnitRule.ts';
import { weeksIn, weekYearOf } from './internal/date/isoWeeks.ts';
import { PlainDate } from './PlainDate.ts';
import { Weekmodel } from './Weekmodel.ts';

/** The ISO week-based year, which starts on the Monday of week 1, up to three days before or after 1 January. */
export class YOWElement extends AbstractDateElement<number> {
  private static readonly instance = once(
    () => new YOWElement('YEAR_OF_WEEKDATE', INTEGER, PlainDate.MIN_YEAR, PlainDate.MAX_YEAR, 'Y'),
  );

  static get INSTANCE(): YOWElement {
    return YOWElement.instance();
  }

  /** Setting the year preserves the week and weekday. Week 53 becomes week 52 in a year that has only 52. */
  static elementRule<T extends ChronoEntity<T>>(): ElementRule<T, number> {
    return elementRule<T, number>(
      {
        getValue: (context) => weekYearOf(context.get(PlainDate.CALENDAR_DATE).daysSinceUTC),
        getMinimum: () => PlainDate.MIN_YEAR,
        getMaximum: () => PlainDate.MAX_YEAR,
        withValue: (context, value) => {
          const year = given(value);
          GregorianMath.checkDate(year, 1, 1);
          return context.with(PlainDate.CALENDAR_DATE, inWeekYear(context.get(PlainDate.CALENDAR_DATE), year));
        },
      },
      Weekmodel.ISO.weekOfYear(),
    );
  }

  static unitRule<T extends ChronoEntity<T>>(): UnitRule<T> {
    return { addTo: addWeekYears, between: weekYearsBetween };
  }
}

function inWeekYear(date: PlainDate, year: number): PlainDate {
  return PlainDate.of(year, Math.min(date.weekOfYear, weeksIn(year)), date.dayOfWeek);
}

function addWeekYears<T extends ChronoEntity<T>>(entity: T, amount: Int64): T {
  const date = entity.get(PlainDate.CALENDAR_DATE);
  const year = MathUtils.safeCast(addLong(weekYearOf(date.daysSinceUTC), amount));
  return entity.with(PlainDate.CALENDAR_DATE, inWeekYear(date, year));
}

/** A year is complete once the end reaches the start's week, weekday and (for timestamps) time of day. */
function weekYearsBetween<T extends ChronoEntity<T>>(start: T, end: T): number {
  const [from, to] = [start.get(PlainDate.CALENDAR_DATE), end.get(PlainDate.CALENDAR_DATE)];
  const weekdays = from.dayOfWeek.compareTo(to.dayOfWeek);
  const excess = from.weekOfYear - to.weekOfYear || weekdays || compareTimes(start, end);
  return wholeUnits(weekYearOf(to.daysSinceUTC) - weekYearOf(from.daysSinceUTC), excess);
}
