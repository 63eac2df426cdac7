/*
 * Defines how an `Moment` is read, changed and stepped by its elements and units. The axis ties
 * the rules below to the elements, and `TimeUnit` arithmetic runs on the POSIX scale, where leap
 * seconds do not exist. Code that has to keep or reach a leap second uses the UTC scale or `SI`
 * units instead, so the choice of scale in each rule matters.
 */
import { IllegalArgumentException } from '#core/errors.ts';
import { add, type Int64, multiply, truncDiv } from '#core/Int64.ts';
import { once } from '#core/once.ts';
import { advance, elapsed } from '../../base/readings.ts';
import { TimeUnit } from '../../custom/TimeUnit.ts';
import { ChronoOperator } from '../../engine/ChronoOperator.ts';
import { ElementEnumeration } from '../../engine/ElementEnumeration.ts';
import { type ElementRule, elementRule, given } from '../../engine/ElementRule.ts';
import { TimeAxis } from '../../engine/TimeAxis.ts';
import type { TimeLine } from '../../engine/TimeLine.ts';
import type { UnitRule } from '../../engine/UnitRule.ts';
import { INTEGER, LONG, type ValueType } from '../../engine/ValueType.ts';
import { Moment } from '../../Moment.ts';
import { PrecisionElement } from '../../PrecisionElement.ts';
import { SI } from '../../SI.ts';
import { LeapSeconds } from '../../scale/LeapSeconds.ts';
import { TimeScale } from '../../scale/TimeScale.ts';
import { momentMerger } from './momentMerger.ts';

/** The element for the seconds or the nanoseconds of an instant. */
class MomentElement<V extends Int64> extends ElementEnumeration<V> {
  constructor(
    name: string,
    ordinal: number,
    private readonly type: ValueType<V>,
    private readonly minimum: V,
    private readonly maximum: V,
  ) {
    super(name, ordinal);
  }

  getType(): ValueType<V> {
    return this.type;
  }

  getDefaultMinimum(): V {
    return this.minimum;
  }

  getDefaultMaximum(): V {
    return this.maximum;
  }
}

/** The elements, axis and operators of `Moment`, created on first use. */
export const momentChronology = once(() => {
  // These constants are read when the function first runs, so `Moment.MIN` and `Moment.MAX` must
  // be initialized before the first call.
  const [first, last] = [Moment.MIN.exactPosixTime, Moment.MAX.exactPosixTime];
  const POSIX_TIME = new MomentElement('POSIX_TIME', 0, LONG, first, last);
  const FRACTION = new MomentElement('FRACTION', 1, INTEGER, 0, 999_999_999);
  const PRECISION = PrecisionElement.TIME_PRECISION;
  const posixTimeRule: ElementRule<Moment, Int64> = elementRule(
    {
      getValue: (moment) => moment.exactPosixTime,
      getMinimum: () => first,
      getMaximum: () => last,
      // Replaces the seconds and keeps the nanosecond. The value is on the POSIX scale, so it
      // cannot denote a leap second.
      withValue: ({ nanosecond }, value) =>
        Moment.of(given(value, 'Missing elapsed seconds.'), nanosecond, TimeScale.POSIX),
    },
    FRACTION,
  );
  const builder = TimeAxis.Builder.setUp(Moment, momentMerger, Moment.MIN, Moment.MAX).withTimeLine(timeLine);
  for (const unit of TimeUnit.values()) builder.appendUnit(unit, unitRule(unit), unit.getLength(), TimeUnit.values());
  const axis = builder
    .appendElement(POSIX_TIME, posixTimeRule, TimeUnit.SECONDS)
    .appendElement(FRACTION, fractionRule, TimeUnit.NANOSECONDS)
    .appendElement(PRECISION, precisionRule)
    .build();
  return { POSIX_TIME, FRACTION, PRECISION, NEXT_LS: new ChronoOperator(nextLeapSecond), axis };
});

/** The rule of the nanosecond of the second. Setting it preserves a leap second. */
const fractionRule: ElementRule<Moment, number> = elementRule({
  getValue: (moment) => moment.nanosecond,
  getMinimum: () => 0,
  getMaximum: () => 999_999_999,
  withValue: (moment, value) =>
    Moment.of(moment.elapsedTimeUTC, given(value, 'Missing fraction value.'), TimeScale.UTC),
});

