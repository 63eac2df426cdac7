import { required } from '#core/required.ts';
import { Strings } from '../../util/Strings.ts';
import { Uris } from '../../util/Uris.ts';
import { AbstractParameter } from '../AbstractParameter.ts';
import { type WithConstants, withConstants } from '../constants.ts';
import { AddressList } from '../TextList.ts';

/**
 * A parameter with a fixed name. Its class doubles as its factory, which ignores the name it is given.
 * @internal
 */
export abstract class NamedParameter extends AbstractParameter {
  static constantOf(_text: string): AbstractParameter | undefined {
    return undefined;
  }

  static createParameter(this: NamedParameterClass, _name: string, text: string): AbstractParameter {
    const parameter = new this(text);
    return this.constantOf(parameter.value ?? '') ?? parameter;
  }
}

interface NamedParameterClass {
  new (text: string): AbstractParameter;
  constantOf(text: string): AbstractParameter | undefined;
  createParameter(name: string, text: string): AbstractParameter;
}

/** The type of the classes that the functions below return: instances have the members `P` and are built from a `V`. */
type ParameterClass<P, V = string> = Pick<typeof NamedParameter, keyof typeof NamedParameter> &
  (new (
    value: V,
  ) => NamedParameter & P);

/** Creates the base class for a parameter whose value is a string, stored without its quotes. */
export function text<N extends string = never>(
  name: string,
  constants = {} as Readonly<Record<N, string>>,
): WithConstants<ParameterClass<{ value: string }>, N> {
  class TextParameter extends NamedParameter {
    value: string;

    constructor(value: string) {
      super(name, new.target);
      this.value = unquoted(name, value);
    }
  }
  return withConstants(TextParameter, constants);
}

/** Creates the base class for a parameter whose value is a URI. */
export function uri(name: string): ParameterClass<{ readonly uri: string; readonly value: string }> {
  return class extends NamedParameter {
    readonly uri: string;

    constructor(value: string) {
      super(name, new.target);
      this.uri = Uris.create(unquoted(name, value));
    }

    get value(): string {
      return Uris.decode(this.uri);
    }
  };
}

/** Creates the base class for a parameter whose value is a list of quoted URIs. */
export function addresses(
  name: string,
): ParameterClass<{ readonly addresses: AddressList; readonly value: string }, AddressList | string | null> {
  return class extends NamedParameter {
    readonly addresses: AddressList;

    constructor(addresses: AddressList | string | null) {
      super(name, new.target);
      this.addresses = addresses instanceof AddressList ? addresses : new AddressList(addresses);
    }

    get value(): string {
      return String(this.addresses);
    }

    override isQuotable(): boolean {
      return false;
    }
  };
}

/** Throws if the value is null. */
export function unquoted(name: string, value: string): string {
  return Strings.unquote(required(value, `A ${name} parameter needs a text.`));
}
