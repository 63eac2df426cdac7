import { required } from '#core/required.ts';
import type { Function } from './custom/Function.ts';
import type { ChronoElement } from './engine/ChronoElement.ts';
import { type AnyEntity, ChronoOperator } from './engine/ChronoOperator.ts';
import type { Moment } from './Moment.ts';
import { Timezone } from './tz/Timezone.ts';
import type { TZID } from './tz/TZID.ts';
import { ZonalOffset } from './tz/ZonalOffset.ts';

/** An operator that changes one element, used as `date.with(operator)`. It works on any type that has the element. */
export class ElementOperator extends ChronoOperator<AnyEntity> {
  static readonly OP_NEW_VALUE = -1;
  static readonly OP_MINIMIZE = 0;
  static readonly OP_MAXIMIZE = 1;
  static readonly OP_DECREMENT = 2;
  static readonly OP_INCREMENT = 3;
  static readonly OP_FLOOR = 4;
  static readonly OP_CEILING = 5;
  static readonly OP_LENIENT = 6;
  static readonly OP_WIM = 7;
  static readonly OP_NAV_NEXT = 9;
  static readonly OP_NAV_PREVIOUS = 10;
  static readonly OP_NAV_NEXT_OR_SAME = 11;
  static readonly OP_NAV_PREVIOUS_OR_SAME = 12;
  static readonly OP_ROUND_FULL_HOUR = 13;
  static readonly OP_ROUND_FULL_MINUTE = 14;
  static readonly OP_NEXT_FULL_HOUR = 15;
  static readonly OP_NEXT_FULL_MINUTE = 16;

  constructor(
    readonly element: ChronoElement<unknown>,
    /** One of the `OP_` codes. `Moment` uses it to decide how to treat leap seconds. */
    readonly type: number,
    change: Function<AnyEntity, AnyEntity>,
    /** The value to set, for `OP_NEW_VALUE` and `OP_LENIENT`. */
    readonly value: unknown = null,
  ) {
    super((entity) => change.apply(entity));
  }

  /** Returns the equivalent operator for a `PlainTimestamp`. Element operators already work on timestamps. */
  onTimestamp(): ChronoOperator<AnyEntity> {
    return this;
  }

  /** Returns an operator for instants, which applies this change to the local time in a zone. */
  in(tz: Timezone): ChronoOperator<Moment> {
    required(tz, 'Missing timezone.');
    return new ChronoOperator((moment) => moment.adjust(this, tz));
  }

  inTimezone(tzid: TZID | string): ChronoOperator<Moment> {
    return this.in(Timezone.of(tzid));
  }

  /** Like `in`, with the system zone. */
  inStdTimezone(): ChronoOperator<Moment> {
    return this.in(Timezone.ofSystem());
  }

  at(offset: ZonalOffset): ChronoOperator<Moment> {
    return this.inTimezone(offset);
  }

  atUTC(): ChronoOperator<Moment> {
    return this.at(ZonalOffset.UTC);
  }
}
