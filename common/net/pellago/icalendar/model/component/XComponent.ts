/*
 * Holds a component whose name has no class of its own and ties its validity to that name alone.
 * Any name is accepted on construction; the prefix is checked only on validation.
 */
import { CompatibilityHints } from '../../util/CompatibilityHints.ts';
import { Component } from '../Component.ts';
import { ComponentFactory } from '../ComponentFactory.ts';
import { ValidationException, type Validator } from '../exceptions.ts';
import type { PropertyList } from '../PropertyList.ts';
import type { Method } from '../property/words.ts';
import { CalendarComponent } from './CalendarComponent.ts';

/** An experimental or unknown component, which keeps the name it was written with. */
export class XComponent extends CalendarComponent {
  constructor(name: string, properties?: PropertyList) {
    super(name, properties, ComponentFactory.instance);
  }

  override getValidator(_method: Method): Validator {
    return CalendarComponent.EMPTY_VALIDATOR;
  }

  protected override validateStructure(): void {
    const isRelaxed = CompatibilityHints.isHintEnabled(CompatibilityHints.KEY_RELAXED_VALIDATION);
    // The hint is read at each validation, so changing it also affects components that already
    // exist. Properties are not checked in either case.
    if (isRelaxed || this.name.startsWith(Component.EXPERIMENTAL_PREFIX)) return;
    throw new ValidationException(
      `Experimental components must have the following prefix: ${Component.EXPERIMENTAL_PREFIX}`,
    );
  }
}
