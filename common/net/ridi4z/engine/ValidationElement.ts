import type { ChronoDisplay } from './ChronoDisplay.ts';
import type { ChronoEntity } from './ChronoEntity.ts';
import { ElementEnumeration } from './ElementEnumeration.ts';
import { TEXT, type ValueType } from './ValueType.ts';

/** Where a merger leaves the reason why parsed values make no date or time. */
export class ValidationElement extends ElementEnumeration<string> {
  static readonly typeName = 'net.ridi4z.engine.ValidationElement';
  static readonly ERROR_MESSAGE = new ValidationElement('ERROR_MESSAGE', 0);

  /** Leaves the message on an entity that takes one, and answers null: the merger's result. */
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
