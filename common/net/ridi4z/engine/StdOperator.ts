import { ChronoException } from '#core/errors.ts';
import { required } from '#core/required.ts';
import type { ChronoElement } from './ChronoElement.ts';
import type { ChronoEntity } from './ChronoEntity.ts';
import { type AnyEntity, ChronoOperator } from './ChronoOperator.ts';
import { TimePoint } from './TimePoint.ts';
import { cast, typeText } from './ValueType.ts';

/** The changes that every element offers, whatever has the element. */
export class StdOperator extends ChronoOperator<AnyEntity> {
  private constructor(element: ChronoElement<unknown>, change: (entity: ChronoEntity<AnyEntity>) => AnyEntity) {
    super(change);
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

  /** Keeps the element and sets all finer ones to their minimum: the first moment of the month, the year. */
  static atFloor(element: ChronoElement<unknown>): StdOperator {
    return new StdOperator(element, (entity) => descend(entity.getContext(), element, false));
  }

  static atCeiling(element: ChronoElement<unknown>): StdOperator {
    return new StdOperator(element, (entity) => descend(entity.getContext(), element, true));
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
  return rule.withValue(entity.getContext(), cast(value, element.getType()), lenient);
}

function descend(context: AnyEntity, element: ChronoElement<unknown>, atCeiling: boolean): AnyEntity {
  const parent = (context as ChronoEntity<AnyEntity>).getRule(element);
  const child = atCeiling ? parent.getChildAtCeiling(context) : parent.getChildAtFloor(context);
  if (!child) return context;
  const rule = (context as ChronoEntity<AnyEntity>).getRule(child);
  const value = atCeiling ? rule.getMaximum(context) : rule.getMinimum(context);
  return descend(rule.withValue(context, value, child.isLenient()), child, atCeiling);
}

function step(entity: ChronoEntity<AnyEntity>, element: ChronoElement<unknown>, amount: number): AnyEntity {
  if (entity instanceof TimePoint) return entity.plus(amount, entity.getChronology().getBaseUnit(element));
  throw new ChronoException(`Base units not supported by: ${typeText(entity.getChronology().chronoType)}`);
}
