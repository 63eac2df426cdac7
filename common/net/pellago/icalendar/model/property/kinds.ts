import { required } from '#core/required.ts';
import { Utils } from '#task/Utils.ts';
import { Strings } from '../../util/Strings.ts';
import { Uris } from '../../util/Uris.ts';
import { ParameterValidator } from '../../util/validators.ts';
import { type WithConstants, withConstants } from '../constants.ts';
import { ParameterList } from '../ParameterList.ts';
import { Property } from '../Property.ts';

/** How properties are made: empty, from a value, or from parameters, which the property keeps, and a value. */
export type Given<V> = [] | [value: V] | [parameters: ParameterList, value: V];

/**
 * A property whose class fixes its name: the class makes its own, whatever name it is asked for.
 * @internal
 */
export abstract class NamedProperty extends Property {
  /** Whether `createProperty` takes parameters without a value. */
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

  /** A copy with parameters of its own, and with the given fields in place of this property's. */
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
  new (...given: Given<string | null>): Property;
}

/** A class whose properties have one name and are made from what is given. */
export type PropertyClass<P extends NamedProperty, G extends readonly unknown[]> = Pick<
  typeof NamedProperty,
  keyof typeof NamedProperty
> &
  (new (
    ...given: G
  ) => P);

/** A property with a value that can be read and written as text. */
type Complete = NamedProperty & { value: string | null; validate(): void };

/** The class of the properties of one name that are a text. Each of the parameters may stand there once. */
export function text(name: string, ...parameters: readonly string[]): PropertyClass<Complete, Given<string | null>> {
  return class extends NamedProperty {
    value: string | null;

    constructor(...given: Given<string | null>) {
      super(name, parametersOf(given), new.target);
      this.value = valueOf(given) ?? null;
    }

    override get isEscapable(): boolean {
      return true;
    }

    override validate(): void {
      this.assertOneOrLess(...parameters);
    }
  };
}

/** The class of the properties of one name that are a word, mostly one of its constants. */
export function word<N extends string>(
  name: string,
  constants: Readonly<Record<N, string>>,
): WithConstants<PropertyClass<Complete, Given<string | null>>, N> {
  class Word extends text(name) {
    static override readonly needsValue = false;

    override get isEscapable(): boolean {
      return false;
    }
  }
  return withConstants(Word, constants);
}

/** How the value of a kind of its own is begun, and read from text; without a text it may stay as it is. */
interface Reading<V> {
  initial: () => V;
  read: (text: string | null, held: V) => V;
}

/**
 * The class of the properties of one name that hold a value of a kind of its own, in a field of a name of its own. They
 * are made from the value or from its text. Each of the parameters may stand there once.
 */
export function holding<N extends string, V>(
  name: string,
  field: N,
  { initial, read }: Reading<V>,
  ...parameters: readonly string[]
): PropertyClass<Complete & Record<N, V>, Given<V | string | null>> {
  class Holding extends NamedProperty {
    protected held = initial();

    constructor(...given: Given<V | string | null>) {
      super(name, parametersOf(given), new.target);
      const value = valueOf(given);
      if (typeof value === 'string' || value === null) this.value = value as string | null;
      else if (value !== undefined) this.held = value;
    }

    get value(): string {
      return Strings.valueOf(this.held);
    }

    set value(text: string | null) {
      this.held = read(text, this.held);
    }

    override validate(): void {
      this.assertOneOrLess(...parameters);
    }
  }
  Object.defineProperty(Holding.prototype, field, {
    get(this: Holding) {
      return this.held;
    },
    set(this: Holding, value: V) {
      this.held = value;
    },
  });
  return Holding as unknown as PropertyClass<Complete & Record<N, V>, Given<V | string | null>>;
}

/** An address, which needs a text. */
export const address: Reading<string | null> = {
  initial: () => null,
  read: (text) => Uris.create(required(text, 'An address is needed.')),
};

/** A 32-bit whole number; 0 without a text. */
export const wholeNumber: Reading<number> = {
  initial: () => 0,
  read: (text) => (text === null ? 0 : Utils.stringToInt(text)),
};

/** Those that stand first among what a property is made from, if any. */
export function parametersOf(given: readonly unknown[]): ParameterList | undefined {
  return given[0] instanceof ParameterList ? given[0] : undefined;
}

export function valueOf<V>(given: Given<V>): V | undefined {
  return given.length === 2 ? given[1] : given[0];
}

/** What a property of several parts is made from, without its parameters. */
export function partsOf<V>(given: readonly (ParameterList | V)[]): V[] {
  return given.filter((part) => !(part instanceof ParameterList)) as V[];
}
