import { IllegalArgumentException } from '#core/errors.ts';
import type { GregorianDate } from './base/GregorianDate.ts';
import { GregorianMath } from './base/GregorianMath.ts';
import { CyclicPart } from './engine/DatePart.ts';
import type { Month } from './Month.ts';
import type { Weekmodel } from './Weekmodel.ts';

/** A day of the week, counted from Monday; a `Weekmodel` counts from any other day. */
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
  /** In the order of the model's week. */
  static override values(model: Weekmodel): readonly Weekday[];
  static override values(model?: Weekmodel): readonly Weekday[] {
    const days = super.values.call(Weekday) as readonly Weekday[];
    return model ? days.map((day) => day.roll(model.firstDayOfWeek.ordinal)) : days;
  }

  static override valueOf(key: number | string): Weekday;
  /** The number counts from the first day of the model's week. */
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

  /** 1 for the first day of the model's week. */
  getValue(model: Weekmodel): number {
    return ((7 + this.ordinal - model.firstDayOfWeek.ordinal) % 7) + 1;
  }

  test(context: GregorianDate): boolean {
    return GregorianMath.getDayOfWeek(context.getYear(), context.getMonth(), context.getDayOfMonth()) === this.value;
  }
}
