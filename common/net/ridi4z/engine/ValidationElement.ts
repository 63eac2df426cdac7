import type { ChronoDisplay } from './ChronoDisplay.ts';
import type { ChronoEntity } from './ChronoEntity.ts';
import { ElementEnumeration } from './ElementEnumeration.ts';
import { TEXT, type ValueType } from './ValueType.ts';

/** The element in which a merger stores the error message when parsed values don't form a valid date or time. */
export class ValidationElement extends ElementEnumeration<string> {
  static readonly typeName = 'net.ridi4z.engine.ValidationElement';
  static readonly ERROR_MESSAGE = new ValidationElement('ERROR_MESSAGE', 0);

  /** Stores the message if the entity accepts it. Returns null, so that a merger can return the call directly. */
  static flag(entity: ChronoEntity<unknown>, message: string): null {
    if (entity.isValid(ValidationElement.ERROR_MESSAGE, message)) entity.with(ValidationElement.ERROR_MESSAGE, message);
    return null;
  }

  override compare(first: ChronoDisplay, second: ChronoDisplay): number {
    return Number(first.contains(this)) - Number(second.contains(this));
  }

  getType(): ValueType<string> {
    return TEXT;
  }

  getDefaultMinimum(): string {
    return '';
  }

  getDefaultMaximum(): string {
    return '\uffff';
  }
}
