import { UnsupportedOperationException } from '#core/errors.ts';
import { textHash } from '#core/hash.ts';
import { Strings } from '../util/Strings.ts';
import type { ComponentList } from './ComponentList.ts';
import type { Period, PeriodList } from './Period.ts';
import type { Property } from './Property.ts';
import { PropertyList } from './PropertyList.ts';
import { recurrenceSetOf } from './recurrenceSet.ts';

/** Makes components by name. */
export interface ComponentMaker {
  createComponent(name: string, properties?: PropertyList, components?: ComponentList | null): Component;
}

/** What stands between a BEGIN and an END line: a name, properties and, in some classes, further components. */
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

  /** Keeps the given properties as its own. `factory` makes the copies; concrete classes name the shared one. */
  constructor(
    readonly name: string,
    readonly properties: PropertyList = new PropertyList(),
    protected readonly factory: ComponentMaker | null = null,
  ) {}

  /** Fails with a `ValidationException`; looks into each property too unless told not to. */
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

  /** The occurrences that reach into the period, those that begin at one moment only once. */
  calculateRecurrenceSet(period: Period): PeriodList {
    return recurrenceSetOf(this, period);
  }

  /** Checks what the component holds, as the rules of its kind say. */
  protected validateStructure(_recurse: boolean): void {}

  /** Without further components: classes that have some copy them too. */
  copy(): Component {
    if (!this.factory) throw new UnsupportedOperationException('No factory specified');
    return this.factory.createComponent(this.name, new PropertyList(this.properties));
  }

  /** Components are equal when they hold the very same list. */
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
    return this.textWith('');
  }

  /** The component's lines, with those of its further components where a class has them. */
  protected textWith(components: ComponentList | string): string {
    const end = Strings.LINE_SEPARATOR;
    return `BEGIN:${this.name}${end}${this.properties}${components}END:${this.name}${end}`;
  }
}
