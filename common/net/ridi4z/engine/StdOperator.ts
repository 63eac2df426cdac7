/*
 * Builds operators that change one element of a chronological value, or the elements below it. A
 * factory captures the element in a closure and hands it to the base class, so nothing is computed
 * until the closure receives an entity. The closures then work through the element rules of that
 * entity's chronology, except for the increment and decrement, which need a time axis with base
 * units.
 */
import { ChronoException } from '#core/errors.ts';
import { required } from '#core/required.ts';
import type { ChronoElement } from './ChronoElement.ts';
import type { ChronoEntity } from './ChronoEntity.ts';
import { type AnyEntity, ChronoOperator } from './ChronoOperator.ts';
import { TimePoint } from './TimePoint.ts';
import { cast, typeText } from './ValueType.ts';

/** The standard operators, which work for any element on any value type that has it. */
export class StdOperator extends ChronoOperator<AnyEntity> {
  private constructor(element: ChronoElement<unknown>, change: (entity: ChronoEntity<AnyEntity>) => AnyEntity) {
    super(change);
    // Checked here so that a missing element fails when the operator is created, not later when it
    // is applied.
    required(element, 'Missing chronological element.');
  }

  static newValue<V>(value: V, element: ChronoElement<V>): StdOperator {
    return new StdOperator(element, (entity) => setTo(entity, element, value, false));
  }

  static setLenient<V>(value: V, element: ChronoElement<V>): StdOperator {
    return new StdOperator(element, (entity) => setTo(entity, element, value, true));
  }

  static minimized(element: ChronoElement<unknown>): StdOperator {
    return new StdOperator(element, (entity) => entity.with(element, entity.getMinimum(element)));
  }

  static maximized(element: ChronoElement<unknown>): StdOperator {
    return new StdOperator(element, (entity) => entity.with(element, entity.getMaximum(element)));
  }

  /** Leaves the element unchanged and sets all finer ones to their minimum, giving e.g. the start of the month. */
  static atFloor(element: ChronoElement<unknown>): StdOperator {
    return new StdOperator(element, (entity) => setFinerElements(entity.getContext(), element, false));
  }

  static atCeiling(element: ChronoElement<unknown>): StdOperator {
    return new StdOperator(element, (entity) => setFinerElements(entity.getContext(), element, true));
  }

  static decremented(element: ChronoElement<unknown>): StdOperator {
    return new StdOperator(element, (entity) => step(entity, element, -1));
  }

  static incremented(element: ChronoElement<unknown>): StdOperator {
    return new StdOperator(element, (entity) => step(entity, element, 1));
  }
}

function setTo<V>(entity: ChronoEntity<AnyEntity>, element: ChronoElement<V>, value: V, lenient: boolean): AnyEntity {
  const rule = entity.getRule(element);
  // The type parameter is gone at run time, so `cast` rejects a value of the wrong type before the
  // rule sees it.
  return rule.withValue(entity.getContext(), cast(value, element.getType()), lenient);
}

/**
 * Walks from the element down through its children. The order matters because a child's limit is
 * read from the context that the previous step returned. If a year has the child month and a month
 * has the child day, the ceiling of 10 February first moves to December and then takes December's
 * last day, 31. An element without a child ends the recursion.
 */
function setFinerElements(context: AnyEntity, element: ChronoElement<unknown>, atCeiling: boolean): AnyEntity {
  const parent = (context as ChronoEntity<AnyEntity>).getRule(element);
  const child = atCeiling ? parent.getChildAtCeiling(context) : parent.getChildAtFloor(context);
  if (!child) return context;
  const rule = (context as ChronoEntity<AnyEntity>).getRule(child);
  const value = atCeiling ? rule.getMaximum(context) : rule.getMinimum(context);
  return setFinerElements(rule.withValue(context, value, child.isLenient()), child, atCeiling);
}

function step(entity: ChronoEntity<AnyEntity>, element: ChronoElement<unknown>, amount: number): AnyEntity {
  // Only time points have units. `getBaseUnit` throws if the element has none, and `plus` reports
  // a result outside the axis as an `ArithmeticException`.
  if (entity instanceof TimePoint) return entity.plus(amount, entity.getChronology().getBaseUnit(element));
  throw new ChronoException(`Base units not supported by: ${typeText(entity.getChronology().chronoType)}`);
}
