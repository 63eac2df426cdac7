import { required } from '#core/required.ts';
import { Utils } from '#task/Utils.ts';
import { Strings } from '../../util/Strings.ts';
import { Uris } from '../../util/Uris.ts';
import { ParameterValidator } from '../../util/validators.ts';
import { type WithConstants, withConstants } from '../constants.ts';
import { ParameterList } from '../ParameterList.ts';
import { Property } from '../Property.ts';

/** The constructor arguments of a property: none, a value, or parameters (not copied) and a value. */
export type PropertyArgs<V> = [] | [value: V] | [parameters: ParameterList, value: V];

/**
 * A property with a fixed name. Its class doubles as its factory, which ignores the name it is given.
 * @internal
 */
export abstract class NamedProperty extends Property {
  /** Whether `createProperty` throws when it gets parameters but no value. */
  static readonly needsValue: boolean = true;

  static createProperty(
    this: NamedPropertyClass,
    name: string,
    parameters?: ParameterList,
    value?: string | null,
  ): Property {
    if (parameters === undefined && value === undefined) return new this();
    if (this.needsValue) required(value, `The property ${name} needs a value.`);
    return new this(parameters ?? new ParameterList(), value ?? null);
  }

  /** A shallow copy with its own parameter list and the given fields replaced. */
  protected copyWith(fields: object): this {
    const own = { parameters: new ParameterList(this.parameters), ...fields };
    return Object.assign(Object.create(Object.getPrototypeOf(this)), this, own);
  }

  protected assertOneOrLess(...names: readonly string[]): void {
    for (const name of names) ParameterValidator.instance.assertOneOrLess(name, this.parameters);
  }
}

interface NamedPropertyClass {
  readonly needsValue: boolean;
  new (...args: PropertyArgs<string | null>): Property;
}

/** The type of the classes that the functions below return: they build a `P` from the arguments `G`. */
export type PropertyClass<P extends NamedProperty, G extends readonly unknown[]> = Pick<
  typeof NamedProperty,
  keyof typeof NamedProperty
> &
  (new (
    ...args: G
  ) => P);

/** A concrete property with a readable and writable string value. */
type ConcreteProperty = NamedProperty & { value: string | null; validate(): void };

/** Creates the base class for a text property. Each of the listed parameters may occur at most once. */
export function text(
  name: string,
  ...parameters: readonly string[]
): PropertyClass<ConcreteProperty, PropertyArgs<string | null>> {
  return class extends NamedProperty {
    value: string | null;

    constructor(...args: PropertyArgs<string | null>) {
      super(name, parametersOf(args), new.target);
      this.value = valueOf(args) ?? null;
    }

    override get isEscapable(): boolean {
      return true;
    }

    override validate(): void {
      this.assertOneOrLess(...parameters);
    }
  };
}

/** Creates the base class for a property whose value is a keyword, usually one of its constants. */
export function keyword<N extends string>(
  name: string,
  constants: Readonly<Record<N, string>>,
): WithConstants<PropertyClass<ConcreteProperty, PropertyArgs<string | null>>, N> {
  class Keyword extends text(name) {
    static override readonly needsValue = false;

    override get isEscapable(): boolean {
      return false;
    }
  }
  return withConstants(Keyword, constants);
}

/** The default of a typed value, and how to parse it. `read` may return the current value for a null string. */
interface ValueParser<V> {
  initial: () => V;
  read: (text: string | null, current: V) => V;
}

/**
 * Creates the base class for a property with a typed value, which is exposed under the name `field`. The constructor
 * takes the value or its string form. Each of the listed parameters may occur at most once.
 */
export function typed<N extends string, V>(
  name: string,
  field: N,
  { initial, read }: ValueParser<V>,
  ...parameters: readonly string[]
): PropertyClass<ConcreteProperty & Record<N, V>, PropertyArgs<V | string | null>> {
  class TypedProperty extends NamedProperty {
    protected current = initial();

    constructor(...args: PropertyArgs<V | string | null>) {
      super(name, parametersOf(args), new.target);
      const value = valueOf(args);
      if (typeof value === 'string' || value === null) this.value = value as string | null;
      else if (value !== undefined) this.current = value;
    }

    get value(): string {
      return Strings.valueOf(this.current);
    }

    set value(text: string | null) {
      this.current = read(text, this.current);
    }

    override validate(): void {
      this.assertOneOrLess(...parameters);
    }
  }
  Object.defineProperty(TypedProperty.prototype, field, {
    get(this: TypedProperty) {
      return this.current;
    },
    set(this: TypedProperty, value: V) {
      this.current = value;
    },
  });
  return TypedProperty as unknown as PropertyClass<ConcreteProperty & Record<N, V>, PropertyArgs<V | string | null>>;
}

/** A URI, which must not be null. */
export const uri: ValueParser<string | null> = {
  initial: () => null,
  read: (text) => Uris.create(required(text, 'An address is needed.')),
};

/** A 32-bit integer; null gives 0. */
export const integer: ValueParser<number> = {
  initial: () => 0,
  read: (text) => (text === null ? 0 : Utils.stringToInt(text)),
};

/** The parameter list among a constructor's arguments, if any. */
export function parametersOf(args: readonly unknown[]): ParameterList | undefined {
  return args[0] instanceof ParameterList ? args[0] : undefined;
}

export function valueOf<V>(args: PropertyArgs<V>): V | undefined {
  return args.length === 2 ? args[1] : args[0];
}

/** A constructor's arguments without the parameter list. */
export function partsOf<V>(args: readonly (ParameterList | V)[]): V[] {
  return args.filter((part) => !(part instanceof ParameterList)) as V[];
}
