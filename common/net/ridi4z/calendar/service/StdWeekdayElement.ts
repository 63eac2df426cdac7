/*
 * Ranks weekdays by their position in the given week model; numbering, integer printing and
 * comparison all use that rank.
 */
import type { ChronoDisplay } from '../../engine/ChronoDisplay.ts';
import type { ValueType } from '../../engine/ValueType.ts';
import { Weekday } from '../../Weekday.ts';
import type { Weekmodel } from '../../Weekmodel.ts';
import { daySteps } from './StdDateElement.ts';
import { StdEnumDateElement } from './StdEnumDateElement.ts';

/** The weekday of a calendar date, numbered from the first day of the calendar's week. */
export class StdWeekdayElement extends StdEnumDateElement<Weekday> {
  constructor(
    chronoType: ValueType<unknown>,
    readonly model: Weekmodel,
    name = 'DAY_OF_WEEK',
    symbol = 'E',
  ) {
    // The parent takes the first and last weekday of this list as minimum and maximum, so both
    // follow the model.
    super(name, chronoType, Weekday, symbol, daySteps(1), Weekday.values(model));
  }

  override numerical(value: Weekday): number {
    return value.getValue(this.model);
  }

  /**
   * In a week that starts on Sunday, Sunday (1) sorts before Saturday (7).
   */
  override compare(first: ChronoDisplay, second: ChronoDisplay): number {
    return Math.sign(this.numerical(first.get(this)) - this.numerical(second.get(this)));
  }
}
