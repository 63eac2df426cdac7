/*
 * Adds alarm handling to components that nest others; `alarms` is just another name for the
 * inherited `parts`. Structural validation checks the kind and content of each nested part, while
 * validation for a method checks the component's own properties first and then its alarms.
 */
import { ComponentValidator } from '../../util/validators.ts';
import { Component } from '../Component.ts';
import type { ComponentList } from '../ComponentList.ts';
import type { Validator } from '../exceptions.ts';
import type { Method } from '../property/words.ts';
import { NestingComponent } from './NestingComponent.ts';
import type { VAlarm } from './VAlarm.ts';

/** The scheduling methods that allow alarms. */
const METHODS_WITH_ALARMS = ['PUBLISH', 'REQUEST', 'ADD', 'COUNTER'];

/** The base of VEVENT and VTODO, which can contain alarms. */
export abstract class AlarmedComponent extends NestingComponent {
  get alarms(): ComponentList {
    return this.parts;
  }

  set alarms(alarms: ComponentList) {
    this.parts = alarms;
  }

  /**
   * A null from the parent is passed on, because `validate` takes it to mean that the method is
   * unsupported.
   */
  override getValidator(method: Method): Validator | null {
    const validator = super.getValidator(method);
    return (
      validator && {
        validate: () => {
          validator.validate();
          this.validateAlarms(method);
        },
      }
    );
  }

  protected override validateStructure(recurse: boolean): void {
    for (const alarm of this.alarms.toArrayList()) {
      // The kind is checked first, so a foreign component is reported as misplaced before its own
      // content is looked at.
      this.assertKind(alarm, Component.VALARM);
      alarm.validate(recurse);
    }
  }

  private validateAlarms(method: Method): void {
    // A method without a value counts as one that allows no alarms.
    if (!METHODS_WITH_ALARMS.includes(method.value ?? '')) ComponentValidator.assertNone(Component.VALARM, this.alarms);
    const alarms = this.alarms.getComponents(Component.VALARM).toArrayList() as VAlarm[];
    for (const alarm of alarms) alarm.validate(method);
  }
}
