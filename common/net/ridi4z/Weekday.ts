import { IllegalArgumentException } from '#core/errors.ts';
import type { GregorianDate } from './base/GregorianDate.ts';
import { GregorianMath } from './base/GregorianMath.ts';
import { CyclicPart } from './engine/DatePart.ts';
import type { Month } from './Month.ts';
import type { Weekmodel } from './Weekmodel.ts';

/** A day of the week, numbered from Monday. Pass a `Weekmodel` to number from another day. */
export class Weekday extends CyclicPart<GregorianDate> {
  static readonly typeName = 'net.ridi4z.Weekday';
  static readonly MONDAY = new Weekday('MONDAY', 0);
  static readonly TUESDAY = new Weekday('TUESDAY', 1);
  static readonly WEDNESDAY = new Weekday('WEDNESDAY', 2);
  static readonly THURSDAY = new Weekday('THURSDAY', 3);
  static readonly FRIDAY = new Weekday('FRIDAY', 4);
  static readonly SATURDAY = new Weekday('SATURDAY', 5);
  static readonly SUNDAY = new Weekday('SUNDAY', 6);

  static override values(): readonly Weekday[];
  /** Returns the weekdays starting with the model's first day of the week. */
  static override values(model: Weekmodel): readonly Weekday[];
  static override values(model?: Weekmodel): readonly Weekday[] {
    const days = super.values.call(Weekday) as readonly Weekday[];
    return model ? days.map((day) => day.roll(model.firstDayOfWeek.ordinal)) : days;
  }

  static override valueOf(key: number | string): Weekday;
  /** Day 1 is the model's first day of the week. */
  static override valueOf(dayOfWeek: number, model: Weekmodel): Weekday;
  static override valueOf(year: number, month: Month, dayOfMonth: number): Weekday;
  static override valueOf(key: number | string, context?: Weekmodel | Month, dayOfMonth?: number): Weekday {
    if (dayOfMonth !== undefined) {
      return Weekday.valueOf(GregorianMath.getDayOfWeek(Number(key), (context as Month).value, dayOfMonth));
    }
    if (context === undefined) return super.valueOf.call(Weekday, key) as Weekday;
    const day = Weekday.values(context as Weekmodel)[Number(key) - 1];
    if (!day) throw new IllegalArgumentException(`Weekday out of range: ${key}`);
    return day;
  }

  /** Returns 1 to 7, where 1 is the model's first day of the week. */
  getValue(model: Weekmodel): number {
    return ((7 + this.ordinal - model.firstDayOfWeek.ordinal) % 7) + 1;
  }

  test(context: GregorianDate): boolean {
    return GregorianMath.getDayOfWeek(context.getYear(), context.getMonth(), context.getDayOfMonth()) === this.value;
  }
}
