/*
 * Validates components in two ways. A boolean or no argument runs the general checks of the base
 * class, while a method picks a table of allowed property counts by component name and method and
 * checks the properties against it. Subclasses can extend the second way by overriding
 * `getValidator`.
 */
import { Component } from '../Component.ts';
import { ValidationException, type Validator } from '../exceptions.ts';
import { Property } from '../Property.ts';
import { Method } from '../property/words.ts';
import { checkCounts } from './counts.ts';
import { methodCounts } from './methodCounts.ts';

/** A top-level component of a calendar, which can be validated against a scheduling method. */
export abstract class CalendarComponent extends Component {
  static readonly EMPTY_VALIDATOR: Validator = { validate() {} };

  override validate(recurse?: boolean): void;
  /** Validates the component for a calendar with this METHOD. */
  override validate(method: Method): void;
  override validate(how: boolean | Method = true): void {
    if (!(how instanceof Method)) {
      super.validate(how);
      return;
    }
    const validator = this.getValidator(how);
    // Null means there are no counts for this pair of component and method, which is an error and
    // not a pass.
    if (!validator) throw new ValidationException(`Unsupported method: ${how}`);
    validator.validate();
  }

  /** Returns null if the method doesn't apply to this type of component. */
  getValidator(method: Method): Validator | null {
    // The key joins both names with a space, as in VEVENT REQUEST. A method that carries
    // parameters is never looked up and so gets no validator.
    const counts = method.getParameters().isEmpty && methodCounts().get(`${this.name} ${method.value}`);
    return counts ? { validate: () => checkCounts(this.properties, counts) } : null;
  }

  validatePublish(): void {
    this.validate(Method.PUBLISH);
  }

  validateRequest(): void {
    this.validate(Method.REQUEST);
  }

  validateReply(): void {
    this.validate(Method.REPLY);
  }

  validateAdd(): void {
    this.validate(Method.ADD);
  }

  validateCancel(): void {
    this.validate(Method.CANCEL);
  }

  validateRefresh(): void {
    this.validate(Method.REFRESH);
  }

  validateCounter(): void {
    this.validate(Method.COUNTER);
  }

  validateDeclineCounter(): void {
    this.validate(Method.DECLINE_COUNTER);
  }

  /**
   * A missing STATUS passes. One without a value is compared as an empty string.
   */
  protected assertStatus(values: readonly string[], problem = `may not occur in ${this.name}`): void {
    const status = this.getProperty(Property.STATUS);
    if (!status || values.includes(status.value ?? '')) return;
    throw new ValidationException(`Status property [${status}] ${problem}`);
  }
}
