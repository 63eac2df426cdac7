import { IllegalArgumentException } from '#core/errors.ts';
import { type Int64, multiply, subtract } from '#core/Int64.ts';
import { isWholeMinutes } from '../../base/localTime.ts';
import type { ClockUnit } from '../../ClockUnit.ts';
import { ElementOperator } from '../../ElementOperator.ts';
import type { ChronoElement } from '../../engine/ChronoElement.ts';
import type { Moment } from '../../Moment.ts';
import { PlainTime } from '../../PlainTime.ts';
import { SI } from '../../SI.ts';
import { LeapSeconds } from '../../scale/LeapSeconds.ts';
import type { Timezone } from '../../tz/Timezone.ts';
import type { ZonalOffset } from '../../tz/ZonalOffset.ts';

/** 1972-01-02. SI arithmetic throws before 1972-01-01, so this leaves a day's margin for stepping back. */
const START_LS_CHECK = 63_158_400;

/**
 * Applies an operator to the local time of an instant in a zone. Local times have no leap seconds, so the result is
 * moved into the leap second afterwards if the instant was in one or the operator goes to the end of the minute.
 */
export function adjustIn(tz: Timezone, moment: Moment, operator: ElementOperator): Moment {
  const offset = tz.getOffset(moment);
  if (moment.isLeapSecond()) checkMinutes(offset, 'adjusted');
  if (moment.posixTime >= START_LS_CHECK) {
    if (isSecondOfMinute(operator.element) && operator.value === 60 && operator.type === ElementOperator.OP_NEW_VALUE) {
      return toLeapSecond(moment, offset);
    }
    const nanos = shiftOf(operator, moment, offset);
    if (nanos !== null) return moment.plus(nanos, SI.NANOSECONDS);
  }
  const result = moment.in(tz).with(operator).in(tz);
  const isBeforeLeapSecond =
    result.secondOfDay === 86_399 && LeapSeconds.getInstance().getShift(result.dateUTC) === 1 && !result.isPositiveLS;
  return isBeforeLeapSecond && belongsInLeapSecond(operator, moment) ? result.plus(1, SI.SECONDS) : result;
}

/**
 * Returns the shift in nanoseconds if the operator steps by seconds or less, which counts leap seconds. Otherwise null.
 */
function shiftOf({ element, type, value }: ElementOperator, moment: Moment, offset: ZonalOffset): Int64 | null {
  const unit = unitOf(element);
  if (!unit || unit.nanos > 1e9) return null;
  if (type === ElementOperator.OP_DECREMENT) return -unit.nanos;
  if (type === ElementOperator.OP_INCREMENT) return unit.nanos;
  if (type !== ElementOperator.OP_LENIENT) return null;
  return multiply(subtract(value as number, moment.in(offset).get(element as ChronoElement<number>)), unit.nanos);
}

function toLeapSecond(moment: Moment, offset: ZonalOffset): Moment {
  if (moment.isLeapSecond()) return moment;
  checkMinutes(offset, 'set');
  const end = moment.plus(60 - moment.timeUTC.getSecond(), SI.SECONDS);
  if (end.isLeapSecond()) return end;
  throw new IllegalArgumentException(`Leap second invalid in context: ${moment}`);
}

function belongsInLeapSecond({ element, type }: ElementOperator, moment: Moment): boolean {
  const { OP_FLOOR, OP_CEILING, OP_MAXIMIZE } = ElementOperator;
  if (type === OP_FLOOR) return false;
  if (isSecondOfMinute(element)) return type === OP_CEILING || type === OP_MAXIMIZE;
  if (element.elementName().endsWith('_OF_SECOND')) return moment.isLeapSecond();
  const unit = unitOf(element);
  const isLonger = element.isDateElement() || (unit !== null && unit.nanos > 1e9);
  return isLonger && (type === OP_CEILING || moment.isLeapSecond());
}

function checkMinutes(offset: ZonalOffset, change: string): void {
  if (isWholeMinutes(offset)) return;
  const message = `Leap second can only be ${change}  with timezone-offset in full minutes: ${offset}`;
  throw new IllegalArgumentException(message);
}

function isSecondOfMinute(element: ChronoElement<unknown>): boolean {
  return element.id === PlainTime.SECOND_OF_MINUTE.id;
}

/** Returns the base unit of a time element, or null for an element that has none. */
function unitOf(element: ChronoElement<unknown>): ClockUnit | null {
  const axis = PlainTime.axis();
  return axis.hasBaseUnit(element) ? (axis.getBaseUnit(element) as ClockUnit) : null;
}
