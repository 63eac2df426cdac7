import { UnsupportedOperationException } from '#core/errors.ts';
import { textHash } from '#core/hash.ts';
import { Strings } from '../util/Strings.ts';
import type { ComponentList } from './ComponentList.ts';
import type { Period, PeriodList } from './Period.ts';
import type { Property } from './Property.ts';
import { PropertyList } from './PropertyList.ts';
import { recurrenceSetOf } from './recurrenceSet.ts';

/** Creates components by name. */
export interface ComponentMaker {
  createComponent(name: string, properties?: PropertyList, components?: ComponentList | null): Component;
}

/** A BEGIN/END block: a name, properties and, in some subclasses, nested components. */
export abstract class Component {
  static readonly BEGIN = 'BEGIN';
  static readonly END = 'END';
  static readonly VEVENT = 'VEVENT';
  static readonly VTODO = 'VTODO';
  static readonly VJOURNAL = 'VJOURNAL';
  static readonly VFREEBUSY = 'VFREEBUSY';
  static readonly VTIMEZONE = 'VTIMEZONE';
  static readonly VALARM = 'VALARM';
  static readonly VAVAILABILITY = 'VAVAILABILITY';
  static readonly VVENUE = 'VVENUE';
  static readonly AVAILABLE = 'AVAILABLE';
  static readonly EXPERIMENTAL_PREFIX = 'X-';

  /** Uses the given list without copying it. `factory` is used by `copy`. */
  constructor(
    readonly name: string,
    readonly properties: PropertyList = new PropertyList(),
    protected readonly factory: ComponentMaker | null = null,
  ) {}

  /** Throws `ValidationException`. With `recurse`, it also validates each property. */
  validate(recurse = true): void {
    this.validateStructure(recurse);
    if (recurse) this.validateProperties();
  }

  getProperties(name: string): PropertyList {
    return this.properties.getProperties(name);
  }

  getProperty(name: string): Property | null {
    return this.properties.getProperty(name);
  }

  validateProperties(): void {
    for (const property of this.properties.toArrayList()) property.validate();
  }

  /** The occurrences that overlap the period. Occurrences with the same start count once. */
  calculateRecurrenceSet(period: Period): PeriodList {
    return recurrenceSetOf(this, period);
  }

  /** Overridden to check which properties and nested components this type allows. */
  protected validateStructure(_recurse: boolean): void {}

  /** Copies the properties. Subclasses with nested components copy those too. */
  copy(): Component {
    if (!this.factory) throw new UnsupportedOperationException('No factory specified');
    return this.factory.createComponent(this.name, new PropertyList(this.properties));
  }

  /** Components are equal only if they share the same property list instance. */
  equals(other: unknown): boolean {
    return (
      this === other ||
      (other instanceof Component &&
        other.constructor === this.constructor &&
        other.name === this.name &&
        other.properties === this.properties)
    );
  }

  hashCode(): number {
    return textHash(this.name);
  }

  toString(): string {
    return this.serialise('');
  }

  /** Serialises the component with the given nested components. */
  protected serialise(components: ComponentList | string): string {
    const end = Strings.LINE_SEPARATOR;
    return `BEGIN:${this.name}${end}${this.properties}${components}END:${this.name}${end}`;
  }
}
