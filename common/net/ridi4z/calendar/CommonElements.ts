import { IllegalArgumentException, NotImplementedError } from '#core/errors.ts';
import { required } from '#core/required.ts';
import { type ChronoElement, NO_SYMBOL } from '../engine/ChronoElement.ts';
import type { ChronoEntity } from '../engine/ChronoEntity.ts';
import type { ChronoExtension } from '../engine/ChronoExtension.ts';
import type { Chronology } from '../engine/Chronology.ts';
import type { ElementRule } from '../engine/ElementRule.ts';
import { EpochDays } from '../engine/EpochDays.ts';
import { INTEGER, simpleName, type ValueType } from '../engine/ValueType.ts';
import type { AnyDate } from '../GeneralTimestamp.ts';
import { type Period, weekdayRule, weekRule } from '../internal/date/weekRules.ts';
import type { Weekday } from '../Weekday.ts';
import type { Weekmodel } from '../Weekmodel.ts';
import { calendarDays } from './internal/calendarDays.ts';
import { RelatedGregorianYearElement } from './RelatedGregorianYearElement.ts';
import { daySteps } from './service/StdDateElement.ts';
import { StdIntegerDateElement } from './service/StdIntegerDateElement.ts';
import { StdWeekdayElement } from './service/StdWeekdayElement.ts';

type DayElement = 'DAY_OF_YEAR' | 'DAY_OF_MONTH';

/** The weekday element of a week model. Setting it moves a date within the model's week. */
class DayOfWeekElement extends StdWeekdayElement {
  constructor(chronoType: ValueType<unknown>, model: Weekmodel) {
    super(chronoType, model, 'LOCAL_DAY_OF_WEEK', 'e');
  }

  override derive<T extends ChronoEntity<T>>(chronology: Chronology<T>): ElementRule<T, Weekday> | null {
    if (chronology.chronoType !== this.chronoType) return null;
    return weekdayRule(this.model, calendarDays<never>(), 'Missing weekday.');
  }

  protected override doEquals(other: this): boolean {
    return super.doEquals(other) && other.model.equals(this.model);
  }
}

/** The week of a calendar's month or year. It is lenient: setting any number moves the date by whole weeks. */
class CalendarWeekElement extends StdIntegerDateElement {
  private readonly dayElement: ChronoElement<number>;

  constructor(
    name: string,
    chronology: Chronology<unknown>,
    private readonly model: Weekmodel,
    day: DayElement,
    private readonly bounded: boolean,
    symbol: string,
  ) {
    super(name, chronology.chronoType, 1, day === 'DAY_OF_YEAR' ? 52 : 5, symbol, daySteps(7));
    required(model, 'Missing week model.');
    const found = chronology.findElement(day);
    if (found?.getType() !== INTEGER) {
      const type = simpleName(chronology.chronoType);
      throw new IllegalArgumentException(`Cannot derive a rule for given chronology: ${type}`);
    }
    this.dayElement = found as ChronoElement<number>;
  }

  override isLenient(): boolean {
    return true;
  }

  override derive<T extends ChronoEntity<T>>(chronology: Chronology<T>): ElementRule<T, number> | null {
    if (chronology.chronoType !== this.chronoType) return null;
    return weekRule<never>({
      model: this.model,
      bounded: this.bounded,
      access: calendarDays(),
      periodAt: (context, day) => this.periodAround(context, day),
      child: () => {
        throw new NotImplementedError();
      },
    });
  }

  protected override doEquals(other: this): boolean {
    return super.doEquals(other) && other.model.equals(this.model);
  }

  private periodAround<T extends AnyDate<T>>(context: T, day: number): Period {
    const date = context.with(EpochDays.UTC, day);
    return { start: day - date.get(this.dayElement) + 1, length: date.getMaximum(this.dayElement) };
  }
}

/** Gives parsers a calendar's day elements and week model. It leaves the parsed values unchanged. */
class Weekengine implements ChronoExtension {
  constructor(
    private readonly chronoType: ValueType<unknown>,
    readonly dayOfMonth: ChronoElement<number>,
    readonly dayOfYear: ChronoElement<number>,
    readonly model: Weekmodel,
  ) {}

  accept(chronoType: ValueType<unknown>): boolean {
    return chronoType === this.chronoType;
  }

  resolve<T>(entity: ChronoEntity<T>): ChronoEntity<T> {
    return entity;
  }
}

/** The elements shared by all non-ISO calendars. The week elements supply their own rules and need no registration. */
export class CommonElements {
  static readonly Weekengine = Weekengine;

  private constructor() {}

  static get RELATED_GREGORIAN_YEAR(): RelatedGregorianYearElement {
    return RelatedGregorianYearElement.SINGLETON;
  }

  static localDayOfWeek(chronology: Chronology<unknown>, model: Weekmodel): StdWeekdayElement {
    return new DayOfWeekElement(chronology.chronoType, required(model, 'Missing week model.'));
  }

  /** Days near the turn of the year can count toward the last or first week of the neighbouring year. */
  static weekOfYear(chronology: Chronology<unknown>, model: Weekmodel): StdIntegerDateElement {
    return new CalendarWeekElement('WEEK_OF_YEAR', chronology, model, 'DAY_OF_YEAR', false, 'w');
  }

  static weekOfMonth(chronology: Chronology<unknown>, model: Weekmodel): StdIntegerDateElement {
    return new CalendarWeekElement('WEEK_OF_MONTH', chronology, model, 'DAY_OF_MONTH', false, 'W');
  }

  /** Like `weekOfYear`, but weeks never count toward another year: days before week 1 are in week 0. */
  static boundedWeekOfYear(chronology: Chronology<unknown>, model: Weekmodel): StdIntegerDateElement {
    return new CalendarWeekElement('BOUNDED_WEEK_OF_YEAR', chronology, model, 'DAY_OF_YEAR', true, NO_SYMBOL);
  }

  static boundedWeekOfMonth(chronology: Chronology<unknown>, model: Weekmodel): StdIntegerDateElement {
    return new CalendarWeekElement('BOUNDED_WEEK_OF_MONTH', chronology, model, 'DAY_OF_MONTH', true, NO_SYMBOL);
  }
}
