/*
 * Defines the elements, units and time axis of the Hebrew clock, on which a day has 24 hours of
 * 1080 parts (halakim). An hour can be given as a digital hour or as a clock hour within the night
 * or day cycle, and both forms end in the factories of `HebrewTime`. Unit arithmetic works on the
 * part of the day, a single count that `ofParts` turns back into a time. Parsing goes through the
 * merger, which checks fields against the same `RANGES` that bound the elements.
 */
import { floorMod, truncDiv } from '#core/Int64.ts';
import { once } from '#core/once.ts';
import { addLong, isWithin } from '../../../base/longs.ts';
import { MISSING } from '../../../engine/ChronoDisplay.ts';
import type { ChronoElement } from '../../../engine/ChronoElement.ts';
import type { ChronoEntity } from '../../../engine/ChronoEntity.ts';
import { chronoMerger } from '../../../engine/ChronoMerger.ts';
import { ChronoOperator } from '../../../engine/ChronoOperator.ts';
import type { ChronoUnit } from '../../../engine/ChronoUnit.ts';
import { type ElementRule, elementRule, given } from '../../../engine/ElementRule.ts';
import { StartOfDay } from '../../../engine/StartOfDay.ts';
import { TimeAxis } from '../../../engine/TimeAxis.ts';
import type { UnitRule } from '../../../engine/UnitRule.ts';
import { ValidationElement } from '../../../engine/ValidationElement.ts';
import { zoneIn } from '../../../format/zoneIn.ts';
import { Moment } from '../../../Moment.ts';
import { HebrewTime } from '../../HebrewTime.ts';
import { StdEnumDateElement } from '../../service/StdEnumDateElement.ts';
import { StdIntegerDateElement } from '../../service/StdIntegerDateElement.ts';

export const PARTS_IN_HOUR = 1080;
const PARTS_IN_DAY = 24 * PARTS_IN_HOUR;
/**
 * Inclusive bounds. They serve as the default range of the elements and as the check in
 * `rangeError`, so a change here affects both.
 */
const RANGES = { CLOCK_HOUR: [1, 12], DIGITAL_HOUR: [0, 23], PART_OF_HOUR: [0, PARTS_IN_HOUR - 1] } as const;

export type Field = keyof typeof RANGES;
type ClockCycle = typeof HebrewTime.ClockCycle.DAY;

/** The error message for a value outside the range of its field, or null for a valid one. */
export function rangeError(field: Field, value: number): string | null {
  const [minimum, maximum] = RANGES[field];
  return isWithin(value, minimum, maximum) ? null : `${field} out of range: ${value}`;
}

/**
 * Built on the first call, so the nested members of `HebrewTime` are read then and not while this
 * module loads.
 */
export const hebrewTimeChronology = once(() => {
  const { NIGHT, DAY } = HebrewTime.ClockCycle;
  const { HOURS, HALAKIM } = HebrewTime.Unit;
  const CLOCK_CYCLE = new StdEnumDateElement('CLOCK_CYCLE', HebrewTime, HebrewTime.ClockCycle, 'c');
  const CLOCK_HOUR = numberElement('CLOCK_HOUR', 'h', HOURS);
  const DIGITAL_HOUR = numberElement('DIGITAL_HOUR', 'H', HOURS);
  const PART_OF_HOUR = numberElement('PART_OF_HOUR', 'P', HALAKIM);

  const cycleOf = (time: HebrewTime) => (time.isNight ? NIGHT : DAY);
  const cycleRule = elementRule<HebrewTime, ClockCycle>(
    {
      getValue: cycleOf,
      getMinimum: () => NIGHT,
      getMaximum: () => DAY,
      // Keeps the clock hour and part: hour 3 of the night becomes hour 3 of the day.
      withValue: (time, cycle) => inCycle(given(cycle, 'Missing Hebrew cycle.'), time.clockHour, time.part),
    },
    CLOCK_HOUR,
  );
  const clockHourRule = fieldRule(CLOCK_HOUR, HOURS, PART_OF_HOUR, {
    get: (time) => time.clockHour,
    set: (time, hour) => inCycle(cycleOf(time), hour, time.part),
  });
  // No cycle is passed on here, so setting the digital hour can also change between night and day.
  const digitalHourRule = fieldRule(DIGITAL_HOUR, HOURS, PART_OF_HOUR, {
    get: (time) => time.digitalHour,
    set: (time, hour) => HebrewTime.ofDigital(hour, time.part),
  });
  // The part is the smallest field and has no child. Going through the digital hour keeps the hour
  // and cycle unchanged.
  const partRule = fieldRule(PART_OF_HOUR, HALAKIM, null, {
    get: (time) => time.part,
    set: (time, part) => HebrewTime.ofDigital(time.digitalHour, part),
  });

  // The axis runs from part 0 to part 25,919, which is digital hour 23 with part 1079.
  const axis = TimeAxis.Builder.setUp(HebrewTime, merger(), ofParts(0), ofParts(PARTS_IN_DAY - 1))
    .appendElement(CLOCK_CYCLE, cycleRule)
    .appendElement(CLOCK_HOUR, clockHourRule, HOURS)
    .appendElement(DIGITAL_HOUR, digitalHourRule, HOURS)
    .appendElement(PART_OF_HOUR, partRule, HALAKIM)
    .appendUnit(HOURS, unitRule(PARTS_IN_HOUR), HOURS.getLength(), [HALAKIM])
    .appendUnit(HALAKIM, unitRule(1), HALAKIM.getLength(), [HOURS])
    .build();
  return { CLOCK_CYCLE, CLOCK_HOUR, DIGITAL_HOUR, PART_OF_HOUR, axis };
});

