import type { GregorianDate } from './base/GregorianDate.ts';
import { DatePart, roll } from './engine/DatePart.ts';

export class Quarter extends DatePart<GregorianDate> {
  static readonly typeName = 'net.ridi4z.Quarter';
  static readonly Q1 = new Quarter('Q1', 0);
  static readonly Q2 = new Quarter('Q2', 1);
  static readonly Q3 = new Quarter('Q3', 2);
  static readonly Q4 = new Quarter('Q4', 3);

  next(): Quarter {
    return this.roll(1);
  }

  previous(): Quarter {
    return this.roll(-1);
  }

  roll(quarters: number): Quarter {
    return roll(Quarter.values(), this, quarters);
  }

  test(context: GregorianDate): boolean {
    return Math.ceil(context.getMonth() / 3) === this.value;
  }
}
