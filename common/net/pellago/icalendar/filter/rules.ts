import { ClassCastException } from '#core/errors.ts';
import { Component } from '../model/Component.ts';
import type { DateRange } from '../model/DateRange.ts';
import { ICalDate } from '../model/dateValues.ts';
import type { Period } from '../model/Period.ts';
import type { Property } from '../model/Property.ts';

/** A predicate for `Filter`. */
export interface Rule {
  match(object: unknown): boolean;
}

/** A rule that throws for anything but a component. */
export abstract class ComponentRule implements Rule {
  match(object: unknown): boolean {
    if (!(object instanceof Component)) throw new ClassCastException('The rule is for components.');
    return this.matchComponent(object);
  }

  protected abstract matchComponent(component: Component): boolean;
}

/** Matches a component that has a property with the same name and value or, with `matchEquals`, an equal one. */
export class HasPropertyRule extends ComponentRule {
  constructor(
    readonly property: Property,
    readonly matchEquals = false,
  ) {
    super();
  }

  protected override matchComponent(component: Component): boolean {
    const { property, matchEquals } = this;
    const found = component.getProperties(property.name).toArrayList();
    return found.some((one) => one.value === property.value || (matchEquals && one.equals(property)));
  }
}

/** Matches a component that has an occurrence within the period. */
export class PeriodRule extends ComponentRule {
  constructor(readonly period: Period) {
    super();
  }

  protected override matchComponent(component: Component): boolean {
    return !component.calculateRecurrenceSet(this.period).isEmpty();
  }
}

/** A rule that throws for anything but a date or null. */
export abstract class AbstractDateRule implements Rule {
  match(object: unknown): boolean {
    if (object !== null && !(object instanceof ICalDate)) throw new ClassCastException('The rule is for dates.');
    return this.matchDate(object);
  }

  protected abstract matchDate(date: ICalDate | null): boolean;
}

export class DateInRangeRule extends AbstractDateRule {
  /** `inclusiveMask` says which ends of the range are included, as in `DateRange.includes`. */
  constructor(
    readonly range: DateRange,
    readonly inclusiveMask: number,
  ) {
    super();
  }

  protected override matchDate(date: ICalDate | null): boolean {
    return this.range.includes(date, this.inclusiveMask);
  }
}