/**
 * Expects 0 to 25,919. For example, 1580 gives digital hour 1 and part 500.
 */
function ofParts(partOfDay: number): HebrewTime {
  return HebrewTime.ofDigital(Math.floor(partOfDay / PARTS_IN_HOUR), partOfDay % PARTS_IN_HOUR);
}

function inCycle(cycle: ClockCycle, hour12: number, part: number): HebrewTime {
  return cycle === HebrewTime.ClockCycle.DAY ? HebrewTime.ofDay(hour12, part) : HebrewTime.ofNight(hour12, part);
}

function numberElement(field: Field, symbol: string, unit: ChronoUnit): StdIntegerDateElement {
  const [minimum, maximum] = RANGES[field];
  const step = (amount: number) => new ChronoOperator((time: HebrewTime) => time.plus(amount, unit));
  const steps = { decrementor: step(-1), incrementor: step(1) };
  return new StdIntegerDateElement(field, HebrewTime, minimum, maximum, symbol, steps);
}

/** In lenient mode, setting the field adds the difference from its current value, so it can overflow. */
function fieldRule(
  element: ChronoElement<number>,
  unit: ChronoUnit,
  child: ChronoElement<unknown> | null,
  { get, set }: { get(time: HebrewTime): number; set(time: HebrewTime, value: number): HebrewTime },
): ElementRule<HebrewTime, number> {
  return elementRule<HebrewTime, number>(
    {
      getValue: get,
      getMinimum: () => element.getDefaultMinimum(),
      getMaximum: () => element.getDefaultMaximum(),
      // At part 20, a lenient 1100 adds 1080 halakim, which is one hour. The strict branch hands
      // the value to the factory behind `set`.
      withValue: (time, value, lenient) =>
        lenient ? time.plus(given(value) - get(time), unit) : set(time, given(value)),
    },
    child,
  );
}

/** Addition wraps around at the end of the day; the difference between two times does not. */
function unitRule(partsInUnit: number): UnitRule<HebrewTime> {
  return {
    addTo: (time, amount) => {
      // Whole units are counted and wrapped, then the remainder is put back. Two hours after hour
      // 23, part 500, the count 23 + 2 = 25 wraps to 1, giving hour 1, part 500. The floor modulus
      // also brings negative sums into range: one hour before hour 0 is hour 23.
      const units = floorMod(addLong(Math.floor(time.partOfDay / partsInUnit), amount), PARTS_IN_DAY / partsInUnit);
      return ofParts(Number(units) * partsInUnit + (time.partOfDay % partsInUnit));
    },
    // Counts complete units, rounded toward zero, and is negative when `end` is earlier in the
    // day: from hour 23 to hour 1 is -22 hours, not 2.
    between: (start, end) => truncDiv(end.partOfDay - start.partOfDay, partsInUnit),
  };
}

function merger() {
  return chronoMerger<HebrewTime>({
    fromClock: (source, attributes) => {
      const zone = zoneIn(attributes);
      // If `zoneIn` yields no zone, the clock isn't read and there is no time.
      return zone && Moment.from(source.currentTime()).get(HebrewTime.at(zone.iD));
    },
    fromEntity: parsedTime,
    getDefaultStartOfDay: () => StartOfDay.EVENING,
    getDefaultPivotYear: () => MISSING,
  });
}

/**
 * Builds a time from parsed fields. Missing or out-of-range values are flagged on the entity
 * instead of thrown, and a missing part counts as 0.
 */
function parsedTime(entity: ChronoEntity<unknown>): HebrewTime | null {
  const { CLOCK_CYCLE, CLOCK_HOUR, DIGITAL_HOUR, PART_OF_HOUR } = HebrewTime;
  const part = entity.contains(PART_OF_HOUR) ? entity.get(PART_OF_HOUR) : 0;
  const partError = rangeError('PART_OF_HOUR', part);
  if (partError) return ValidationElement.flag(entity, partError);

  // A clock hour is ambiguous without its cycle, so both must be present. Together they take
  // precedence over a digital hour, which is then not looked at.
  const hasCycle = entity.contains(CLOCK_CYCLE) && entity.contains(CLOCK_HOUR);
  if (!hasCycle && !entity.contains(DIGITAL_HOUR)) {
    return ValidationElement.flag(entity, 'Missing cycle or hour of cycle.');
  }
  const hour = entity.get(hasCycle ? CLOCK_HOUR : DIGITAL_HOUR);
  const hourError = rangeError(hasCycle ? 'CLOCK_HOUR' : 'DIGITAL_HOUR', hour);
  if (hourError) return ValidationElement.flag(entity, hourError);
  return hasCycle ? inCycle(entity.get(CLOCK_CYCLE), hour, part) : HebrewTime.ofDigital(hour, part);
}
