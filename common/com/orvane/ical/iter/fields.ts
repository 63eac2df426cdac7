import { dayOf } from '#core/gregorian.ts';
import type { DTBuilder } from '../util/DTBuilder.ts';
import { TimeUtils } from '../util/TimeUtils.ts';
import { Generator } from './Generator.ts';

/**
 * Describes one date field. Its values start at `first` in each period; the period of minutes, for example, is an hour.
 */
export interface Field {
  name: 'year' | 'month' | 'day' | 'hour' | 'minute' | 'second';
  first: 0 | 1;
  /** The length of one value: in seconds, except that the month field counts in months and the year field in years. */
  unit: number;
  /** `timeOf` returns the builder's position and `periodOf` the start of its period, on the same scale as `unit`. */
  timeOf(at: DTBuilder): number;
  periodOf(at: DTBuilder): number;
  length(at: DTBuilder): number;
}

const day = (at: DTBuilder) => dayOf(at.year, at.month, at.day) * 86_400;
const hour = (at: DTBuilder) => day(at) + at.hour * 3600;
const minute = (at: DTBuilder) => hour(at) + at.minute * 60;
const timeOf = (at: DTBuilder) => minute(at) + at.second;

export const YEAR: Field = {
  name: 'year',
  first: 0,
  unit: 1,
  timeOf: (at) => at.year,
  periodOf: () => 0,
  length: () => Number.POSITIVE_INFINITY,
};
export const MONTH: Field = {
  name: 'month',
  first: 1,
  unit: 1,
  timeOf: (at) => at.year * 12 + at.month - 1,
  periodOf: (at) => at.year * 12,
  length: () => 12,
};
export const DAY: Field = {
  name: 'day',
  first: 1,
  unit: 86_400,
  timeOf,
  periodOf: (at) => dayOf(at.year, at.month, 1) * 86_400,
  length: (at) => TimeUtils.monthLength(at.year, at.month),
};
export const HOUR: Field = { name: 'hour', first: 0, unit: 3600, timeOf, periodOf: day, length: () => 24 };
export const MINUTE: Field = { name: 'minute', first: 0, unit: 60, timeOf, periodOf: hour, length: () => 60 };
export const SECOND: Field = { name: 'second', first: 0, unit: 1, timeOf, periodOf: minute, length: () => 60 };

/**
 * Steps by a fixed amount across period boundaries: every fifth month goes from November to April. If the step is
 * shorter than the field's unit, each value that contains a step is generated once.
 * @internal
 */
export class SerialGenerator extends Generator {
  /** The position of the next unconsumed step. */
  private next: number;

  constructor(
    private readonly field: Field,
    private readonly step: number,
    start: DTBuilder,
  ) {
    super();
    this.next = field.timeOf(start);
  }

  generate(at: DTBuilder): boolean {
    const { field } = this;
    const period = field.periodOf(at);
    this.skipTo(period);
    const value = Math.floor((this.next - period) / field.unit);
    if (value >= field.length(at)) return false;
    at[field.name] = value + field.first;
    this.skipTo(period + (value + 1) * field.unit);
    return true;
  }

  private skipTo(time: number): void {
    if (this.next < time) this.next += this.step;
    if (this.next < time) this.next += Math.ceil((time - this.next) / this.step) * this.step;
  }
}

/**
 * Generates the values of a list in each period.
 * @internal
 */
export class ListGenerator extends Generator {
  private period: number;
  private values: readonly number[];
  private next: number;

  /** In the start's period, values below `from` are skipped. */
  constructor(
    private readonly field: Field,
    private readonly valuesIn: (at: DTBuilder) => readonly number[],
    start: DTBuilder,
    from = 0,
  ) {
    super();
    this.period = field.periodOf(start);
    this.values = valuesIn(start);
    this.next = this.values.filter((value) => value < from).length;
  }

  generate(at: DTBuilder): boolean {
    const period = this.field.periodOf(at);
    if (period !== this.period) {
      this.period = period;
      this.values = this.valuesIn(at);
      this.next = 0;
    }
    const value = this.values[this.next];
    if (value === undefined) return false;
    this.next++;
    at[this.field.name] = value;
    return true;
  }
}

/** Generates one value per period. If hour, minute and second all use this, the time of day is set only once. */
export class SingleValueGenerator extends ListGenerator {
  constructor(
    field: Field,
    readonly value: number,
    start: DTBuilder,
  ) {
    super(field, () => [value], start);
  }
}
