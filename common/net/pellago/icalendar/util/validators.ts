/*
 * Enforces how often parameters, properties and components may occur in a list. Each assertion
 * looks the name up in the list it is given, reduces the result to a condition and hands it to
 * `check`, which throws a `ValidationException` if the condition is false. The validators keep no
 * state between calls, so the shared instances can be used for any list.
 */
import type { AbstractParameter } from '../model/AbstractParameter.ts';
import type { ComponentList } from '../model/ComponentList.ts';
import { ValidationException } from '../model/exceptions.ts';
import type { ParameterList } from '../model/ParameterList.ts';
import type { PropertyList } from '../model/PropertyList.ts';

/**
 * `about` travels separately from the message, as the argument for its {0} placeholder.
 */
function check(isValid: boolean, message: string, about: unknown): void {
  if (!isValid) throw new ValidationException(message, [about]);
}

/** Checks how often a parameter occurs. Names are case-insensitive. */
export class ParameterValidator {
  static readonly ASSERT_NONE_MESSAGE = 'Parameter [{0}] is not applicable';
  static readonly ASSERT_ONE_OR_LESS_MESSAGE = 'Parameter [{0}] must only be specified once';
  static readonly ASSERT_ONE_MESSAGE = 'Parameter [{0}] must be specified once';
  static readonly ASSERT_NULL_OR_EQUAL_MESSAGE = 'Parameter [{0}] is invalid';
  static readonly instance = new ParameterValidator();

  /**
   * An absent parameter passes; the check fails from the second occurrence on.
   */
  assertOneOrLess(name: string, parameters: ParameterList): void {
    check(parameters.getParameters(name).size() <= 1, ParameterValidator.ASSERT_ONE_OR_LESS_MESSAGE, name);
  }

  /**
   * Fails for a missing parameter as well as for a repeated one, with the same message.
   */
  assertOne(name: string, parameters: ParameterList): void {
    check(parameters.getParameters(name).size() === 1, ParameterValidator.ASSERT_ONE_MESSAGE, name);
  }

  assertNone(name: string, parameters: ParameterList): void {
    check(!parameters.getParameter(name), ParameterValidator.ASSERT_NONE_MESSAGE, name);
  }

  /**
   * Accepts a list without the parameter, or one where it has exactly the expected value. Only the
   * occurrence that `getParameter` returns is compared.
   */
  assertNullOrEqual(parameter: AbstractParameter, parameters: ParameterList): void {
    const found = parameters.getParameter(parameter.name);
    // The message gets the parameter that was found, not just its name as in the other assertions.
    check(!found || found.equals(parameter), ParameterValidator.ASSERT_NULL_OR_EQUAL_MESSAGE, found);
  }
}

/** Checks how often a property occurs. Names are case-insensitive. */
export class PropertyValidator {
  static readonly ASSERT_NONE_MESSAGE = 'Property [{0}] is not applicable';
  static readonly ASSERT_ONE_OR_LESS_MESSAGE = 'Property [{0}] must only be specified once';
  static readonly ASSERT_ONE_MESSAGE = 'Property [{0}] must be specified once';
  static readonly ASSERT_ONE_OR_MORE_MESSAGE = 'Property [{0}] must be specified at least once';
  static readonly instance = new PropertyValidator();

  assertOneOrLess(name: string, properties: PropertyList): void {
    check(properties.getProperties(name).getSize() <= 1, PropertyValidator.ASSERT_ONE_OR_LESS_MESSAGE, name);
  }

  /**
   * Finding one occurrence is enough, so there is no need to count them.
   */
  assertOneOrMore(name: string, properties: PropertyList): void {
    check(!!properties.getProperty(name), PropertyValidator.ASSERT_ONE_OR_MORE_MESSAGE, name);
  }

  /**
   * Both none and two or more occurrences fail.
   */
  assertOne(name: string, properties: PropertyList): void {
    check(properties.getProperties(name).getSize() === 1, PropertyValidator.ASSERT_ONE_MESSAGE, name);
  }

  assertNone(name: string, properties: PropertyList): void {
    check(!properties.getProperty(name), PropertyValidator.ASSERT_NONE_MESSAGE, name);
  }
}

/** Checks how often a component occurs. Names are case-sensitive. */
export class ComponentValidator {
  static readonly ASSERT_NONE_MESSAGE = 'Component [{0}] is not applicable';
  static readonly ASSERT_ONE_OR_LESS_MESSAGE = 'Component [{0}] must only be specified once';

  private constructor() {}

  static assertNone(name: string, components: ComponentList): void {
    check(!components.getComponent(name), ComponentValidator.ASSERT_NONE_MESSAGE, name);
  }

  /**
   * Passes for no component or a single one, so it doesn't show that the component is present.
   */
  static assertOneOrLess(name: string, components: ComponentList): void {
    check(components.getComponents(name).getSize() <= 1, ComponentValidator.ASSERT_ONE_OR_LESS_MESSAGE, name);
  }
}
