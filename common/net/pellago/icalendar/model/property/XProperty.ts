/*
 * Represents a property under whatever name the caller gives and keeps its value as a plain
 * string. The name isn't checked on creation; `validate` is where one without the experimental
 * prefix is turned down. `createProperty` is stricter than the constructor, since it doesn't
 * accept parameters without a value.
 */
import { required } from '#core/required.ts';
import { CompatibilityHints } from '../../util/CompatibilityHints.ts';
import { AbstractParameter } from '../AbstractParameter.ts';
import { ValidationException } from '../exceptions.ts';
import { ParameterList } from '../ParameterList.ts';
import { Property } from '../Property.ts';
import { PropertyFactoryImpl } from '../PropertyFactoryImpl.ts';
import { ICalValue } from '../parameter/ICalValue.ts';

/** An experimental or unknown property. Its value is text unless a VALUE parameter says otherwise. */
export class XProperty extends Property {
  value: string | null;

  constructor(name: string, value?: string | null);
  constructor(name: string, parameters: ParameterList, value: string | null);
  constructor(name: string, first?: ParameterList | string | null, second?: string | null) {
    // The second argument may be the parameter list or the value, so its type decides which
    // argument holds the value.
    const hasParameters = first instanceof ParameterList;
    super(name, hasParameters ? first : undefined, PropertyFactoryImpl.instance);
    this.value = (hasParameters ? second : first) ?? null;
  }

  static createProperty(name: string, parameters?: ParameterList, value?: string | null): XProperty {
    // With just a name, the value stays null. Once parameters or a value are passed, a null value
    // is refused.
    if (parameters === undefined && value === undefined) return new XProperty(name);
    return new XProperty(
      name,
      parameters ?? new ParameterList(),
      required(value, `The property ${name} needs a value.`),
    );
  }

  override get isEscapable(): boolean {
    // No VALUE parameter and VALUE=TEXT both give true, while VALUE=URI gives false.
    return this.getParameter(AbstractParameter.VALUE)?.equals(ICalValue.TEXT) ?? true;
  }

  override validate(): void {
    const isRelaxed = CompatibilityHints.isHintEnabled(CompatibilityHints.KEY_RELAXED_VALIDATION);
    // The relaxed hint lets any name pass.
    if (isRelaxed || this.name.startsWith(Property.EXPERIMENTAL_PREFIX)) return;
    throw new ValidationException(
      `Invalid name [${this.name}]. Experimental properties must have the following prefix: ${Property.EXPERIMENTAL_PREFIX}`,
    );
  }
}