const precisionRule: ElementRule<Moment, TimeUnit> = elementRule<Moment, TimeUnit>({
  // Picks the last unit in the list that divides the time of day without remainder: 10:30 gives
  // minutes, and midnight gives days. This relies on the list running from short to long units,
  // because nanoseconds divide every value. For the same reason there is always a match, which
  // justifies the cast.
  getValue: ({ timeUTC }) => TimeUnit.values().findLast((unit) => timeUTC.nanoOfDay % lengthOf(unit) === 0) as TimeUnit,
  // Precision is ordered from coarse to fine, so the longest unit is the minimum.
  getMinimum: () => TimeUnit.DAYS,
  getMaximum: () => TimeUnit.NANOSECONDS,
  isValid: (_moment, unit) => unit !== null,
  withValue: (moment, value) => {
    const unit = given(value, 'Missing precision.');
    const excess = moment.timeUTC.nanoOfDay % lengthOf(unit);
    // Returning early also keeps a leap second, which the subtraction below would lose.
    if (excess === 0) return moment;
    const truncated = moment.minus(excess, TimeUnit.NANOSECONDS);
    // The subtraction on the POSIX scale turns 23:59:60.5 into 23:59:59, so one SI second leads
    // back to 23:59:60. Units longer than a second cut the leap second off anyway.
    return moment.isLeapSecond() && unit.getLength() <= 1 ? truncated.plus(1, SI.SECONDS) : truncated;
  },
});

/** The rule of a `TimeUnit`, which ignores leap seconds: every day has 86,400 seconds. */
function unitRule(unit: TimeUnit): UnitRule<Moment> {
  const length = lengthOf(unit);
  return {
    addTo: (moment, amount) => {
      const { seconds, nanosecond } = advance(moment.read(TimeScale.POSIX), amount, length);
      return Moment.of(seconds, nanosecond, TimeScale.POSIX);
    },
    between: (start, end) => {
      const { seconds, nanos } = elapsed(start.read(TimeScale.POSIX), end.read(TimeScale.POSIX));
      // Whole seconds suffice for units of a second or longer: 119 seconds are 1 full minute. This
      // requires `seconds` and `nanos` to have the same sign.
      if (length >= 1e9) return truncDiv(seconds, length / 1e9);
      // For milliseconds, 2 seconds and 500,000,000 nanoseconds give 2 * 1000 + 500 = 2500.
      return add(multiply(seconds, 1e9 / length), truncDiv(nanos, length));
    },
  };
}

/** Steps by one nanosecond, including through leap seconds. At the ends it throws instead of returning null. */
const timeLine: TimeLine<Moment> = {
  compare: (first, second) => first.compareTo(second),
  stepForward: (moment) => step(moment, 1),
  stepBackwards: (moment) => step(moment, -1),
  getMinimum: () => Moment.MIN,
  getMaximum: () => Moment.MAX,
};

function step(moment: Moment, amount: number): Moment {
  if (moment.equals(amount > 0 ? Moment.MAX : Moment.MIN)) throw new IllegalArgumentException('');
  // SI arithmetic is not available before 1972, so earlier instants step on the POSIX scale. The
  // comparison is strict because a step back from the boundary second may cross into that range.
  return moment.plus(amount, moment.posixTime > LeapSeconds.UNIX_OFFSET ? SI.NANOSECONDS : TimeUnit.NANOSECONDS);
}

function nextLeapSecond(moment: Moment): Moment {
  const event = LeapSeconds.getInstance().getNextEvent(moment.elapsedTimeUTC);
  // Without a known later leap second there is no result, so the operator throws.
  if (!event) throw new IllegalArgumentException('');
  return Moment.of(event.utc(), TimeScale.UTC);
}

function lengthOf(unit: TimeUnit): number {
  // The conversion to a number is exact, since even a day has only 86,400,000,000,000 nanoseconds.
  return Number(unit.toNanos(1));
}
